#pragma once

namespace game {

struct LteServerData;

// A link such as "quill://tea" opens the panel of an event. What it says is only ever compared with known words.
namespace DeepLinks {

constexpr std::string_view SCHEME = "quill://";

std::string ParseDeepLink(std::string_view url);   // the id of its event; "" if there is none

// For a link from the command line or the desktop. A link that names no event opens nothing.
void OpenedAtStart(std::string url);
// For a link that comes while the game runs. A link that names no event opens the current one.
void OpenedFromDeepLink(std::string_view url);

// A second start of the game leaves a note for the running one, with its link if it has one. False if the note can't be
// written.
bool HandOver();
// False if the running game hasn't taken the note within some seconds; then the note is taken back. That game may be
// ending: `begins` tries to start this one in its place, and with it the wait is over. The note stays for this game
// then.
bool WaitUntilTaken(const std::function<bool()>& begins);
bool LookForHandedOver();   // true if a second start has left a note: then the player wants to see the game

// The entry whose panel a link opens now. It is returned once, when the schedule and the server's time are known.
std::optional<LteServerData> TakeDue();

}   // namespace DeepLinks

}   // namespace game
