/*
 * Turns the text description of a garden into scene objects, line by line. The first word of a
 * line picks a reader, which sets things up at once or queues a step with Scenery to make meshes
 * and models. Readers, queued steps and the LifeBuilder share one terrain, so the ground line has
 * to come before lines that need its radius or height, and the view line before camera and map.
 * BuildGarden starts from a new, hidden object, while FurnishFromFile adds to one that exists.
 */
#include "tree/gardens/building/GardenBuilder.h"

#include "achievements/secrets/SecretPlaces.h"
#include "engine/base/EnumNames.h"
#include "engine/base/RandomPlaces.h"
#include "engine/figures/Figure.h"
#include "engine/figures/Lamplight.h"
#include "engine/motion/Turns.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/render/Particles.h"
#include "engine/scene/Scene.h"
#include "engine/system/ContentFolder.h"
#include "engine/system/DataFile.h"
#include "presentation/audio/AudioController.h"
#include "tree/camera/CameraHandlerTarget.h"
#include "tree/camera/FitsIntoWindow.h"
#include "tree/camera/LightData.h"
#include "tree/gardens/GameViewGarden.h"
#include "tree/gardens/building/GardenLine.h"
#include "tree/gardens/building/LifeBuilder.h"
#include "tree/gardens/building/Scenery.h"
#include "tree/gardens/building/Terrain.h"
#include "tree/gardens/life/ClearSight.h"
#include "tree/gardens/life/SpawnOnPlanet.h"
#include "tree/gardens/pieces/MarsFloor.h"
#include "tree/views/DefaultDragHandler.h"
#include "tree/views/TapEmptySpace.h"
#include "tree/views/WorldTouchHandler.h"

using namespace engine;

namespace game {

using namespace GardenLine;

namespace {

constexpr Vector3 PLACE_OF_GARDENS(0, -1000, 0);   // out of sight of the planet; one garden is shown at a time

// The sound of a garden, which plays for as long as the garden is shown.
class GardenSound final : public Component {
public:
    // Must be set before the sound is enabled, since OnEnable plays whatever stands here;
    // ReadSound sets it in the function that it hands to Add.
    std::string id;

    void OnEnable() override { playing = AudioController::getSingleton().PlaySfx(id, 1, 1, 0, true); }
    void OnDisable() override { playing.Cancel(); }

private:
    SfxHandle playing;
};

GameViewGarden& AddViewFor(SceneObject& garden, GameViewID id) {
    switch (id) {
        case GameViewID::GARDEN_LAND: return garden.Add<GameViewLandGarden>();
        case GameViewID::GARDEN_MAN: return garden.Add<GameViewAncientCiv>();
        case GameViewID::GARDEN_ATOMIC: return garden.Add<GameViewModernCiv>();
        case GameViewID::GARDEN_MOON: return garden.Add<GameViewMoon>();
        default: return garden.Add<GameViewGarden>();
    }
}

// Lives only while a description is read, but the steps it queues can run later. They therefore
// capture scene objects, copied values and the shared terrain, never the builder itself.
class GardenBuilder {
public:
    GardenBuilder(SceneObject& garden, AddGardenView addView, ReadOtherLine readOther = {})
        : garden(garden), addView(std::move(addView)), readOther(std::move(readOther)) {
        scenery.terrain = terrain;
    }

    void Read(const DataNode& lines) {
        using Reader = void (GardenBuilder::*)(const DataNode&);
        static const std::map<std::string_view, Reader> READERS = {
            {"view", &GardenBuilder::ReadView},       {"camera", &GardenBuilder::ReadCamera},
            {"map", &GardenBuilder::ReadMap},         {"ground", &GardenBuilder::ReadGround},
            {"sky", &GardenBuilder::ReadSky},         {"sun", &GardenBuilder::ReadSun},
            {"lamp", &GardenBuilder::ReadLamp},       {"water", &GardenBuilder::ReadWater},
            {"motes", &GardenBuilder::ReadMotes},     {"sound", &GardenBuilder::ReadSound},
            {"prop", &GardenBuilder::ReadProp},       {"scatter", &GardenBuilder::ReadScatter},
            {"secret", &GardenBuilder::ReadSecret},   {"charge", &GardenBuilder::ReadCharge},
            {"group", &GardenBuilder::ReadGroup},     {"facing", &GardenBuilder::ReadFacing},
            {"markers", &GardenBuilder::ReadMarkers}, {"path", &GardenBuilder::ReadPath},
            {"item", &GardenBuilder::ReadItem},       {"spawner", &GardenBuilder::ReadSpawner},
        };
        // These lines are for GardenTable.
        static const std::set<std::string_view> READ_BEFORE = {"turn",     "button", "charges",
                                                               "nanobots", "photos", "crash"};
        for (const DataNode& line : lines.Children()) {
            auto reader = READERS.find(line.Key());
            // These words are passed over before readOther is tried, so a caller's reader never
            // gets them.
            if (READ_BEFORE.contains(line.Key())) continue;
            if (reader != READERS.end()) (this->*reader->second)(line);
            else if (readOther) readOther(line, Into(items), *terrain);
            else line.Report(fmt::format("a garden has no \"{}\"", line.Key()));
        }
    }

private:
    // -- The view and its camera

    void ReadView(const DataNode& line) {
        // With an unknown name, view stays null, and camera and map lines after it are reported as
        // well.
        std::optional<GameViewID> id = MemberNamed<GameViewID>(line.Word(1));
        if (!id) return line.Report(fmt::format("there is no view \"{}\"", line.Word(1)));
        view = addView ? &addView(garden) : &AddViewFor(garden, *id);
        view->viewID = *id;
        garden.Add<WorldTouchHandler>();
        garden.Add<DefaultDragHandler>();
        using enum TapEmptySpace::ClickerType;
        garden.Add<TapEmptySpace>().type = line.Word(2) == "ideas" ? Idea : Zovovaruz;
        Spawner().viewID = *id;
        if (*id != GameViewID::GARDEN_OCEAN) return;
        OceanGardenHolder& ocean = garden.Add<OceanGardenHolder>();
        ocean.oceanSpawner = Spawner();
        ocean.ListenForTeeth();
    }

    bool HasView(const DataNode& line) const {
        if (!view) line.Report("the line \"view\" comes before this one");
        return view != nullptr;
    }

    void ReadCamera(const DataNode& line) {
        if (!HasView(line)) return;
        // For example, "camera 12 4 1.5" lifts the point to look at by 1.5, and gives both the
        // view and its target a distance of 12 and a height of 4.
        SceneObject& middle = garden.AddChild("middle");
        middle.SetPosition({0, FloatAt(line, 3), 0});
        view->camSpawnLocation = middle;
        CameraHandlerTarget& whole = garden.GetOrAdd<CameraHandlerTarget>();
        whole.overrideTarget = middle;
        whole.followCamDist4 = view->camDistance = FloatAt(line, 1);
        whole.followHeight3 = view->viewHeight = FloatAt(line, 2);
        whole.fov = view->fov;
        whole.applySettings = CameraHandlerTarget::ApplySettings::ScriptOnly;
        whole.showReticule2 = false;
    }

    void ReadMap(const DataNode& line) {
        if (!HasView(line)) return;
        CameraHandlerTarget& whole = garden.GetOrAdd<CameraHandlerTarget>();
        whole.allowPan = true;
        whole.panCamDist = FloatAt(line, 1);
        whole.panCamHeight = FloatAt(line, 2);
        whole.panMinFov = 18;
        whole.panMaxFov = 66;
        // Copied here, so a ground line further down would not change it.
        view->boundRadius = terrain->radius;
    }

    // -- Ground, light and air

    void ReadGround(const DataNode& line) {
        *terrain = {FloatAt(line, 1), ColorAt(line, 2), ColorAt(line, 3), {}};
        // The terrain was overwritten in place, not exchanged for another object, so that Scenery
        // and the LifeBuilder, which were given the same one, see the new ground.
        for (const DataNode& feature : line.Children())
            terrain->features.push_back(
                {PlaceAt(feature, 1), FloatAt(feature, 3), FloatAt(feature, 4), ColorAt(feature, 5)});
        MeshRenderer& ground = Into(garden).AddChild("ground").Add<MeshRenderer>();
        ground.materials = {Material::Find("ground")};
        // Needs the view line above the ground line; otherwise view is still null and the floor is
        // left out.
        if (view && view->viewID == GameViewID::GARDEN_MARS) ground.object().Add<MarsFloor>();
        // Each part is added to the mesh in a step of its own, and the renderer gets the mesh only
        // in the last step. The steps have to run in the order in which they are queued, or an
        // unfinished ground would show.
        auto mesh = std::make_shared<Mesh>();
        for (int part = 0; part < Terrain::PARTS; ++part)
            scenery.Add([=, terrain = terrain] { terrain->AddPart(*mesh, part); });
        scenery.Add([=, &ground] { ground.mesh = mesh; });
    }

    void ReadSky(const DataNode& line) {
        garden.Add<LightData>([&](LightData& light) {
            light.sky = line.Word(1);
            light.skyColor = ColorAt(line, 2);
            light.equatorColor = ColorAt(line, 3);
            light.groundColor = ColorAt(line, 4);
        });
    }

    void ReadSun(const DataNode& line) {
        Light& sun = AddKeyLight(garden, 0);
        sun.color = ColorAt(line, 1);
        sun.intensity = FloatAt(line, 2);
        // Read once, so the garden must already be in its place; BuildGarden moves it there before
        // reading. A radius of 10 gives a shadow reach of 12.
        sun.shadowCenter = garden.WorldPosition();
        sun.shadowReach = terrain->radius * 1.2f;
        sun.mostShadowCalls = 40;
    }

    void ReadLamp(const DataNode& line) {
        SceneObject& lamp = Into(garden).AddChild("lamp");
        lamp.SetPosition(terrain->PointAt(PlaceAt(line, 2)) + Y_AXIS * FloatAt(line, 4));
        lamp.Add<PointLight>([&](PointLight& light) {
            light.color = ColorAt(line, 1);
            light.range = FloatAt(line, 5);
        });
    }

    void ReadWater(const DataNode& line) {
        SceneObject& water = Into(garden).AddChild("water");
        water.SetPosition({0, FloatAt(line, 1), 0});
        MeshRenderer& surface = water.Add<MeshRenderer>();
        surface.mesh = MakeRing(0, terrain->radius * 0.985f);
        surface.materials = {Material::Find("water")};
        surface.overrides.Set("_Color", ColorAt(line, 2));
    }

    void ReadMotes(const DataNode& line) {
        SceneObject& air = Into(garden).AddChild("motes");
        air.SetPosition({0, terrain->radius * 0.3f, 0});
        air.Add<ParticleSystem>([&](ParticleSystem& motes) {
            Color color = ColorAt(line, 1);
            // A mote fades in and out: one that lives 5 seconds has its full colour after 1.5.
            motes.color = {{0, color.WithAlpha(0)}, {0.3f, color}, {1, color.WithAlpha(0)}};
            motes.rate = FloatAt(line, 2);
            motes.force = Y_AXIS * FloatAt(line, 3);
            motes.source = ParticleStyle::Source::Box;
            motes.extent = Vector3(0.7f, 0.3f, 0.7f) * terrain->radius;
            motes.speed = 0.05f;
            motes.wander = 0.2f;
            motes.lifetime = {4, 7};
            motes.size = {0.06f, 0.18f};
        });
    }

    void ReadSound(const DataNode& line) {
        if (NamesSound(line, 1)) garden.Add<GardenSound>([&](GardenSound& sound) { sound.id = line.Word(1); });
    }

    // -- What is there in every garden

    void ReadGroup(const DataNode& line) {
        // The new group is made inside the current one before exchange replaces it, so groups
        // nest. Once the inner lines are read, the outer group, or null, is put back, and later
        // lines go there again.
        SceneObject* outer = std::exchange(group, &Into(garden).AddChild(line.Word(1)));
        group->SetActive(line.Word(2) != "hidden");
        Read(line);
        group = outer;
    }

    void AddProp(const std::string& path, Vector3 point, float size, float yaw) {
        // Into is asked while the line is read, not in the step, because the group may be closed
        // by then.
        scenery.Add(
            [=, &parent = Into(props)] {
                BuildScope building;
                SceneObject& prop = FindModel(path).Make(parent);
                // For a figure, size is what it has to fit into; for other models it is a plain
                // factor of scale.
                if (auto* figure = prop.Get<Figure>()) figure->FitInto(size);
                else prop.SetScale(size);
                prop.SetPosition(point);
                prop.SetRotation(Euler({0, yaw, 0}));
            },
            path);
    }

    void ReadProp(const DataNode& line) {
        Vector3 point = terrain->PointAt(PlaceAt(line, 2)) + Y_AXIS * FloatAt(line, 6);
        if (NamesModel(line, 1)) AddProp(line.Word(1), point, FloatAt(line, 4), FloatAt(line, 5, 180));
    }

    void ReadScatter(const DataNode& line) {
        if (!NamesModel(line, 1)) return;
        // Each turn rolls a place and a size. Places too near the edge are dropped and not rolled
        // again, so fewer props than word 5 may appear: with a radius of 10, anything 9.6 or more
        // from the middle is left out. All scatter lines share one run of dice, so a change to one
        // also shifts the look of those after it.
        for (int left = line.Int(5); left > 0; --left) {
            Vector2 place = PlaceAt(line, 2) + RandomWithinOne<Vector2>(dice) * FloatAt(line, 6);
            float size = FloatAt(line, 4) * float(dice.Range(0.7, 1.2));
            if (glm::length(place) < terrain->radius * 0.96f)
                AddProp(line.Word(1), terrain->PointAt(place), size, float(dice.Range(0, 360)));
        }
    }

    void ReadSecret(const DataNode& line) {
        Vector3 point = terrain->PointAt(PlaceAt(line, 2));
        // Name, scale and yaw are copied, because the description may be gone when the step runs:
        // BuildGardenFile drops its text on return.
        scenery.Add([=, &parent = Into(props), name = line.Word(1), scale = FloatAt(line, 4, 1),
                     yaw = FloatAt(line, 5, 180)] { AddSecret(parent, name, point, yaw, scale); },
                    "secrets/" + line.Word(1));
    }

    void ReadCharge(const DataNode& line) {
        Ref<SceneObject>& holder = Spawner().quantumChargeHolder;
        // A radius of 10 gives 0.6 + 1.3 = 1.9.
        Spawner().quantumChargeScale = 0.6f + terrain->radius * 0.13f;   // the camera of a large garden is further off
        // holder refers to the spawner's own field, so the first charge line makes the parent and
        // later ones find it.
        if (!holder) holder = garden.AddChild("places of charges");
        holder->AddChild("place").SetPosition(terrain->PointAt(PlaceAt(line, 1)) + Y_AXIS * FloatAt(line, 3, 2));
    }

    // -- The player's items

    void ReadFacing(const DataNode& line) { life.facesOutwards = line.Word(1) == "outwards"; }
    void ReadMarkers(const DataNode& line) { life.markerDistances.emplace(FloatAt(line, 1), FloatAt(line, 2)); }
    void ReadPath(const DataNode& line) { life.ReadPath(line); }
    void ReadItem(const DataNode& line) { life.ReadItem(line, Into(items)); }
    void ReadSpawner(const DataNode& line) { life.ReadSpawner(line, Spawner()); }

    SpawnOnPlanet& Spawner() {
        // Made at the first call, so a description without view, charge or spawner lines gets
        // none.
        if (!spawner) spawner = &garden.AddChild("spawner").Add<SpawnOnPlanet>();
        return *spawner;
    }

    SceneObject& Into(SceneObject& usual) const { return group ? *group : usual; }

    SceneObject& garden;
    AddGardenView addView;
    ReadOtherLine readOther;
    // Members are initialised from top to bottom: garden has to stand before what is added to it,
    // and terrain before life.
    Scenery& scenery = garden.Add<Scenery>();
    // GameViewLandGarden finds these two by name for its glitch stages, so the names must agree in
    // both places.
    SceneObject &props = garden.AddChild("props"), &items = garden.AddChild("life");
    SceneObject* group = nullptr;   // the group whose lines are being read
    GameViewGarden* view = nullptr;
    SpawnOnPlanet* spawner = nullptr;
    std::shared_ptr<Terrain> terrain = std::make_shared<Terrain>();
    LifeBuilder life{terrain};
    Random dice;   // not shared with others: a garden looks the same at every start
};

DataFile LoadFile(const std::string& file) { return DataFile::Load(ContentFolder() / "gardens" / file); }

}   // namespace

SceneObject& BuildGarden(SceneObject& world, const DataNode& description, const AddGardenView& addView,
                         const ReadOtherLine& readOther) {
    SceneObject& garden = world.AddChild(description.Word(1));
    // Hidden before anything is added, so that nothing in the garden, such as its sound, starts
    // until the garden is shown.
    garden.SetActive(false);
    garden.SetPosition(PLACE_OF_GARDENS);
    garden.Add<ClearSight>();
    garden.Add<FitsIntoWindow>();
    GardenBuilder(garden, addView, readOther).Read(description);
    return garden;
}

SceneObject& BuildGardenFile(SceneObject& world, const std::string& file, const AddGardenView& addView) {
    DataFile text = LoadFile(file);
    // Only the first description counts. A file without any still gives an empty object with the
    // file's name, so the caller gets one in either case.
    return text.Nodes().empty() ? world.AddChild(file) : BuildGarden(world, text.Nodes().front(), addView);
}

void FurnishFromFile(SceneObject& view, const std::string& file) {
    BuildScope building;
    // Each description gets its own builder, with a new terrain, props and life. Camera and map
    // lines are reported here unless the same description has a view line before them.
    for (const DataNode& description : LoadFile(file)) GardenBuilder(view, {}).Read(description);
}

}   // namespace game
