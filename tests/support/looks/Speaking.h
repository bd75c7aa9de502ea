#pragma once

#include "text/Localization.h"

// The game speaks this language until the end of the test. Then language and texts are as at the program's start.
struct Speaking {
    explicit Speaking(std::string_view code) { Switch(code); }
    ~Speaking() { game::localization().Reset(); }
    void Switch(std::string_view code) { game::localization().SetLanguage(code); }
};
