/*
 * Starts and ends the trial of an exported tree inside the real event scene, and reads the export
 * and its pictures from the data folder. Two flags carry the state: TestActive says that a trial
 * is running, and hasForcedEvent that the schedule is still overruled. EndTest lowers only the
 * first, so ReturnToSchedule has to follow it to bring the scheduled event back. The pictures are
 * kept after the first reading until ClearLoadedImages.
 */
#include "authoring/rules/playing/TreeGenPlayer.h"

#include "authoring/rules/playing/TreeTerms.h"
#include "authoring/rules/tree/Exporter.h"
#include "authoring/rules/tree/ProjectFile.h"
#include "engine/pictures/OutsidePicture.h"
#include "engine/scene/Scene.h"
#include "engine/system/Application.h"
#include "events/rules/EventSchedule.h"

using namespace engine;
namespace fs = std::filesystem;

namespace game::TreeGenPlayer {

namespace {

Lasting<bool> hasForcedEvent = false;
Lasting<std::optional<std::vector<Picture>>> loadedImages;

LteServer::EventId EventFor(const std::string& eventName, bool legacy) {
    std::string key = ReplaceAll(eventName, "_legacy", "");
    std::optional<LteServer::EventId> own = MemberNamed<LteServer::EventId>(key);
    // The name must match to the letter. "spring_legacy" gives the event "spring" if there is one
    // and legacy is set; in all other cases it is "import".
    return legacy && own && NameOf(*own) == key ? *own : LteServer::EventId::import;
}

std::map<std::string, fs::path> IconFiles() {
    std::map<std::string, fs::path> files;
    std::error_code none;
    // With the error code a missing folder counts as empty instead of throwing.
    for (const fs::path& file : fs::directory_iterator(ExportFolder() / AITreeGen::Exporter::ICONS_FOLDER, none)) {
        std::string name = file.stem();
        if (file.extension() == ".png" && std::ranges::all_of(Decode(name), AITreeGen::IsKeyCharacter))
            files.emplace(name, file);
    }
    return files;
}

std::vector<Picture> LoadImages() {
    constexpr size_t MOST_PICTURES = 1000;
    constexpr double MOST_BYTES = 2e9;
    std::vector<Picture> pictures;
    double bytes = 0;
    for (const auto& [name, file] : IconFiles()) {
        // Checked before each reading, so the picture that crosses the limit is still kept.
        // Pictures of 1024 x 1024 with a PNG of 1,000,000 bytes count 5,194,304 each, and the
        // reading stops after 386 of them.
        if (pictures.size() == MOST_PICTURES || bytes > MOST_BYTES) {
            LogWarning("[Authoring] The export has too many pictures; those from {} on are left out", name);
            break;
        }
        Picture picture = LoadSprite(file);
        if (!picture) continue;
        bytes += 4.0 * picture->sprite.size.x * picture->sprite.size.y + double(picture->png.size());
        pictures.push_back(std::move(picture));
    }
    return pictures;
}

}   // namespace

void LoadEventScene(const std::string& eventName, bool legacy) {
    TestActive = hasForcedEvent = true;
    ClearLoadedImages();
    // The event is forced before the reload, so that the parameters are read for it, and both come
    // before the scene that uses them.
    LteServer::ForceEvent(EventFor(eventName, legacy));
    LteServer::ForceReloadEventParams();
    world().Load("EventGame");
}

void EndTest() {
    TestActive = false;
    TreeTerms::Clear();
}

void ReturnToSchedule() {
    // During a test the exchange isn't reached, so the flag survives until a call after EndTest. A
    // second call finds it false and does nothing.
    if (TestActive || !std::exchange(*hasForcedEvent, false)) return;
    LteServer::openedfromDebug = false;
    LteServer::ClearForcedEvent();
    LteServer::ForceReloadEventParams();
}

fs::path ExportFolder() { return application().dataFolder / "generated-tree"; }

std::optional<GeneratedEvent> ReadExport() {
    try {
        return GeneratedEvent::Parse(AITreeGen::ReadJsonText(ExportFolder() / AITreeGen::Exporter::FILE_NAME));
    } catch (const std::runtime_error& error) {
        LogWarning("[Authoring] There is no exported tree to play: {}", error.what());
        return {};
    }
}

const std::vector<Picture>& LoadedImages() {
    // An export without pictures is remembered as an empty list and not searched again.
    if (!*loadedImages) loadedImages->emplace(LoadImages());
    return **loadedImages;
}

void ClearLoadedImages() { loadedImages->reset(); }

Picture LoadSprite(const fs::path& path) {
    if (path.empty()) LogError("Image not found at :{}", path.string());
    std::error_code none;
    return is_regular_file(path, none) ? OutsidePicture::Read(path) : nullptr;
}

}   // namespace game::TreeGenPlayer
