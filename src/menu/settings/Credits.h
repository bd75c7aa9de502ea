#pragma once

#include "engine/base/Event.h"

namespace engine {
class SceneObject;
}

namespace game {

// Something that others made and the game uses. Their licences ask that they be named.
struct CreditedWork {
    std::string name, licence, licenceUrl, source, changes;
    std::vector<std::string> authors;
};
std::vector<CreditedWork> ReadCredits();   // from content/credits.txt

// "Version 1.2.0"; for testers, also what they have to know about their version.
std::string VersionLine();

inline engine::Event<engine::SceneObject&> OnCreditsShown;   // raised with the list of works

}   // namespace game
