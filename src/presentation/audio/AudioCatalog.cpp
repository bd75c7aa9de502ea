#include "presentation/audio/AudioCatalog.h"

#include "engine/base/EnumNames.h"
#include "engine/sound/Mixer.h"
#include "engine/system/ContentFolder.h"
#include "engine/system/DataFile.h"

namespace game {

using namespace engine;

namespace {

SfxInfo ReadSound(const DataNode& row, const std::filesystem::path& folder) {
    SfxInfo sound;
    sound.id = row.Word(1);
    // A player who looks in for a few minutes a day shall hear every take of the music.
    if (row.Key() == "music") sound.variationMode = SfxInfo::VariationMode::Random;
    for (const DataNode& line : row.Children()) {
        if (line.Key() == "clip") {
            // Clips live as long as the program.
            auto frames = int64_t(line.Number(2)), lead = int64_t(line.Number(3));
            sound.clips.push_back(new AudioClip(line.Word(1), folder / (line.Word(1) + ".ogg"), frames, lead));
        } else if (line.Key() == "varies") {
            sound.variationMode = line.Member<SfxInfo::VariationMode>(1).value_or(SfxInfo::VariationMode());
        } else if (line.Key() == "volume") {
            sound.volumeMultiplier = DecibelsToGain(float(line.Number(1)));
        } else if (line.Key() == "jukebox") {
            sound.isJukeboxTrack = true;
            sound.jukeboxPriority = line.Int(1);
            sound.jukeBoxType = line.Member<SfxInfo::JukeBoxType>(2).value_or(SfxInfo::JukeBoxType());
            sound.iconType = line.Member<SfxInfo::IconType>(3).value_or(SfxInfo::IconType());
        }
    }
    // `clips` is for sounds with variations, which tell each time which variation they play.
    if (sound.clips.size() == 1) sound.clip = sound.clips.front();
    if (sound.clip) sound.clips.clear();
    return sound;
}

}   // namespace

AudioCatalog& audioCatalog() {
    static AudioCatalog& catalog = *[] {
        auto* catalog = new AudioCatalog;
        std::filesystem::path folder = ContentFolder().parent_path() / "sounds";
        for (const DataNode& row : DataFile::Load(folder / "catalog.txt"))
            catalog->Set(row.Word(1), ReadSound(row, folder));
        return catalog;
    }();
    return catalog;
}

}   // namespace game
