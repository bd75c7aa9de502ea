#pragma once

#include "authoring/rules/playing/GeneratedEvent.h"
#include "engine/base/Lasting.h"

namespace engine {
struct OutsidePicture;
}

namespace game {

// Plays what the editor has exported into the data folder, as the event "import".
namespace TreeGenPlayer {

constexpr const char* EDITOR_SCENE = "AITreeGen";

inline engine::Lasting<bool> TestActive = false;   // true until the editor or another simulation opens
inline engine::Lasting<bool> gridView = false;     // the imported tree has more than two currencies

// A legacy tree that is named like one of the game's events, with or without "_legacy", plays that event instead.
void LoadEventScene(const std::string& eventName, bool legacy);
void EndTest();
void ReturnToSchedule();   // called when a test is over; otherwise it does nothing

std::filesystem::path ExportFolder();
std::optional<GeneratedEvent> ReadExport();   // none, with the reason in the log, unless it can be played

// The pictures of the export, sorted by their names. They are read at the first call, as many as memory should hold.
using Picture = std::shared_ptr<const engine::OutsidePicture>;
const std::vector<Picture>& LoadedImages();
void ClearLoadedImages();                                // to be called only while nobody shows them
Picture LoadSprite(const std::filesystem::path& path);   // null if there is none

}   // namespace TreeGenPlayer

}   // namespace game
