#pragma once

#include "text/Localization.h"

// The game speaks this language until the end of the test; then it is as new again, without the texts that were set.
struct Speaking {
    explicit Speaking(std::string_view code) { Switch(code); }
    ~Speaking() { game::localization().Reset(); }
    void Switch(std::string_view code) { game::localization().SetLanguage(code); }
};
