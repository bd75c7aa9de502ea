#include "tree/gardens/building/GardenBuilder.h"

#include "achievements/secrets/Secrets.h"
#include "engine/base/EnumNames.h"
#include "engine/base/RandomPlaces.h"
#include "engine/figures/Figure.h"
#include "engine/figures/Lamplight.h"
#include "engine/motion/Turns.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/render/Particles.h"
#include "engine/scene/Template.h"
#include "engine/system/ContentFolder.h"
#include "engine/system/DataFile.h"
#include "items/ItemInfo.h"
#include "presentation/CameraHandlerTarget.h"
#include "presentation/LightData.h"
#include "tree/gardens/GameViewGarden.h"
#include "tree/gardens/building/Terrain.h"
#include "tree/gardens/life/GameStateManager.h"
#include "tree/gardens/life/Roaming.h"
#include "tree/gardens/life/SpawnOnPlanet.h"
#include "tree/views/DefaultDragHandler.h"
#include "tree/views/TapEmptySpace.h"
#include "tree/views/WorldTouchHandler.h"

using namespace engine;

namespace game {

namespace {

constexpr Vector3 PLACE_OF_GARDENS(0, -1000, 0);     // out of sight of the planet; one is shown at a time
constexpr double MORE_AT[] = {1, 10, 25, 50, 100};   // owned, for each further one of a generator

Color ColorAt(const DataNode& line, size_t word) {
    std::optional<Color> color = Color::Parse(line.Word(word));
    if (!color) line.Report(fmt::format("\"{}\" is no colour", line.Word(word)));
    return color.value_or(WHITE);
}

float FloatAt(const DataNode& line, size_t word, float missing = 0) { return float(line.Number(word, missing)); }
Vector2 PlaceAt(const DataNode& line, size_t word) { return {FloatAt(line, word), FloatAt(line, word + 1)}; }

ItemInfo* ItemOf(const DataNode& line) {
    ItemInfo& item = ItemInfo::FindItem(line.Word(1));
    if (item.type == line.Word(1)) return &item;
    line.Report(fmt::format("there is no item \"{}\"", line.Word(1)));
    return nullptr;
}

bool NamesFigure(const DataNode& line, size_t word) {
    if (HasFigure(line.Word(word))) return true;
    line.Report(fmt::format("there is no figure \"{}\"", line.Word(word)));
    return false;
}

// Makes what is only there to be looked at when its garden is first shown.
class Scenery final : public Component {
public:
    std::vector<std::function<void(SceneObject&)>> pieces;

    void OnCreate() override {
        for (auto& add : std::exchange(pieces, {})) add(object());
    }
};

class GardenBuilder {
public:
    explicit GardenBuilder(SceneObject& world) : garden(AddHidden(world)) {
        garden.SetPosition(PLACE_OF_GARDENS);
        garden.Add<WorldTouchHandler>();
        garden.Add<DefaultDragHandler>();
    }

    SceneObject& Build(const DataNode& description) {
        using Reader = void (GardenBuilder::*)(const DataNode&);
        static const std::map<std::string_view, Reader> READERS = {
            {"view", &GardenBuilder::ReadView},       {"camera", &GardenBuilder::ReadCamera},
            {"ground", &GardenBuilder::ReadGround},   {"sky", &GardenBuilder::ReadSky},
            {"sun", &GardenBuilder::ReadSun},         {"lamp", &GardenBuilder::ReadLamp},
            {"water", &GardenBuilder::ReadWater},     {"motes", &GardenBuilder::ReadMotes},
            {"prop", &GardenBuilder::ReadProp},       {"scatter", &GardenBuilder::ReadScatter},
            {"secret", &GardenBuilder::ReadSecret},   {"item", &GardenBuilder::ReadItem},
            {"spawner", &GardenBuilder::ReadSpawner},
        };
        garden.name = description.Word(1);
        for (const DataNode& line : description.Children()) {
            auto reader = READERS.find(line.Key());
            if (reader != READERS.end()) (this->*reader->second)(line);
            else line.Report(fmt::format("a garden has no \"{}\"", line.Key()));
        }
        return garden;
    }

private:
    static SceneObject& AddHidden(SceneObject& parent) {
        SceneObject& child = parent.AddChild("garden");
        child.SetActive(false);
        return child;
    }

    void ReadView(const DataNode& line) {
        std::optional<GameViewID> id = MemberNamed<GameViewID>(line.Word(1));
        if (!id) line.Report(fmt::format("there is no view \"{}\"", line.Word(1)));
        view.viewID = id.value_or(GameViewID::NONE);
        using enum TapEmptySpace::ClickerType;
        garden.Add<TapEmptySpace>().type = line.Word(2) == "ideas" ? Idea : Zovovaruz;
    }

    void ReadCamera(const DataNode& line) {
        SceneObject& middle = garden.AddChild("middle");
        middle.SetPosition({0, FloatAt(line, 3), 0});
        whole.overrideTarget = middle;
        whole.followCamDist4 = FloatAt(line, 1);
        whole.followHeight3 = FloatAt(line, 2);
        whole.fov = view.fov;
        whole.applySettings = CameraHandlerTarget::ApplySettings::ScriptOnly;
        whole.showReticule2 = false;
    }

    void ReadGround(const DataNode& line) {
        *terrain = {FloatAt(line, 1), ColorAt(line, 2), ColorAt(line, 3), {}};
        for (const DataNode& feature : line.Children())
            terrain->features.push_back(
                {PlaceAt(feature, 1), FloatAt(feature, 3), FloatAt(feature, 4), ColorAt(feature, 5)});
        scenery.pieces.push_back([terrain = terrain](SceneObject& parent) {
            MeshRenderer& ground = parent.AddChild("ground").Add<MeshRenderer>();
            ground.mesh = terrain->MakeMesh();
            ground.materials = {Material::Find("painted")};
        });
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
        sun.shadowCenter = PLACE_OF_GARDENS;
        sun.shadowReach = terrain->radius * 1.2f;
    }

    void ReadLamp(const DataNode& line) {
        SceneObject& lamp = garden.AddChild("lamp");
        lamp.SetPosition(terrain->PointAt(PlaceAt(line, 2)) + Y_AXIS * FloatAt(line, 4));
        lamp.Add<PointLight>([&](PointLight& light) {
            light.color = ColorAt(line, 1);
            light.range = FloatAt(line, 5);
        });
    }

    void ReadWater(const DataNode& line) {
        SceneObject& water = garden.AddChild("water");
        water.SetPosition({0, FloatAt(line, 1), 0});
        MeshRenderer& surface = water.Add<MeshRenderer>();
        surface.mesh = MakeRing(0, terrain->radius * 0.985f);
        surface.materials = {Material::Find("water")};
        surface.overrides.Set("_Color", ColorAt(line, 2));
    }

    void ReadMotes(const DataNode& line) {
        SceneObject& air = garden.AddChild("motes");
        air.SetPosition({0, terrain->radius * 0.3f, 0});
        air.Add<ParticleSystem>([&](ParticleSystem& motes) {
            Color color = ColorAt(line, 1);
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

    void AddProp(const std::string& path, Vector2 place, float size, float yaw) {
        scenery.pieces.push_back([=, point = terrain->PointAt(place)](SceneObject& parent) {
            SceneObject& prop = AddFigure(parent, path);
            prop.Get<Figure>()->FitInto(size);
            prop.SetPosition(point);
            prop.SetRotation(Euler({0, yaw, 0}));
        });
    }

    void ReadProp(const DataNode& line) {
        if (NamesFigure(line, 1)) AddProp(line.Word(1), PlaceAt(line, 2), FloatAt(line, 4), FloatAt(line, 5, 180));
    }

    void ReadScatter(const DataNode& line) {
        if (!NamesFigure(line, 1)) return;
        for (int left = line.Int(5); left > 0; --left) {
            Vector2 place = PlaceAt(line, 2) + RandomWithinOne<Vector2>(dice) * FloatAt(line, 6);
            float size = FloatAt(line, 4) * float(dice.Range(0.7, 1.2));
            if (glm::length(place) < terrain->radius * 0.96f)
                AddProp(line.Word(1), place, size, float(dice.Range(0, 360)));
        }
    }

    void ReadSecret(const DataNode& line) {
        Vector3 point = terrain->PointAt(PlaceAt(line, 2));
        scenery.pieces.push_back([=, name = line.Word(1), scale = FloatAt(line, 4, 1)](SceneObject& parent) {
            AddSecret(parent, name, point, 180, scale);
        });
    }

    void ReadItem(const DataNode& line) {
        ItemInfo* item = ItemOf(line);
        if (!item) return;
        GameStateManager& manager = garden.AddChild("all " + item->type).Add<GameStateManager>();
        manager.itemID = item->type;
        size_t count = item->IsGenerator() ? std::size(MORE_AT) : 1;
        for (size_t index = 0; index < count; ++index) {
            SceneObject& life = AddLife(manager.object(), *item, line, index);
            life.SetActive(false);
            manager.instructions.push_back(
                {.gameObject = life, .required = {{item->type, MORE_AT[index]}}, .showCutscene = index == 0});
        }
    }

    // The first stands where the line says; the others are smaller and stand behind and beside it.
    SceneObject& AddLife(SceneObject& parent, ItemInfo& item, const DataNode& line, size_t index) {
        constexpr Vector2 AROUND[] = {{0, 0}, {0.85f, 0.25f}, {-0.85f, 0.3f}, {0.45f, 0.95f}, {-0.45f, 1}};
        const std::string& habit = line.Word(5);
        float size = FloatAt(line, 4);
        Vector2 home = PlaceAt(line, 2), place = home + AROUND[index] * size * (habit.empty() ? 1 : 0.7f);
        SceneObject& life =
            GardenObject::Add(parent, item, {.model = "", .size = index ? size * 0.72f : size}).object();
        life.SetPosition(terrain->PointAt(place));
        life.SetRotation(Euler({0, float(dice.Range(155, 205)), 0}));
        if (habit == "strolls") {
            Stroller& stroller = life.Add<Stroller>();
            stroller.terrain = terrain;
            stroller.home = place;
            stroller.reach = FloatAt(line, 6, 0.8f);
            stroller.speed = size * 0.28f;
        } else if (habit == "circles") {
            Circler& circler = life.Add<Circler>();
            circler.center = {home.x, FloatAt(line, 7) + 0.15f * float(index), home.y};
            circler.radius = std::max(FloatAt(line, 6), 0.1f);
            circler.speed = 0.3f + size * 0.25f;
            circler.angle = float(dice.Range(0.0, 6.28));
        } else if (!habit.empty()) {
            line.Report(fmt::format("nothing \"{}\" in a garden", habit));
        }
        return life;
    }

    void ReadSpawner(const DataNode& line) {
        SceneObject& object = garden.AddChild("spawner");
        object.SetPosition({0, FloatAt(line, 1), 0});
        SpawnOnPlanet& spawner = object.Add<SpawnOnPlanet>();
        spawner.viewID = view.viewID;
        // A spiral from the middle outwards, so that those which take root never stand in each other.
        constexpr float GOLDEN_ANGLE = 2.39996f;
        for (float step = 0.5f; step < SpawnOnPlanet::MAX_ANIMALS; ++step) {
            float distance = terrain->radius * 0.85f * std::sqrt(step / SpawnOnPlanet::MAX_ANIMALS);
            Vector2 place = Vector2(std::cos(step * GOLDEN_ANGLE), std::sin(step * GOLDEN_ANGLE)) * distance;
            spawner.groundPnts.push_back(terrain->PointAt(place) - object.Position());
        }
        for (const DataNode& kind : line.Children()) {
            ItemInfo* item = ItemOf(kind);
            if (item && NamesFigure(kind, 2))
                spawner.kinds.push_back({item, {kind.Word(2), FloatAt(kind, 3)}, kind.Key() == "rooted"});
        }
    }

    SceneObject& garden;
    GameViewGarden& view = garden.Add<GameViewGarden>();
    CameraHandlerTarget& whole = garden.Add<CameraHandlerTarget>();
    Scenery& scenery = garden.AddChild("scenery").Add<Scenery>();
    std::shared_ptr<Terrain> terrain = std::make_shared<Terrain>();
    Random dice;   // its own: a garden looks the same at every start
};

Template::Function FromFile(const char* name) {
    return [name](SceneObject& world) -> SceneObject& {
        DataFile file = DataFile::Load(ContentFolder() / "gardens" / name);
        return file.Nodes().empty() ? world.AddChild(name) : BuildGarden(world, file.Nodes().front());
    };
}

const RegisterTemplate GARDEN_FILES[] = {
    {"garden/GardenMicro", FromFile("soup.txt")},  {"garden/GardenOcean", FromFile("ocean.txt")},
    {"garden/GardenLand", FromFile("land.txt")},   {"garden/GardenAncientCiv20", FromFile("ancient.txt")},
    {"garden/GardenAtom", FromFile("modern.txt")}, {"garden/GardenMoon", FromFile("moon.txt")},
    {"garden/GardenMars", FromFile("mars.txt")},   {"garden/GardenSingularity", FromFile("singularity.txt")},
};

}   // namespace

SceneObject& BuildGarden(SceneObject& world, const DataNode& description) {
    return GardenBuilder(world).Build(description);
}

}   // namespace game
