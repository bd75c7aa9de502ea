#pragma once

namespace game {

// Hands an address to the desktop, and tells the player if nothing opens it.
bool VisitPage(const std::string& url);

}   // namespace game
