/*
 * Turns one row of the sky table into scene objects below the garden: a chain of nested objects
 * for place, size and spin, with the components that move, draw, fade, reveal and label the body.
 * A row takes one of two ways to its position, a fixed place or an orbit around a parent. Optional
 * extras such as a belt or a tail follow from what the row contains. Scenery stops before the
 * steps that make a body ownable and selectable. The builder exists for a single call, so
 * callbacks that run later hold copies of strings and references to scene objects, not the
 * builder.
 */
#include "beyond/sky/garden/BodyBuilder.h"

#include "beyond/sky/camera/CustomSolarOrientation.h"
#include "beyond/sky/camera/UniverseRankUpCutsceneOverride.h"
#include "beyond/sky/garden/BeyondSolarGardenObject.h"
#include "beyond/sky/labels/BeyondLabelOverride.h"
#include "beyond/sky/labels/SolarBracketConfig.h"
#include "beyond/sky/lines/SplineToLine.h"
#include "beyond/sky/looks/Faders.h"
#include "beyond/sky/looks/LoadMilkyway.h"
#include "beyond/sky/looks/MarsTerraformState.h"
#include "beyond/sky/looks/Sizers.h"
#include "beyond/sky/looks/SkyLooks.h"
#include "beyond/sky/looks/SunEffects.h"
#include "beyond/sky/orbits/LagrangePointOverride.h"
#include "beyond/sky/orbits/OrbitBindings.h"
#include "beyond/sky/orbits/OrbitMotion.h"
#include "beyond/sky/orbits/OrbitalConfig.h"
#include "beyond/sky/orbits/OrbitalPaths.h"
#include "beyond/sky/orbits/RotationMotionAboutAxis.h"
#include "engine/base/RandomPlaces.h"
#include "engine/motion/Turns.h"
#include "engine/render/Particles.h"
#include "items/ItemLiterals.h"
#include "presentation/SceneBehaviours.h"
#include "tree/camera/CameraHandlerTarget.h"
#include "tree/gardens/life/GameStateManager.h"
#include "tree/gardens/life/GardenObject.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

namespace {

// Lifetime for belt rocks, which are never replaced by new ones.
constexpr float FOR_EVER = std::numeric_limits<float>::max();

// Small particles for a body's lights and rocks. They move with the body, and are never smaller than a pixel.
ParticleSystem& AddSpecks(SceneObject& parent, const char* name, Vector2 viewSizes, const Gradient& colors) {
    // Callers add the source, the amount and the motion. The parent they choose sets the unit of
    // lengths: below spin, one unit is the body's diameter, while below plane lengths are in
    // engine units.
    ParticleSystem& specks = parent.AddChild(name).Add<ParticleSystem>();
    specks.isInWorld = specks.playsAtOnce = false;
    specks.viewSizes = viewSizes;
    specks.startColor = colors;
    specks.softness = 0.7f;
    // Nothing in this builder raises this alpha again, so the specks start with a transparent
    // tint.
    specks.tint.a = 0;
    return specks;
}

// Lives for one body. The nesting is root, plane, scale, spin: plane can be switched off or moved
// without touching root, scale carries the size, and spin turns without turning what hangs on
// scale or plane.
class BodyBuilder {
public:
    BodyBuilder(SceneObject& garden, const SkyTable& table, const SkyTable::Body& row)
        : garden(garden),
          table(table),
          row(row),
          root(garden.AddChild(row.id)),
          plane(root.AddChild("plane")),
          scale(plane.AddChild("scale")),
          spin(scale.AddChild("spin")) {}

    // The position comes first and the camera target last. Scenery leaves before AddStateManager,
    // which is where plane gets switched off, so its plane stays active and there is no target to
    // return.
    BuiltBody Build() {
        // The Sun has no parent either, but it takes the orbit branch because other bodies take
        // their bindings from it. Another body without a parent gets a fixed place.
        row.parent.empty() && !row.isSun ? AddPlace() : AddOrbit();
        root.Add<CelestialBodySizer>([&](CelestialBodySizer& sizer) {
            sizer.modify = scale;
            sizer.realDiameter = row.diameter.amount;
            sizer.diameterUnits = row.diameter.unit;
            // Ratio of the drawn diameter to the real one, both in engine units. A body that is 2
            // units wide in reality and shown as 10 gets 5. The diameter's unit must be one that
            // the table can convert, since the result is dereferenced at once.
            sizer.comicScaleMultiplier = row.shown / *table.InEngineUnits(row.diameter);
        });
        AddLook();
        if (row.belt) AddBelt(*row.belt);
        if (row.isComet) AddTail();
        if (row.isSun) AddRays();
        if (row.fieldStars > 0) AddStarField();
        if (row.flows > 0) AddFlows();
        if (row.isScenery) return {root, plane, nullptr};
        AddStateManager();
        return {root, plane, &AddTarget()};
    }

private:
    // Looks a body up by the name of its root, which is the row's id. Gives null when no such
    // child has been added yet.
    SceneObject* Find(const std::string& id) const { return garden.FindChild(id); }
    // Half the drawn diameter, widened by the row's frame: shown 10 and frame 1.2 give 6. Fades,
    // label cases and the camera's distance are multiples of this, so a change of frame moves them
    // together.
    double Radius() const { return row.shown * row.frame / 2; }

    // -- Position and orbit

    void AddPlace() {
        // The body faces the Earth, or lies in the plane of the Milky Way.
        bool isAway = row.place && row.place->dist > 0;
        // A place at distance zero has no direction to look along, so it is treated like a missing
        // place and falls back to the Z axis.
        Quaternion facing =
            row.isGalactic ? table.GalacticFrame() : LookRotation(isAway ? row.place->Direction().ToVec3() : Z_AXIS);
        // The row's own turn applies within the facing frame. It is set on scale, which leaves the
        // rotation of spin free for the daily rotation below.
        scale.SetRotation(facing * Euler(row.turn));
        if (row.spinHours != 0) {
            root.Add<RotationMotionAboutAxis>([&](RotationMotionAboutAxis& rotation) {
                rotation.targetTransform = spin;
                rotation.siderealRotationPeriod = row.spinHours;
                rotation.axialTiltDegrees = row.tilt;
            });
        }
        // A backdrop stays at the garden's own position. It gets no floating origin, no location
        // and no camera side.
        if (row.isBackdrop) return;
        auto& placed = plane.Add<ApplyFloatingOrigin>([&](ApplyFloatingOrigin& origin) { origin.registerRoot = root; });
        root.Add<CelestialLocation>([&](CelestialLocation& location) {
            // A row without a place gets a default coordinate, with the diameter's unit in place
            // of a unit of its own.
            location.coordinate = row.place.value_or(CelestialCoordinate{.units = row.diameter.unit});
            location.target = placed;
        });
        if (row.isScenery) return;
        constexpr Vector3 FROM_ABOVE{48, 63, 0};
        // Hangs on plane and not on scale, so the row's turn does not tilt the side from which the
        // camera looks. Flat galactic bodies are seen at an angle instead of in the plane they lie
        // in.
        SceneObject& bestSide = plane.AddChild("best side");
        bestSide.SetRotation(row.isGalactic ? facing * Euler(FROM_ABOVE) : facing);
        AddOrientation().matchOrientation = bestSide;
    }

    void AddOrbit() {
        // The Sun names itself here. Its root already exists from the constructor, so the pointer
        // is not null when the bindings below use it.
        SceneObject* parent = Find(row.parent.empty() ? row.id : row.parent);
        if (row.orbit) AddElements(*row.orbit);
        root.Add<OrbitBindings>([&](OrbitBindings& bindings) {
            using enum OrbitBindings::OrbitalReferencePlane;
            bindings.parentBindings = parent->Get<OrbitBindings>();
            // The order of the cases matters: the Sun's wins even if the row also says that it
            // circles an equator. Moons in the plane of their planet's equator take the local
            // Laplace plane, and other bodies use their orbital elements.
            bindings.whichParentReferencePlane = row.isSun            ? SystemEcliptic
                                                 : row.circlesEquator ? LocalLaplacePlane
                                                                      : MeanOrbitalElements;
            bindings.isSun = row.isSun;
            bindings.referencePlane = plane;
            bindings.scaleTarget = scale;
            bindings.rotationTarget = spin;
        });
        if (row.orbit) AddMotion(*parent);
        // A locked body needs this component even when its row gives no hours of spin, because
        // tidalLockFix is set here.
        if (row.isLocked || row.spinHours != 0) {
            root.Add<RotationMotionAboutAxis>([&](RotationMotionAboutAxis& rotation) {
                rotation.siderealRotationPeriod = row.spinHours;
                rotation.axialTiltDegrees = row.tilt;
                rotation.tidalLockFix = row.isLocked;
            });
        }
        if (row.isSun) root.Add<SunFinderHack>();
    }

    void AddElements(const OrbitalElements& elements) {
        root.Add<OrbitalConfig>([&](OrbitalConfig& config) {
            // Assigns just the inherited part, the orbital elements. The fields after it belong to
            // the config itself and come from other columns of the row.
            static_cast<OrbitalElements&>(config) = elements;
            config.distanceUnit = row.orbitUnit;
            config.isTidallyLocked = row.isLocked;
            config.rotationalPeriod = row.spinHours;
            config.rotationObliquityToOrbitDegrees = row.tilt;
            // An orbiting body takes nothing but the y angle of the row's turn, as the direction
            // of its tilt. A body with a fixed place uses the whole turn.
            config.rotationArgumentOfObliquityDegrees = row.turn.y;
        });
    }

    // Must be called only for rows with an orbit, which is dereferenced without a check.
    void AddMotion(SceneObject& parent) {
        double axis = *table.InEngineUnits({row.orbit->semiMajorAxisRadius, row.orbitUnit});
        root.Add<OrbitMotion>([&](OrbitMotion& motion) {
            motion.orbitProgress = row.phase;
            // Important bodies, with importance 2 or less, get a stronger line and a trail that
            // stays more visible at its faint end. A body at a Lagrange point gets no trail.
            motion.hasTrail = !row.lagrange;
            motion.tintColor = row.color.WithAlpha(row.importance <= 2 ? 0.85f : 0.5f);
            motion.lineWidth = 1.5f;
            motion.trailFraction = 0.8f;
            motion.trailMinAlpha = row.importance <= 2 ? 0.18f : 0.05f;
            motion.distNearFadeStart = 14 * Radius();
            // The far fade follows the size of the orbit, but must not begin before the near one.
            // With a radius of 5 and an axis of 4 the near fade starts at 70, and the far one at
            // 140 rather than 100. With an axis of 100 it starts at 2500.
            motion.distFarFadeStart = std::max(25 * axis, 2 * motion.distNearFadeStart);
            motion.distFarFadeRangeFraction = 3;
        });
        root.Add<KeplerOrbit>();
        if (row.lagrange) {
            // Puts the body at L2 of its parent, at the row's distance. The swing up and down is a
            // sixth of that distance in the same unit, so 1.5 gives 0.25.
            root.Add<LagrangePointOverride>([&](LagrangePointOverride& point) {
                point.whichPoint = LagrangePointOverride::LagrangePoint::L2;
                point.l2Dist = row.lagrange->amount;
                point.l2Units = point.vertUnits = row.lagrange->unit;
                point.l2ReferencePlanet = parent;
                point.enableVertical = true;
                point.vertAmplitude = row.lagrange->amount / 6;
            });
        }
        CustomSolarOrientation& side = AddOrientation();
        // Null if the Sun has not been built yet, so the Sun's row should come before the bodies
        // that orbit.
        side.focusTarget = Find("s_sol"_id) ? Find("s_sol"_id)->Get<OrbitBindings>() : nullptr;
        side.focusOffset = row.isComet ? Vector3(14, 70, 0) : Vector3(18, 42, 0);
        root.Add<UniverseRankUpCutsceneOverride>().disableCutsceneCSO = true;
    }

    // Leaves the choice of side to the caller: a placed body matches an object's rotation, while
    // an orbiting one uses an offset with the Sun as its focus.
    CustomSolarOrientation& AddOrientation() {
        return root.Add<CustomSolarOrientation>(
            [](CustomSolarOrientation& side) { side.onlyApplyDuringNewLife = false; });
    }

    // -- Look

    void AddLook() {
        // Exists just for a body with a host star. The null pointer also tells the callback below
        // that there is no star to make.
        auto* ownLight = row.host.empty() ? nullptr : &plane.Add<SwingStarInstancedLightingOverride>();
        auto& fader = plane.Add<GeneralParticleFader>();
        fader.eases = true;
        // Models are made in this callback and not during Build. It runs after the builder is
        // gone, hence the copied strings and the references to scene objects instead of this. The
        // look comes before the host, so the star's renderers are not among those that ownLight
        // lights.
        fader.onFirstShown = [id = row.id, host = row.host, &spin = spin, &scale = scale, ownLight] {
            if (SkyLooks::Has(id)) MakeLook(id, spin, ownLight);
            if (ownLight) MakeHost(host, scale, *ownLight);
        };
        plane.Add<BeyondSolarGardenObject>([&](BeyondSolarGardenObject& settings) {
            settings.autoParent = false;
            settings.enablePerObjectFade = true;
            // For a radius of 5, this fade runs from 40 to 150 units.
            settings.perObjectFadeInStart = 8 * Radius();
            settings.perObjectFadeInFinish = 30 * Radius();
            if (row.seen) FadeByDistance(settings, fader, *row.seen);
        });
    }

    static void MakeLook(const std::string& id, SceneObject& parent, SwingStarInstancedLightingOverride* ownLight) {
        SceneObject& look = SkyLooks::Make(id, parent);
        if (id == "s_mars"_id) look.Add<MarsTerraformState>();
        for (Renderer* renderer : look.GetAllInChildren<Renderer>()) {
            // Set on the renderer's overrides, which leaves the material alone for other users of
            // it.
            renderer->overrides.Set("_Starlit", 1.f);
            if (ownLight) ownLight->renderers.push_back(renderer);
        }
    }

    // The star is a child of scale, not of spin. Otherwise the planet's daily rotation would swing
    // the star around it, and the light with it.
    static void MakeHost(const std::string& look, SceneObject& scale, SwingStarInstancedLightingOverride& light) {
        constexpr Vector3 PLACE{-15, 5, -11};   // in diameters of the planet that it circles
        SceneObject& star = SkyLooks::Make(look, scale);
        star.SetPosition(PLACE);
        star.SetScale(5);
        light.lightWorldPositionSource = star;
        light.updateEveryFrame = true;
    }

    // Fades by the distance to an object. The limits are squared because they are compared with
    // squared distances: a band that starts at 30 is stored as 900.
    void FadeByDistance(BeyondSolarGardenObject& settings, BaseFader& fader, const Ramps::Band& band) const {
        settings.enableFadeByProximity = settings.enableFadeOutByProximity = true;
        settings.pfFadeMethod = BeyondSolarGardenObject::BSGOFadeMethod::FadeByDistanceToSpecificObject;
        // A backdrop has no place in the sky to measure from, so the distance is taken to the
        // default camera target instead.
        settings.pfSelectedObject = row.isBackdrop ? Find("DefaultCHT") : &plane;
        settings.proximityFadeInStart = band.inStart * band.inStart;
        settings.proximityFadeInFinish = band.inFinish * band.inFinish;
        settings.proximityFadeOutStart = band.outStart * band.outStart;
        settings.proximityFadeOutFinish = band.outFinish * band.outFinish;
        settings.proximityFaders = {fader};
        // Starts hidden, so that the body does not flash up before a distance has been measured.
        fader.SetExternalFade(0);
    }

    void AddBelt(const SkyTable::Belt& belt) {
        auto radius = float(*table.InEngineUnits(belt.radius));
        ParticleSystem& rocks = AddSpecks(plane, "belt", {0.0016f, 0.006f},
                                          {{0, row.color.WithAlpha(0.25f)}, {1, row.color.WithAlpha(0.8f)}});
        rocks.object().SetRotation(Euler({90, 0, 0}));
        // The rotation stands the local z axis upright, so this scale thins the belt in height and
        // keeps its radius.
        rocks.object().SetScale({1, 1, 0.35f});
        rocks.source = ParticleStyle::Source::Ring;
        // With no speed and an endless lifetime the rocks neither drift off nor die. Their number
        // stays at this limit, and their one motion is the turn around the middle set below.
        rocks.most = belt.rocks;
        rocks.speed = 0;
        rocks.lifetime = FOR_EVER;
        // Rock sizes grow with the belt: a radius of 200 units gives rocks of 0.4 to 1.8.
        rocks.size = {radius * 0.002f, radius * 0.009f};
        // Degrees per unit of time, so a period of 4 gives 90. The period must not be zero.
        rocks.around = float(360 / belt.period);
        plane.Add<ResizeAsteroidField>([&](ResizeAsteroidField& field) {
            field.asteroidFields = {{rocks}};
            field.distanceUnits = belt.radius.unit;
            // The field gets the real distances and their unit, not the radius converted above.
            field.averageOrbitalDistance = belt.radius.amount;
            field.averageDispersalRadius = belt.width;
        });
    }

    void AddTail() {
        // A child of spin, because CometLookAt below gets spin to turn toward the parent. The dust
        // has to follow that turn.
        ParticleSystem& dust = AddSpecks(spin, "dust", {0.001f, 0.008f}, row.color);
        dust.object().SetRotation(Euler({90, 0, 0}));
        dust.source = ParticleStyle::Source::Cone;
        dust.extent = {0.05f, 9, 0};
        // With a lifetime of 5 this settles at about 70 specks in the air.
        dust.rate = 14;
        dust.speed = {0.15f, 0.4f};
        dust.lifetime = 5;
        dust.size = 0.02f;
        dust.color = {{0, WHITE}, {1, WHITE.WithAlpha(0)}};
        root.Add<CometLookAt>([&](CometLookAt& comet) {
            comet.lookAtGO = Find(row.parent);
            comet.modifyGO = spin;
        });
    }

    void AddRays() {
        ParticleSystem& rays = AddSpecks(plane, "rays", {0.0012f, 0.004f}, Look::HIGHLIGHT.WithAlpha(0.55f));
        rays.source = ParticleStyle::Source::Shell;
        // Rays start at the Sun's surface. They hang on plane, which does not carry the body's
        // size, so the radius is given in engine units.
        rays.extent.x = float(row.shown / 2);
        rays.rate = 8;
        rays.most = 500;
        rays.speed = {30, 50};
        rays.size = 2;
        rays.color = {{0, WHITE}, {1, WHITE.WithAlpha(0)}};
        root.Add<SunrayParticleSystem>().ps = rays;
    }

    void AddStarField() {
        ParticleSystem& stars = AddSpecks(
            spin, "stars", {0.0022f, 0.009f},
            {{0, Color::Hex(0xffb27a, 0.35f)}, {0.7f, Color::Hex(0xfff4ea, 0.6f)}, {1, Color::Hex(0xaabfff)}});
        stars.source = ParticleStyle::Source::Ball;
        // Half a diameter, the body's own radius, since spin lies below scale. A change of the
        // body's size takes the field along.
        stars.extent.x = 0.5f;
        stars.most = row.fieldStars;
        stars.speed = 0;
        stars.size = {0.0003f, 0.002f};
        // The controller sits on the garden, and bodies with a star field share it. The first one
        // adds it.
        garden.GetOrAdd<Far_Starfield_Controller>().farStarfields.push_back(stars);
    }

    // Lines along which galaxies stream from all sides to the body's middle, joining on the way.
    void AddFlows() {
        SplineLine_Controller& group = plane.Add<SplineLine_Controller>();
        // The lines' distance band in multiples of the drawn size: a body shown as 100 gets 20,
        // 60, 600 and 1400.
        group.band = {0.2 * row.shown, 0.6 * row.shown, 6 * row.shown, 14 * row.shown};
        group.refGradient = {
            {0, row.color.WithAlpha(0)}, {0.3f, row.color.WithAlpha(0.4f)}, {1, Look::LIFE.WithAlpha(0.25f)}};
        // Seeded with the number of flows, so the same row gives the same picture at each start. A
        // different number changes the whole pattern, not just the added lines.
        Random dice(uint64_t(row.flows));
        std::array<Vector3, 6> rivers;
        // Flattened in height after the direction is taken, so rivers run closer to the horizontal
        // plane and may be shorter than one.
        for (Vector3& river : rivers) river = DirectionOf(RandomWithinOne<Vector3>(dice)) * Vector3(1, 0.6f, 1);
        for (int i = 0; i < row.flows; ++i) {
            // The order of these draws is part of the pattern; swapping them gives other lines.
            // The bend is horizontal and at a right angle to the river.
            Vector3 river = dice.Pick(rivers), off = RandomWithinOne<Vector3>(dice), bend = glm::cross(river, Y_AXIS);
            // The scatter shrinks from 0.24 to 0.09, 0.02 and nothing, which is what makes the
            // lines of a river join. A river along x without scatter passes (0.42, 0, 0), (0.27,
            // 0, 0.06) and (0.12, 0, 0.06) on its way to the middle. Lengths are in diameters.
            std::array anchors{river * 0.42f + off * 0.24f, river * 0.27f + off * 0.09f + bend * 0.06f,
                               river * 0.12f + off * 0.02f + bend * 0.06f, Vector3(0)};
            spin.AddChild("flow").Add<SplineToLine>([&](SplineToLine& line) {
                line.spline = Path::Through(anchors, false);
                line.baseWidth = 1.1f;
                line.controller = group;
            });
        }
    }

    // -- Camera, reveal and label

    void AddStateManager() {
        root.Add<PerObjectTimeScale>();   // the body spins faster while a charge pays out
        // Hidden until the manager finds one of the item. The manager sits on root, since plane is
        // the object that it switches.
        plane.SetActive(false);
        root.Add<GameStateManager>([&](GameStateManager& manager) {
            manager.itemID = row.id;
            manager.instructions = {{.gameObject = plane, .required = {{row.id, 1}}, .showCutscene = true}};
        });
    }

    // The life, the label settings and the camera target go on the same object, because the garden
    // view asks a target's object for its GardenObject and its fade settings.
    CameraHandlerTarget& AddTarget() {
        plane.Add<GardenObject>([&](GardenObject& life) {
            life.item = ItemInfo::FindItem(row.id);
            life.overlayColor = row.color;
        });
        // Up close the name stands above the body, and only the name can hide other labels. A disc that can be seen
        // has no dot in its middle.
        constexpr double CLOSE = 17, DISC = 75;
        SolarBracketConfig& bracket = plane.Add<SolarBracketConfig>();
        if (row.belt || row.isGalactic) bracket.nameHeight = 0.4f;   // the body is flat
        // Sorted from near to far, and the last case has no limit, so it covers the rest. For a
        // radius of 5 the limits are 85 and 375.
        bracket.distanceCases = {
            {.maxDistance = CLOSE * Radius(), .disableClick = false, .customOverlayColor = row.color.WithAlpha(0)},
            {.maxDistance = DISC * Radius(),
             .bSpecialCenteredTop = false,
             .disableClick = false,
             .disableMaxSize = false},
            {.bSpecialCenteredTop = false, .disableClick = false, .disableMaxSize = false, .disableDot = false}};
        if (!row.labels.empty()) {
            auto& labels = root.Add<BeyondLabelOverride>();
            labels.useTranslationKey = true;
            // The first entry is the standing label, and its distance is not used. The others
            // become cases with a distance of their own.
            labels.customLabel = row.labels.front().second;
            for (const auto& [distance, term] : std::span(row.labels).subspan(1))
                labels.extraCases.push_back({term, distance});
        }
        return plane.Add<CameraHandlerTarget>([&](CameraHandlerTarget& target) {
            constexpr float ROOM = 3, NEAREST = 20;
            target.applySettings = CameraHandlerTarget::ApplySettings::ScriptOnly;
            target.overrideTargetBrackets = scale;
            // In diameters, since the brackets are those of scale: a frame of 1.2 gives 0.6.
            target.bracketRadius = row.frame / 2;
            target.overlayRadiusScalar = ROOM;
            target.minCameraDist = NEAREST;
            // Small bodies are not approached closer than the least distance: a radius of 3 gives
            // 20 instead of 12, a radius of 10 gives 40.
            target.followCamDist4 = std::max(NEAREST, float(4 * Radius()));
            target.importance = row.importance;
        });
    }

    SceneObject& garden;
    const SkyTable& table;
    const SkyTable::Body& row;
    // Keep this order. Members are initialised as declared, and each of these objects is created
    // as a child of the one before it.
    SceneObject &root, &plane, &scale, &spin;
};

}   // namespace

// The returned references point to objects of the garden, so they stay good after the temporary
// builder is gone.
BuiltBody BuildBody(SceneObject& garden, const SkyTable& table, const SkyTable::Body& row) {
    return BodyBuilder(garden, table, row).Build();
}

}   // namespace game
