#include "beyond/sky/garden/SkyBuilder.h"

#include "beyond/sky/garden/BeyondNearFarController.h"
#include "beyond/sky/garden/Beyond_Cam_Layers.h"
#include "beyond/sky/garden/BodyBuilder.h"
#include "beyond/sky/garden/GameViewBeyondGarden.h"
#include "beyond/sky/garden/SkyStages.h"
#include "beyond/sky/lines/OrbitalLinesManager.h"
#include "beyond/sky/lines/SpaceLineArtGroupController.h"
#include "beyond/sky/looks/LoadMilkyway.h"
#include "beyond/sky/looks/Sizers.h"
#include "beyond/sky/looks/SkyLooks.h"
#include "beyond/sky/looks/SkyMeshes.h"
#include "beyond/sky/orbits/ApplyFloatingOrigin.h"
#include "beyond/sky/orbits/OrbitMotion.h"
#include "beyond/sky/orbits/SolarHierarchy.h"
#include "engine/motion/Turns.h"
#include "items/ItemLiterals.h"
#include "social/cosmetics/Cosmetics.h"
#include "tree/camera/CameraHandlerTarget.h"
#include "tree/camera/LightData.h"
#include "tree/gardens/life/GameStateManager.h"
#include "tree/gardens/life/GardenObject.h"
#include "tree/views/DefaultDragHandler.h"
#include "tree/views/WorldTouchHandler.h"

using namespace engine;

namespace game {

namespace {

// Levels of line art, which BeyondNearFarController chooses; each shows its floors.
enum LineLevel { AMONG_PLANETS, AMONG_STARS, AMONG_GALAXIES };

class SkyBuilder {
public:
    SkyBuilder(SceneObject& garden, const SkyTable& table)
        : garden(garden),
          table(table),
          view(garden.Add<GameViewBeyondGarden>()),
          layers(garden.Add<Beyond_Cam_Layers>()) {}

    GameViewBeyondGarden& Build() {
        garden.Add<WorldTouchHandler>();
        garden.Add<DefaultDragHandler>();
        garden.Add<SkyRevealStage>();
        garden.Add<SkyPhotoStage>();
        garden.Add<SolarGardenCelestialBodyResizeManager>();
        garden.Add<OrbitMotionManager>();
        UnitConversionRule& conversions = garden.Add<UnitConversionRule>();
        conversions.rules = table.units;
        conversions.Register();
        UnitsManager& units = garden.Add<UnitsManager>();
        units.units = table.scale;
        units.isGlobal = true;
        units.OnCreate();   // the golden asteroid needs units before the player first comes here

        AddLight();
        SetUpCamera();
        AddBodies();
        AddHierarchy();
        AddNearFarChain();
        AddGalaxy();
        AddStarPack();
        for (const SkyTable::Floor& floor : table.floors) AddFloor(floor);
        view.SetUp(std::move(setup));
        return view;
    }

private:
    double Length(double amount, const char* unit) const {
        return table.InEngineUnits({amount, unit}).value_or(amount);
    }

    void AddLight() {
        LightData& air = garden.Add<LightData>();
        air.sky = "night of the Beyond";
        air.skyColor = air.equatorColor = air.groundColor = Color::Hex(0x3c4256);
        air.shadowStrength = 0;
        setup.sunlight = garden.AddChild("sunlight").Add<Light>([](Light& light) {
            light.color = Color::Hex(0xfff6e8);
            light.intensity = 1;
            light.shadowStrength = 0;
        });
    }

    // -- The camera

    CameraHandlerTarget& AddNeutralTarget(const char* name, const DVector3& place) {
        constexpr float CLEAR_OF_THE_SUN = 220;
        SceneObject& object = garden.AddChild(name);
        object.Add<ApplyFloatingOrigin>().truePosition = place;
        CameraHandlerTarget& target = object.Add<CameraHandlerTarget>();
        target.followCamDist4 = target.minCameraDist = CLEAR_OF_THE_SUN;
        target.applySettings = CameraHandlerTarget::ApplySettings::ScriptOnly;
        target.showReticule2 = false;
        layers.ignoredCHT.push_back(target);
        return target;
    }

    void SetUpCamera() {
        const CelestialCoordinate& middle = table.galacticCenter;
        CameraHandlerTarget& home = AddNeutralTarget("DefaultCHT", {});
        garden.Add<CameraHandlerTargetPointer>().referenceTarget = home;
        setup.moveableCHT = AddNeutralTarget("MoveableCHT", {});
        setup.milkywayCHT =
            AddNeutralTarget("MilkywayCHT", middle.Direction() * Length(middle.dist, middle.units.c_str()));
        setup.applyCHTLerp = view.useNewQuatStrat = true;
        setup.eulerDistanceTarget = home.object();
        setup.eulerBasis1 = EulerAngles(table.GalacticFrame());
        setup.initialGardenCameraEuler = {32, 0, 0};
        setup.defaultCameraRadius = 1300;
        // The near plane doesn't grow with the distance: it would cut away the planet that the camera is leaving. Depth
        // is exact with a near plane that stays.
        setup.maxNearClip = setup.minNearClipComic;
    }

    // -- Bodies and floors

    void AddBodies() {
        layers.layers.resize(ZOOM_TIERS);
        for (const SkyTable::Body& row : table.bodies) {
            BuiltBody body = BuildBody(garden, table, row);
            for (int layer : row.layers) layers.layers[size_t(layer)].objs.push_back(body.root);
            if (row.isSun) layers.sol = body.plane.Get<GardenObject>();
            if (row.isGalactic && body.target) setup.forceMilkywayCases.push_back({body.target});
            if (!row.hides.empty()) layers.superClusterExceptionCHT.push_back(body.target);
        }
        for (const SkyTable::Body& row : table.bodies) {
            for (const std::string& hidden : row.hides)
                layers.superClusterTargetCullObjs.push_back(garden.FindChild(hidden));
        }
    }

    void AddHierarchy() {
        SolarHierarchy& hierarchy = garden.Add<SolarHierarchy>();
        hierarchy.defaultObjectId = "s_sol"_id;
        for (const SkyTable::Body& row : table.bodies) {
            SolarEntry entry{row.id};
            for (const SkyTable::Body& other : table.bodies) {
                if (other.parent == row.id && other.orbit) entry.childIds.push_back(other.id);
            }
            if (!entry.childIds.empty()) hierarchy.solarHierarchyList.push_back(std::move(entry));
        }
        OrbitalLinesManager& lines = garden.Add<OrbitalLinesManager>();
        lines.solarDistance = 600;
        lines.currentDistanceMin = 0;
        lines.childDistance = 3000;
    }

    void AddNearFarChain() {
        auto add = [](SceneObject& body, LineLevel level, double farDistance, BeyondNearFarController* above) {
            auto& controller = body.Add<BeyondNearFarController>();
            controller.showStarsLevel = 0;
            controller.showLineLevel = level;
            controller.farDistance = farDistance;
            controller.farParentController = above;
            controller.isExpectedRoot = !above;
            return &controller;
        };
        auto* galaxy = add(setup.milkywayCHT->object(), AMONG_GALAXIES, 0, nullptr);
        if (const SceneObject* milkyWay = garden.FindChild("s_milky_way"_id))
            galaxy->unlockCondition = milkyWay->Get<GameStateManager>();
        auto* stars = add(*setup.eulerDistanceTarget, AMONG_STARS, Length(50000, "ly"), galaxy);
        if (SceneObject* sun = garden.FindChild("s_sol"_id)) stars = add(*sun, AMONG_PLANETS, Length(4, "ly"), stars);
        stars->isDefault = true;
    }

    void AddGalaxy() {
        SceneObject& stars = setup.milkywayCHT->object().AddChild("galaxy");
        stars.SetRotation(table.GalacticFrame());
        LoadMilkyway& galaxy = stars.Add<LoadMilkyway>();
        galaxy.starFile = StarFolder() / "galaxy.stars";
        galaxy.scale = float(Length(52000, "ly")) / galaxy.cutOff;
        galaxy.band = {Length(300, "ly"), Length(4000, "ly"), Length(150000, "ly"), Length(800000, "ly")};
        galaxy.brightness = 0.3f;
        galaxy.particleWindowSize = 0.002f;
        galaxy.particleWindowNearSize = 0.0055f;
        galaxy.particleWindowFarSize = 0.0034f;
        galaxy.particleWindowNearDist = Length(20000, "ly");
        galaxy.particleWindowFarDist = Length(150000, "ly");
    }

    void AddStarPack() {
        SceneObject& sparkle = SkyLooks::Make("star_pack", *setup.eulerDistanceTarget);
        sparkle.name = "star pack";
        sparkle.SetScale(float(Length(24, "AU")));
        sparkle.SetActive(false);
        garden.Add<Cosmetic_StarPack_1>().stuff = {sparkle};
    }

    // Rings with spokes and ticks, and lines from the bodies down to them.
    void AddFloor(const SkyTable::Floor& floor) {
        using enum SpaceLineArt::LineArtType;
        SceneObject& object = garden.AddChild(floor.name);
        auto& group = object.Add<SpaceLineArtGroupController>();
        group.tintColor = Color::Hex(0x8fa6e8);
        group.enableFade = true;
        group.fade = {floor.seen.inStart, floor.seen.inFinish, floor.seen.outStart, floor.seen.outFinish};
        if (floor.isGalactic) group.axes = table.GalacticFrame();
        auto& needs = object.Add<SpaceLineRequirementsNode>();
        needs.requireRank = floor.rank;
        garden.GetOrAdd<SpaceLineArtsObject>().reqNodes.push_back(needs);

        auto add = [&](const char* name, SpaceLineArt::LineArtType figure, float alpha) -> SpaceLineArt& {
            SpaceLineArt& art = object.AddChild(name).Add<SpaceLineArt>();
            art.tran = floor.isGalactic ? setup.milkywayCHT->object() : *setup.eulerDistanceTarget;
            art.lineGroup = group;
            art.drawWhat = figure;
            art.myColor = WHITE.WithAlpha(alpha);
            art.lineWidth = 1.1f;
            art.minLineLevel = floor.minLevel;
            art.maxLineLevel = floor.maxLevel;
            art.ringRadii = floor.rings;
            art.minRadius = floor.rings.front();
            art.verticalScale = floor.rings.back() * 0.03f;
            return art;
        };
        add("rings", DrawCircle, 0.2f);
        add("spokes", DrawLines, 0.08f).numLines = 12;
        add("ticks", DrawVerticalLines, 0.25f).numLines = 48;
        if (floor.drops.empty()) return;
        SpaceLineArt& drops = add("drops", DrawDropLines, 0.2f);
        for (const std::string& id : floor.drops) drops.dropLineTargets.push_back(garden.FindChild(id + "/plane"));
    }

    SceneObject& garden;
    const SkyTable& table;
    GameViewBeyondGarden& view;
    SolarGardenSetup setup;
    Beyond_Cam_Layers& layers;
};

}   // namespace

GameViewBeyondGarden& BuildSolarGarden(SceneObject& world, const SkyTable& table) {
    SceneObject& garden = world.AddChild("Solar garden");
    garden.SetActive(false);   // nothing in it wakes before the player first comes
    return SkyBuilder(garden, table).Build();
}

}   // namespace game
