/*
 * Builds the garden of an event from its garden.txt. Lines that BuildGarden hands to the callback
 * from AddEventGarden go to ReadPart, which finds a function by the line's key in the map behind
 * Parts. Objects of RegisterGardenPart fill that map while the program starts, here and in other
 * source files. A part that makes an object can pass the lines below its own to ReadGardenParts,
 * with that object as the new site, so nesting in the file becomes nesting in the scene.
 */
#include "events/garden/EventGarden.h"

#include "core/NewLife.h"
#include "engine/base/Random.h"
#include "engine/figures/Figure.h"
#include "engine/motion/Turns.h"
#include "engine/physics/Collider.h"
#include "engine/system/DataFile.h"
#include "events/captions/EventCaption.h"
#include "events/rules/EventRun.h"
#include "presentation/effects/motion/Billboards.h"
#include "tree/camera/CameraHandlerTarget.h"
#include "tree/gardens/building/GardenBuilder.h"
#include "tree/gardens/building/GardenLine.h"
#include "tree/gardens/building/Terrain.h"
#include "tree/photo/PhotoManager.h"
#include "tree/views/GameView.h"
#include "tree/views/TapEmptySpace.h"
#include "ui/kit/ShowGate.h"

using namespace engine;

namespace game {

using namespace GardenLine;

namespace {

// The map lives inside the function because registering objects in several source files fill it
// before main, in no fixed order. Whichever comes first creates it; a plain global might not exist
// yet.
std::map<std::string, GardenPart, std::less<>>& Parts() {
    static std::map<std::string, GardenPart, std::less<>> parts;
    return parts;
}

void ReadPart(const GardenSite& site, const DataNode& line) {
    auto part = Parts().find(line.Key());
    if (part != Parts().end()) part->second(site, line);
    else line.Report(fmt::format("the garden of an event has no \"{}\"", line.Key()));
}

// -- Figures

// Puts the figure of this line into a holder, which effects scale and move. The holder is pressed by the last word of
// the figure's path.
void Put(const GardenSite& site, const DataNode& line, Vector3 point, float size, float yaw) {
    // "animals/cow" names the holder "cow". Without a slash rfind gives npos, and npos + 1 wraps
    // to 0, so the whole path becomes the name.
    const std::string& path = line.Word(1);
    SceneObject& holder = site.object.AddChild(path.substr(path.rfind('/') + 1));
    holder.SetPosition(point);
    holder.SetRotation(Euler({0, yaw, 0}));
    SceneObject& model = FindModel(path).Make(holder);
    // The same number is the size into which a Figure is fitted, but a plain scale factor for
    // another model.
    if (auto* figure = model.Get<Figure>()) figure->FitInto(size);
    else model.SetScale(size);
    // Comes last, because lines such as "bonus_tap" or "circles" look for the Figure within the
    // holder.
    ReadGardenParts({holder, site.terrain}, line);
}

const RegisterGardenPart figure("figure", [](const GardenSite& site, const DataNode& line) {
    Vector3 point = site.terrain.PointAt(PlaceAt(line, 2)) + Y_AXIS * FloatAt(line, 6);
    if (NamesModel(line, 1)) Put(site, line, point, FloatAt(line, 4), FloatAt(line, 5, 180));
});

// Places the figures like the seeds of a sunflower: near each other, and never in each other.
const RegisterGardenPart several("several", [](const GardenSite& site, const DataNode& line) {
    constexpr float GOLDEN_ANGLE = 2.39996f;
    if (!NamesModel(line, 1)) return;
    int count = line.Int(5);
    // Seeded with the count, so that an unchanged line gives the same sizes and turns at each
    // visit.
    Random dice{uint64_t(count)};
    for (int i = 0; i < count; ++i) {
        // The root spreads the figures evenly over the area instead of crowding the middle. Four
        // figures with a reach of 2 stand about 0.71, 1.22, 1.58 and 1.87 from it.
        float angle = GOLDEN_ANGLE * float(i), reach = FloatAt(line, 6) * std::sqrt((float(i) + 0.5f) / float(count));
        Vector2 place = PlaceAt(line, 2) + Vector2(std::cos(angle), std::sin(angle)) * reach;
        Put(site, line, site.terrain.PointAt(place), FloatAt(line, 4) * float(dice.Range(0.75, 1.1)),
            float(dice.Range(110, 250)));
    }
});

// -- The view

const RegisterGardenPart lens("lens", [](const GardenSite& site, const DataNode& line) {
    // The garden is still hidden while its lines are read, hence the search through inactive
    // parents. It has to stand below a GameView.
    GameView& view = *site.object.GetInParents<GameView>(Inactive::Include);
    view.object().GetOrAdd<CameraHandlerTarget>().fov = view.fov = FloatAt(line, 1);
    view.SetFovLimits(FloatAt(line, 2, view.minFov), FloatAt(line, 3, view.maxFov));
});

const RegisterGardenPart look("look", [](const GardenSite& site, const DataNode& line) {
    GameView& view = *site.object.GetInParents<GameView>(Inactive::Include);
    view.rotation.y = FloatAt(line, 1);
    view.vignetteColor = ColorAt(line, 2);
    view.bloomStrength = FloatAt(line, 3, view.bloomStrength);
});

// -- Captions

const RegisterGardenPart caption("caption", [](const GardenSite& site, const DataNode& line) {
    std::optional<CaptionRow> row = CaptionRow::Named(line.Word(1));
    if (!row) return line.Report("the event has no such caption");
    row->growsUpwards = true;
    float room = line.Word(5) == "wraps" ? 1000 : 2400;
    SceneObject& words = EventCaption::AddTo(site.object, *row, 0.38f, {room, 240});
    words.SetPosition(site.terrain.PointAt(PlaceAt(line, 2)) + Y_AXIS * FloatAt(line, 4));
    words.Add<BillboardBetter>();
    ShowWhile(words, [] { return !newLifeInProgress && !PhotoManager::IsLoaded(); });
});

const RegisterGardenPart pays("pays", [](const GardenSite& site, const DataNode& line) {
    std::optional<size_t> currency = CurrencyAt(line, 1);
    if (!currency) return;
    MakeTappable(site.object);
    PayTaps(site.object, *currency);
});

}   // namespace

// A key that is registered twice keeps the function that came last.
RegisterGardenPart::RegisterGardenPart(std::string key, GardenPart read) { Parts()[std::move(key)] = read; }

void ReadGardenParts(const GardenSite& site, const DataNode& above) {
    for (const DataNode& line : above.Children()) ReadPart(site, line);
}

// Does nothing without a Figure, or if the object has a collider already, so several parts of one
// holder may each call it.
void MakeTappable(SceneObject& object) {
    const Figure* figure = object.GetInChildren<Figure>(Inactive::Include);
    if (!figure || object.Get<Collider>()) return;
    object.Add<BoxCollider>([&](BoxCollider& box) {
        // The collider sits on the holder, outside the model's scale, so the bounds are scaled
        // here: 2 wide at a scale of 0.5 makes a box 1 wide.
        box.center = figure->Bounds().Center() * figure->object().Scale();
        box.size = figure->Bounds().Size() * figure->object().Scale();
    });
}

std::optional<size_t> CurrencyAt(const DataNode& line, size_t word) {
    // With two currencies, the words 1 and 2 give 0 and 1, while 0 and 3 are reported.
    int currency = line.Int(word) - 1;
    if (currency >= 0 && currency < EventRun::GetEventCurrencyCount()) return size_t(currency);
    line.Report("the event has no such currency");
    return {};
}

// The index isn't checked here; it should come from CurrencyAt.
void PayTaps(SceneObject& object, size_t currency) {
    object.Add<TapEmptySpace>().type = TapEmptySpace::TypeFor(EventRun::Currencies()[currency].type);
}

SceneObject* AddEventGarden(SceneObject& world, std::string_view eventKey) {
    std::filesystem::path path = MasterLtEDatabase::FolderOf(eventKey) / "garden.txt";
    if (!exists(path)) return nullptr;
    // The file is local to this call, so a part has to copy what it needs from its line for later.
    DataFile file = DataFile::Load(path);
    auto readPart = [](const DataNode& line, SceneObject& into, const Terrain& terrain) {
        ReadPart({into, terrain}, line);
    };
    return file.Nodes().empty() ? nullptr : &BuildGarden(world, file.Nodes().front(), {}, readPart);
}

}   // namespace game
