/*
 * Shows the parts of a stage according to what the player owns, and flashes the garden's light.
 * ReadStage fills one controller from the lines below "stage"; from then on the controller asks
 * for the owned items again in each frame, so a purchase shows without any message. The strobe
 * keeps its time, colour and place in the palette from frame to frame.
 */
#include "events/garden/MusicStage.h"

#include "engine/base/Clocks.h"
#include "engine/render/Camera.h"
#include "engine/system/DataFile.h"
#include "events/garden/EventGarden.h"
#include "items/ItemInfo.h"
#include "tree/gardens/building/GardenLine.h"
#include "tree/views/GameView.h"

using namespace engine;

namespace game {

static bool IsOwned(const Ref<ItemInfo>& item) { return item && item->owned() >= 1; }

// The light is searched for once, in the whole garden rather than below the stage. Showing the
// parts here already keeps unowned ones from being seen before the first frame.
void MusicEventLightController::OnStart() {
    if (const auto* garden = object().GetInParents<GameView>(Inactive::Include))
        sceneLight = garden->object().GetInChildren<Light>(Inactive::Include);
    ShowParts();
}

void MusicEventLightController::OnFrame() {
    ShowParts();
    if (sceneLight && IsOwned(strobeInfo)) Strobe();
}

void MusicEventLightController::ShowParts() {
    // Once false it stays false for the rest of the loop: with notes and ring owned but no bars,
    // just the notes are shown. A part that the file leaves out counts as not owned and holds back
    // those after it.
    bool isReached = true;
    for (Part* part : {&notes, &bars, &ring}) {
        isReached = isReached && IsOwned(part->info);
        if (part->object) part->object->SetActive(isReached);
    }
}

// Without blending, a new colour lasts one frame before the light returns to its resting colour.
// With blending, `t` in seconds is the share of the mix: an interval of 2 fades for one second and
// rests for one, and an interval of 0.5 gets halfway.
void MusicEventLightController::Strobe() {
    sceneLight->color = lerp ? Mix(curColor, targetColor, std::min(t, 1.f)) : targetColor;
    t += float(clocks().DeltaTime());
    if (t <= interval) return;
    // The rest is carried over, so that the beat doesn't drift: 1.01 s at an interval of 1 goes on
    // from 0.01.
    t = std::fmod(t, interval);
    colorIdx = (colorIdx + 1) % colors.size();
    sceneLight->color = curColor = colors[colorIdx];
}

// -- Lines of the garden's file

namespace {

using namespace GardenLine;

// "strobe ITEM SECONDS RESTING-COLOUR [blends]", and below it "colours COLOUR..."
void ReadStrobe(MusicEventLightController& stage, const DataNode& line) {
    // Strobe divides by the interval in fmod, which has no result for 0.
    if (FloatAt(line, 2) <= 0) return line.Report("a strobe needs some time for each colour");
    stage.strobeInfo = ItemOf(line);
    stage.interval = FloatAt(line, 2);
    stage.targetColor = ColorAt(line, 3);
    stage.lerp = line.Word(4) == "blends";
    std::vector<Color> palette;
    for (const DataNode& colors : line.Children())
        for (size_t i = 1; i < colors.Size(); ++i) palette.push_back(ColorAt(colors, i));
    // Without colours in the file the default stays, because Strobe takes a remainder by the
    // palette's size.
    if (!palette.empty()) stage.colors = std::move(palette);
}

void ReadStage(const GardenSite& site, const DataNode& lines) {
    SceneObject& object = site.object.AddChild("stage");
    object.Add<MusicEventLightController>([&](MusicEventLightController& stage) {
        const std::map<std::string_view, MusicEventLightController::Part*> parts = {
            {"notes", &stage.notes}, {"bars", &stage.bars}, {"ring", &stage.ring}};
        for (const DataNode& line : lines.Children()) {
            if (!ItemOf(line)) continue;
            if (auto part = parts.find(line.Key()); part != parts.end()) {
                SceneObject& holder = object.AddChild(line.Key() + " of the stage");
                ReadGardenParts({holder, site.terrain}, line);
                *part->second = {ItemOf(line), holder};
            } else if (line.Key() == "strobe") {
                ReadStrobe(stage, line);
            } else {
                line.Report(fmt::format("a stage has no \"{}\"", line.Key()));
            }
        }
    });
}

const RegisterGardenPart stagePart("stage", ReadStage);

}   // namespace

}   // namespace game
