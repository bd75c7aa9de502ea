/*
 * Turns lines into figures of the player's items and the ways they move. Paths are kept by name as
 * they are read, so a path's line has to come before an item that follows it. An item's line makes
 * a manager object with one figure or five below it, all inactive, and then a habit that moves the
 * figures or is led by the manager. All lines draw from the same dice in turn, so a new or moved
 * line can change the angles and starting points of later ones.
 */
#include "tree/gardens/building/LifeBuilder.h"

#include "core/Geometry.h"
#include "engine/motion/Turns.h"
#include "engine/system/DataFile.h"
#include "items/ItemInfo.h"
#include "presentation/effects/motion/Movers.h"
#include "tree/camera/CameraHandlerTarget.h"
#include "tree/gardens/building/GardenLine.h"
#include "tree/gardens/building/Terrain.h"
#include "tree/gardens/life/GameStateManager.h"
#include "tree/gardens/life/GardenLandscape.h"
#include "tree/gardens/life/Roaming.h"
#include "tree/gardens/life/SpawnOnPlanet.h"
#include "tree/gardens/pieces/SharkAttack.h"

using namespace engine;

namespace game {

using namespace GardenLine;

namespace {

// How many of a generator the player has to own for each further figure.
constexpr double MORE_AT[] = {1, 2, 5, 15, 50};

// A path around a point, which rises and sinks a little.
Path Circle(Vector3 center, float radius) {
    // Twelve anchors stand 30 degrees apart, so sin(angle * 3) runs through 0, 1, 0, -1, which
    // makes three waves a round. A radius of 5 gives a rise of 0.2.
    constexpr int ANCHORS = 12;
    std::vector<Vector3> anchors;
    for (int index = 0; index < ANCHORS; ++index) {
        float angle = glm::radians(360.f) * float(index) / ANCHORS;
        anchors.push_back(
            center + Vector3(std::cos(angle) * radius, 0.04f * radius * std::sin(angle * 3), std::sin(angle) * radius));
    }
    return Path::Through(anchors, true);
}

// Null means either that the detail is absent or that its first word failed the check; only the
// second is reported.
const DataNode* CheckedDetail(const DataNode& item, std::string_view key, bool (*check)(const DataNode&, size_t)) {
    const DataNode* detail = item.Find(key);
    return detail && check(*detail, 1) ? detail : nullptr;
}

}   // namespace

// A point's third number is its height above the ground there, not above 0, so the path goes over
// hills. A later path of the same name replaces the earlier one.
void LifeBuilder::ReadPath(const DataNode& line) {
    std::vector<Vector3> anchors;
    for (const DataNode& point : line.Children())
        anchors.push_back(terrain->PointAt(PlaceAt(point, 1)) + Y_AXIS * FloatAt(point, 3));
    if (anchors.size() < 3) return line.Report("a path leads through three places at least");
    paths[line.Word(1)] = Path::Through(anchors, true);
}

void LifeBuilder::ReadItem(const DataNode& line, SceneObject& parent) {
    ItemInfo* item = ItemOf(line);
    if (!item) return;
    GameStateManager& manager = parent.AddChild("all " + item->type).Add<GameStateManager>();
    manager.itemID = item->type;
    // A generator gets five figures, unless it floats; everything else gets one. With 6 owned, the
    // thresholds 1, 2 and 5 are met, but not 15 and 50.
    bool hasOnlyOne = !item->IsGenerator() || line.Word(5) == "floats";
    std::vector<GardenObject*> all;
    for (size_t index = 0; index < (hasOnlyOne ? 1 : std::size(MORE_AT)); ++index) {
        all.push_back(&AddLife(manager.object(), *item, line, index));
        all.back()->object().SetActive(false);
        manager.instructions.push_back({.gameObject = all.back()->object(),
                                        .required = {{item->type, MORE_AT[index]}},
                                        .showCutscene = index == 0});
    }
    // The habit comes last because it needs the finished figures: strollers take their present
    // places as homes, and hunting or floating moves the first figure again.
    ReadHabit(line, manager.object(), all);
}

// The first figure stands where the line says; the others are smaller and stand behind and beside it.
GardenObject& LifeBuilder::AddLife(SceneObject& parent, ItemInfo& item, const DataNode& line, size_t index) {
    constexpr Vector3 AROUND[] = {
        {0, 0, 0}, {-0.85f, 0, -0.25f}, {0.85f, 0, -0.3f}, {-0.45f, 0, -0.95f}, {0.45f, 0, -1}};
    float size = FloatAt(line, 4);
    Vector2 home = PlaceAt(line, 2);
    // The direction is 180, or away from the middle with facesOutwards; a "faces" detail overrides
    // both.
    float yaw = facesOutwards ? VectorUtility::VectorToAngle({home.x, 0, home.y}) : 180;
    if (const DataNode* faces = line.Find("faces")) yaw = FloatAt(*faces, 1);
    // The first figure may have a size of its own, so the spacing uses the mean of both: an item
    // of size 2 shown "as" a model of size 4 gets 3.
    float room = line.Find("as") ? (size + FloatAt(*line.Find("as"), 2, size)) / 2 : size;
    // The offset is turned by the yaw before chance is added below, so the group keeps its shape
    // and only the single figures look a little aside.
    Vector3 aside = Euler({0, yaw, 0}) * AROUND[index] * room * (size > 5 ? 0.7f : 1);   // giants keep closer
    if (!line.Find("faces") && line.Word(5) != "floats") yaw += float(dice.Range(-25, 25));

    // Only the first figure takes the other model. Asking for it just once also keeps a wrong name
    // from being reported for each of the five.
    const DataNode* piece = index == 0 ? CheckedDetail(line, "as", NamesModel) : nullptr;
    GardenObject::Look look{"", index == 0 ? size : size * 0.72f};
    if (piece) look = {piece->Word(1), FloatAt(*piece, 2, size)};
    GardenObject& life = GardenObject::Add(parent, item, look);
    // The height is taken after the step aside, so each figure stands on the ground at its own
    // place.
    life.object().SetPosition(terrain->PointAt(home + Vector2(aside.x, aside.z)));
    life.object().SetRotation(Euler({0, yaw, 0}));
    life.forceUseNewLifeYRotationOffset = !facesOutwards;
    if (const DataNode* voice = CheckedDetail(line, "voice", NamesSound)) life.onSelectSfx = voice->Word(1);
    if (const DataNode* seen = line.Find("seen")) {
        life.CamHandlerTarget().followCamDist4 = FloatAt(*seen, 1);
        life.CamHandlerTarget().followHeight3 = FloatAt(*seen, 2);
        // With size 2, the reticule shows for camera distances below 16.
        life.CamHandlerTarget().showReticule2 = FloatAt(*seen, 1) < 8 * size;
    }
    // Only the first figure gets a marker, so a generator has one however many figures it shows.
    if (markerDistances && item.IsGenerator() && index == 0) {
        life.useCivOverlay = true;
        std::tie(life.minCivDist, life.maxCivDist) = *markerDistances;
        life.civOverlayWorldOffset = Y_AXIS * size * 0.9f;
    }
    return life;
}

void LifeBuilder::Lead(SceneObject& manager, Path path, float size) {
    GardenPath& way = manager.Add<GardenPath>();
    // The length has to be read before the path is moved away below. Larger figures go faster: at
    // size 2 the speed is 0.8, so a path of length 40 takes 50.
    way.loopDuration = path.Length() / (0.3f + size * 0.25f);
    way.pathCreator = std::move(path);
    way.startingProgress = float(dice.Value());
    way.minSpacing = 0.17f;
    way.maxSpacing = 0.2f;
}

void LifeBuilder::ReadHabit(const DataNode& line, SceneObject& manager, const std::vector<GardenObject*>& all) {
    const std::string& habit = line.Word(5);
    Vector2 home = PlaceAt(line, 2);
    float size = FloatAt(line, 4);
    SceneObject& first = all.front()->object();
    if (habit == "strolls") {
        for (GardenObject* life : all) {
            Stroller& stroller = life->object().Add<Stroller>();
            stroller.terrain = terrain;
            stroller.home = {life->object().Position().x, life->object().Position().z};
            stroller.reach = FloatAt(line, 6, 0.8f);
            stroller.speed = size * 0.28f;
        }
    } else if (habit == "circles") {
        // The lower limit keeps a missing or zero radius from shrinking the circle to a point,
        // with a length and loop duration of 0.
        Lead(manager, Circle({home.x, FloatAt(line, 7), home.y}, std::max(FloatAt(line, 6), 0.1f)), size);
    } else if (habit == "follows") {
        auto path = paths.find(line.Word(6));
        if (path == paths.end())
            return line.Report(fmt::format("there is no path \"{}\" above this line", line.Word(6)));
        // Lead gets a copy, so several items can follow the same named path.
        Lead(manager, path->second, size);
    } else if (habit == "hunts") {
        // The manager marks the middle of the hunt, and the first figure moves below a pivot
        // there, which MakeCircle gets together with both.
        manager.SetPosition({home.x, FloatAt(line, 7), home.y});
        SceneObject& pivot = manager.AddChild("Pivot");
        first.SetParent(&pivot, Place::Drop);
        Swim& swim = MakeCircle(manager, pivot, first, std::max(FloatAt(line, 6), 0.1f));
        first.Add<Shark_Attack>().swim = swim;
    } else if (habit == "floats") {
        // This replaces the place on the ground from AddLife. Half the size is taken off the
        // height: 3 with size 2 puts the figure at 2.
        first.SetPosition({home.x, FloatAt(line, 6) - size / 2, home.y});
    } else if (!habit.empty()) {
        line.Report(fmt::format("nothing \"{}\" in a garden", habit));
    }
}

void LifeBuilder::ReadSpawner(const DataNode& line, SpawnOnPlanet& spawner) {
    spawner.showsPurchases = true;
    // Ground points, rows and the heights of kinds are all stored relative to this height: a kind
    // at 5 with the spawner at 2 gets 3.
    spawner.object().SetPosition({0, FloatAt(line, 1), 0});
    spawner.spread = terrain->radius * 0.8f;
    // Rooted creatures stand on a spiral from the middle outwards, so that they are spread evenly.
    constexpr float GOLDEN_ANGLE = 2.39996f, POINTS = 160;
    for (float step = 0.5f; step < POINTS; ++step) {
        // The square root gives every point the same share of the area; without it they would
        // crowd in the middle. With a radius of 10, the distances go from about 0.48 to 8.49.
        float distance = terrain->radius * 0.85f * std::sqrt(step / POINTS);
        Vector2 place = Vector2(std::cos(step * GOLDEN_ANGLE), std::sin(step * GOLDEN_ANGLE)) * distance;
        spawner.groundPnts.push_back(terrain->PointAt(place) - spawner.object().Position());
    }
    for (const DataNode& kind : line.Children()) {
        if (kind.Key() == "rows") {
            ReadRows(kind, spawner);
        } else if (ItemOf(kind) && NamesModel(kind, 2)) {
            spawner.kinds.push_back({kind.Word(1),
                                     {kind.Word(2), FloatAt(kind, 3)},
                                     FloatAt(kind, 4, 5),
                                     FloatAt(kind, 5) - FloatAt(line, 1)});
        }
    }
}

// The rows run to the right, the first in front.
void LifeBuilder::ReadRows(const DataNode& line, SpawnOnPlanet& spawner) {
    SceneObject& landscape = spawner.object().AddChild("landscape");
    landscape.SetPosition(terrain->PointAt(PlaceAt(line, 1)) - spawner.object().Position());
    landscape.SetRotation(LookRotation(Y_AXIS, X_AXIS));
    landscape.SetScale(FloatAt(line, 3));
    landscape.Add<GardenLandscape>();
}

}   // namespace game
