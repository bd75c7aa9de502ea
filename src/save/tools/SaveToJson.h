#pragma once

#include "save/SaveFile.h"

namespace game {

// The parts of the player's save as files such as "savedCustomVars.json" in the data folder, to be edited by hand.
class SaveToJson {
public:
    // Writes the files of both slots; the names of the second slot's end in "2". Answers how many slots were written.
    static int SaveJSON();
    // Puts the first slot's files into the newest save, but for those of the Beyond, and starts the scene from that.
    // Then they are deleted. False, with everything as it was, if one of them doesn't read.
    static bool LoadJSON();
};

}   // namespace game

// A record as one document, without the main items, the chapters, the states and the Beyond's prestige.
namespace Quill::SaveMagic::SaveFileMagic {

bool SaveJSON(const std::filesystem::path& path, const game::SaveFile& save, bool bPrettyPrint);
std::optional<game::SaveFile> LoadJSON(const std::filesystem::path& path);
game::SaveFile DeepCopy(const game::SaveFile& save);   // a copy of all that the JSON document holds
// Writes the document, the save that is read from it, and the document of that save, to show what is lost on the way.
bool Test(const game::SaveFile& save, const std::filesystem::path& savePath);

}   // namespace Quill::SaveMagic::SaveFileMagic
