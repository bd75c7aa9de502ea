/*
 * Dresses objects of the world in the store items that the player has enabled. Each cosmetic sets
 * its state at the start and again at every change of any cosmetic, asking IsEquipped anew, so
 * SetCosmeticState must bear being repeated when nothing of its own changed. The Earth swaps its
 * ball for a skin, props appear or vanish, and the night garden recolours the sun and the shared
 * surroundings, which a view's own light would otherwise overwrite.
 */
#include "social/cosmetics/Cosmetics.h"

#include "boosts/boost/BoostViews.h"
#include "core/GameController.h"
#include "engine/base/Clocks.h"
#include "engine/figures/Figure.h"
#include "engine/motion/Turns.h"
#include "engine/render/Camera.h"
#include "engine/render/Mesh.h"
#include "engine/render/Renderer.h"
#include "items/ItemInfo.h"
#include "items/ItemLiterals.h"
#include "presentation/PlanetMap.h"
#include "stores/rules/Artifacts.h"
#include "tree/camera/CameraHandler.h"
#include "tree/camera/CameraHandlerTarget.h"
#include "tree/camera/LightData.h"
#include "tree/gardens/life/GardenObject.h"
#include "tree/views/EarthController.h"

using namespace engine;

namespace game {

void CosmeticBase::Setup() {
    // The signal tells only of later changes, so the present state is set by hand first.
    SetCosmeticState();
    Artifacts::OnCosmeticChange.Connect(this, [this](ItemInfo&) { SetCosmeticState(); });
}

// Owning an item isn't enough: its count must equal the enabled value. An unknown item counts as
// not worn.
bool CosmeticBase::IsEquipped(std::string_view itemID) {
    const ItemInfo* item = ItemInfo::FindItemOrNull(itemID);
    return item && item->owned() == Artifacts::DurireCount_Enabled;
}

// -- Creatures

void AddCosmeticOf(std::string_view itemID, SceneObject& life) {
    if (itemID == "item_flat_worm"_id) life.Add<CosmeticFlatWorm>();
    if (itemID == "item_lizard"_id) life.Add<CosmeticTetrapod>();
}

void CosmeticFlatWorm::SetCosmeticState() {
    const char* skin = IsEquipped("store_cosmetic_1"_id) ? "skins/worm_blocks" : "";
    // The rave skin wins if both are enabled.
    Get<GardenObject>()->Wear(IsEquipped("store_cos_rave_flatworm"_id) ? "garden/pieces/rave_worm" : skin);
}

void CosmeticTetrapod::SetCosmeticState() {
    Get<GardenObject>()->Wear(IsEquipped("store_cos_tetrapod_old"_id) ? "story/tetrapod" : "");
}

// -- The Earth

namespace {

constexpr std::string_view PANGAEA = "store_cos_earth_pangea"_id, WIREFRAME = "store_cos_earth_wireframe"_id;
constexpr float RADIUS = EarthController::RADIUS;

SceneObject& AddWireframeBall(SceneObject& parent, float radius, int rings) {
    SceneObject& ball = parent.AddChild("wireframe");
    MeshRenderer& edges = ball.Add<MeshRenderer>();
    edges.mesh = MakeWireframe(*MakeSphere(radius, rings));
    edges.materials = {Material::Find("wireframe")};
    return ball;
}

SceneObject& AddPlanetFigure(SceneObject& planet, const char* model) {
    SceneObject& skin = AddFigure(planet, model);
    Figure& figure = *skin.Get<Figure>();
    figure.FitInto(RADIUS * 2);
    // The centre is in the figure's own units, so it is scaled before it is taken off: a centre 2
    // units up at scale 0.5 moves the figure down by 1. FitInto has to come first, as it settles
    // that scale.
    skin.SetPosition(-figure.Bounds().Center() * skin.Scale());
    return skin;
}

// A ring around the z axis, whose cross section is an ellipse with these half axes. Each of its faces has the whole
// map, with the north in the middle.
std::shared_ptr<Mesh> MakeRingWorld(float radius, Vector2 tube) {
    // The sphere only lends its grid of faces and map coordinates; every position and normal is
    // replaced below.
    std::shared_ptr<Mesh> mesh = MakeSphere(1, 48);
    for (Vertex& vertex : mesh->vertices) {
        // `around` follows the ring and `across` circles its tube. A uv.y of 0.5 gives 0 degrees,
        // the outer rim; 0.25 gives 90, the face at z = tube.y; 0 and 1 meet at the inner rim.
        float around = glm::radians(360 * vertex.uv.x), across = glm::radians(360 * (0.5f - vertex.uv.y));
        Vector3 out(std::sin(around), std::cos(around), 0);
        vertex.position = out * (radius + tube.x * std::cos(across)) + Z_AXIS * tube.y * std::sin(across);
        // The half axes change places, as the normal of an ellipse needs. With a tube of 10 by 1,
        // the normal at 45 degrees is about (0.1, 0.995), almost straight out of the flat face.
        vertex.normal = glm::normalize(out * tube.y * std::cos(across) + Z_AXIS * tube.x * std::sin(across));
        // The map's row goes from 0.84 at the outer rim to 0.1 at the inner one. Cosine is the
        // same for plus and minus `across`, so both faces show the same rows.
        vertex.uv = {1 - vertex.uv.x, 0.47f + 0.37f * std::cos(across)};
    }
    mesh->MarkChanged();
    return mesh;
}

// Keeps the face of its object to the front and turns it like a wheel, however the planet turns.
struct Wheel final : Component {
    // Sets the world rotation after the frame, so the planet's own turning has no say in it. At
    // 1.5 degrees a second a full turn takes 240 seconds.
    void OnAfterFrame() override {
        constexpr double DEGREES_A_SECOND = 1.5;
        // The remainder is taken in double precision, before the cast, so the motion stays smooth
        // after hours of play.
        auto turn = float(std::fmod(clocks().Time() * DEGREES_A_SECOND, 360));
        // The right factor applies first: the ring spins about its own axis, and the fixed tilt
        // then leans it.
        object().SetWorldRotation(Euler({35, 15, 0}) * AboutAxis(Z_AXIS, turn));
    }
};

// The ring has the planet's own ground, and so it changes with the planet's ages.
SceneObject& AddRingWorld(SceneObject& planet, const char* name, float radius, Vector2 tube) {
    SceneObject& world = planet.AddChild(name);
    MeshRenderer& ground = world.Add<MeshRenderer>();
    ground.mesh = MakeRingWorld(radius, tube);
    ground.materials = planet.Get<MeshRenderer>()->materials;
    // Set on this renderer alone, because the materials are shared with the planet.
    ground.overrides.Set("_Ice", CLEAR);
    // The ground is drawn as glass, so this core hides its far side.
    MeshRenderer& core = world.AddChild("core").Add<MeshRenderer>();
    core.mesh = MakeRingWorld(radius, tube * 0.94f);
    core.materials = {Material::Find("plain")};
    core.overrides.Set("_Color", BLACK);
    world.Add<Wheel>();
    return world;
}

SceneObject& AddFlatEarth(SceneObject& planet) {
    // The ring's radius equals the tube's half width, so the inner rim closes in the centre and
    // leaves a disc without a hole. It reaches 0.95 of the planet's radius.
    SceneObject& disc = AddRingWorld(planet, "earth_flat", RADIUS * 0.475f, {RADIUS * 0.475f, RADIUS * 0.03f});
    // The wall is a child of the disc and so turns with it.
    AddPlanetFigure(disc, "skins/wall_of_ice");
    return disc;
}

SceneObject& AddGoldenEarth(SceneObject& planet) {
    MeshRenderer& gold = planet.AddChild("earth_gold").Add<MeshRenderer>();
    gold.mesh = planet.Get<MeshRenderer>()->mesh;
    // A copy, so that setting the map leaves the shared material as it was.
    gold.materials = {Material::Find("earth of gold")->Copy()};
    gold.materials.front()->properties.Set("_MainTex", EarthMap());
    return gold.object();
}

struct EarthSkin {
    std::string_view itemID;
    SceneObject& (*add)(SceneObject& planet);   // null for a skin that keeps the ball
    bool showsBoost = false;                    // whether the boost's sparks also race close around the planet
};
// Should an old save wear two, the first counts.
constexpr EarthSkin EARTH_SKINS[] = {
    {PANGAEA, nullptr, true},
    {"store_cos_earth_cockroach"_id,
     [](SceneObject& planet) -> SceneObject& { return AddPlanetFigure(planet, "skins/earth_cockroach"); }, true},
    {WIREFRAME, [](SceneObject& planet) -> SceneObject& { return AddWireframeBall(planet, RADIUS, 12); }},
    {"store_cos_earth_flat"_id, AddFlatEarth},
    {"store_cos_earth_donut"_id,
     [](SceneObject& planet) -> SceneObject& {
         // Reaches from 0.34 to 1.02 of the planet's radius, with a round tube.
         return AddRingWorld(planet, "earth_ring", RADIUS * 0.68f, Vector2(RADIUS * 0.34f));
     }},
    {"store_cos_earth_gold"_id, AddGoldenEarth},
};

}   // namespace

bool CosmeticEarth::WearsAnySkin() { return std::ranges::any_of(EARTH_SKINS, IsEquipped, &EarthSkin::itemID); }

void CosmeticEarth::SetCosmeticState() {
    const EarthSkin* chosen = std::ranges::find_if(EARTH_SKINS, IsEquipped, &EarthSkin::itemID);
    std::string_view id = chosen == std::end(EARTH_SKINS) ? "" : chosen->itemID;
    // Must come before the return below: `worn` starts empty, so an Earth without a skin returns
    // there at its first call and would leave this flag unset.
    ShowHideOnBoost::planetEffectOn = id.empty() || chosen->showsBoost;
    // Other cosmetics raise the same signal; the skin is rebuilt only when the Earth's own item
    // has changed.
    if (std::exchange(worn, id) == id) return;
    if (skin) std::exchange(skin, nullptr)->Destroy();
    if (!id.empty() && chosen->add) skin = chosen->add(object());

    MeshRenderer& ball = *Get<MeshRenderer>();
    // Only the renderer goes off, not the object, since the skin is its child and would vanish
    // too. Pangaea adds no skin, so its ball and halo stay.
    ball.SetEnabled(!skin);
    object().FindChild("halo")->SetActive(!skin);
    if (id == PANGAEA) ball.overrides.Set("_Ancient", 1.f);
    else ball.overrides.Remove("_Ancient");
    DressMoon(id == WIREFRAME);
}

void CosmeticEarth::DressMoon(bool isWireframe) {
    // The orbit may be unset or have no moon; then there is nothing to dress.
    SceneObject* moon = orbit ? orbit->FindChild("moon") : nullptr;
    if (!moon) return;
    MeshRenderer& ball = *moon->Get<MeshRenderer>();
    ball.SetEnabled(!isWireframe);
    if (wireFrameMoon) std::exchange(wireFrameMoon, nullptr)->Destroy();
    // Takes its size from the Moon's own mesh, which is still there though its renderer is off.
    if (isWireframe) wireFrameMoon = AddWireframeBall(*moon, ball.mesh->Radius(), 6);
}

// -- Props

void CosmeticProps::SetCosmeticState() {
    for (const Ref<SceneObject>& prop : stuff) {
        if (prop) prop->SetActive(IsEquipped(itemID));
    }
}

CosmeticBigfoot::CosmeticBigfoot() : CosmeticProps("store_bigfoot"_id) {}
CosmeticVolcano::CosmeticVolcano() : CosmeticProps("store_volcano"_id) {}
Cosmetic_StarPack_1::Cosmetic_StarPack_1() : CosmeticProps("store_starpack_1"_id) {}

bool CosmeticBigfoot::IsInFocus() {
    const CameraHandlerTarget* focus =
        GameController::camHandler ? GameController::camHandler->focusCHT.Get() : nullptr;
    // The camera's target sits on a child of the creature's object, so the parent is what gets
    // tested.
    const SceneObject* parent = focus && focus->IsActive() ? focus->object().Parent() : nullptr;
    return parent && parent->Get<CosmeticBigfoot>();
}

void CosmeticBigfoot::Blur(bool isOn) {
    // Called every frame, but it touches the camera only when the state flips, which leaves a blur
    // set elsewhere alone in between.
    if (std::exchange(isBlurred, isOn) != isOn && GameController::camHandler)
        GameController::camHandler->cam().effects.blur.size = isOn ? 5 : 0;
}

void CosmeticArchie::SetCosmeticState() {
    bool isDressed = IsEquipped("store_cos_archi_1"_id);
    if (normalSkin) normalSkin->SetActive(!isDressed);
    if (hawaiiSkin) hawaiiSkin->SetActive(isDressed);
}

// -- Night

void Cosmetic_Meso_Night::Setup() {
    // Has to be set before the base's Setup, which reaches ApplyIfActive through SetCosmeticState
    // and needs the instance there.
    instance = this;
    CosmeticBase::Setup();
}

void Cosmetic_Meso_Night::SetCosmeticState() {
    bool wasNight = std::exchange(active, IsEquipped("store_cos_meso_night"_id));
    if (moon) moon->SetActive(active);
    if (godRay) godRay->SetActive(!active);
    auto* day = object().GetInParents<LightData>(Inactive::Include);
    // Day is put back only on the change from night; otherwise the light was never altered here.
    if (wasNight && !active && day) {
        auto* sun = day->object().GetInChildren<Light>(Inactive::Include);
        if (sun && dayColor) sun->color = *dayColor;
        // The surroundings are shared, so a garden that isn't shown must not apply its day to
        // them.
        if (IsActive()) day->Apply();
    }
    ApplyIfActive();
}

void Cosmetic_Meso_Night::ApplyIfActive() {
    if (instance && instance->active && instance->IsActive()) instance->ApplyNightLighting();
}

void Cosmetic_Meso_Night::ApplyNightLighting() {
    const auto* day = object().GetInParents<LightData>(Inactive::Include);
    if (!day) return;
    if (auto* sun = day->object().GetInChildren<Light>(Inactive::Include)) {
        // Kept only the first time. A later call finds the sun already in its night colour and
        // would take that for the day's.
        if (!dayColor) dayColor = sun->color;
        sun->color = nightColor;
    }
    Surroundings& air = surroundings();
    air.sky = Material::Find(nightSky);
    air.fogColor = nightFog;
    // Starts from the day's stored colours, not the current ones, so repeated calls don't darken
    // the scene further. The light weakens from sky to ground.
    air.skyLight = day->skyColor * nightColor.Times(0.8f);
    air.equatorLight = day->equatorColor * nightColor.Times(0.7f);
    air.groundLight = day->groundColor * nightColor.Times(0.6f);
}

}   // namespace game
