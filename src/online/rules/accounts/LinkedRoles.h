#pragma once

#include "engine/base/Owner.h"
#include "engine/net/Json.h"

namespace game {

// A web service that gives roles in the community's chat for progress in the game. It knows the player by the account.
// Its host is the setting "linked_roles_host".
class LinkedRoles {
public:
    static bool IsSetUp();

    // Opens the page on which the player allows the link. False when nobody is signed in, or no browser opens.
    static bool OpenOauthPage();

    static engine::Json UserData();
    // Sends UserData. `tell` gets the service's answer, or what went wrong, to be shown without tags.
    static void UpdateStats(engine::Owner owner, std::function<void(const std::string& message)> tell);

    // To be called before the new token replaces the old one. Does nothing for a player who has never linked.
    static void UpdateLinkedAccessToken(const std::string& newAccessToken);
};

}   // namespace game
