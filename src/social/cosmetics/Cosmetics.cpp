#include "social/cosmetics/Cosmetics.h"

#include "core/GameController.h"
#include "engine/figures/Figure.h"
#include "engine/render/Camera.h"
#include "engine/render/Mesh.h"
#include "engine/render/Renderer.h"
#include "items/ItemInfo.h"
#include "items/ItemLiterals.h"
#include "presentation/CameraHandler.h"
#include "presentation/CameraHandlerTarget.h"
#include "presentation/LightData.h"
#include "stores/rules/Artifacts.h"
#include "tree/gardens/life/GardenObject.h"
#include "tree/views/EarthController.h"

using namespace engine;

namespace game {

void CosmeticBase::Setup() {
    SetCosmeticState();
    Artifacts::OnCosmeticChange.Connect(this, [this](ItemInfo&) { SetCosmeticState(); });
}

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
    Get<GardenObject>()->Wear(IsEquipped("store_cos_rave_flatworm"_id) ? "garden/pieces/rave_worm" : skin);
}

void CosmeticTetrapod::SetCosmeticState() {
    Get<GardenObject>()->Wear(IsEquipped("store_cos_tetrapod_old"_id) ? "story/tetrapod" : "");
}

// -- The Earth

namespace {

constexpr std::string_view PANGAEA = "store_cos_earth_pangea"_id, WIREFRAME = "store_cos_earth_wireframe"_id;

struct EarthSkin {
    std::string_view itemID;
    const char* model;
};
// Should an old save wear two, the first counts.
constexpr EarthSkin EARTH_SKINS[] = {
    {PANGAEA, ""},
    {"store_cos_earth_cockroach"_id, "skins/earth_cockroach"},
    {WIREFRAME, ""},
    {"store_cos_earth_flat"_id, "skins/earth_flat"},
    {"store_cos_earth_donut"_id, "skins/earth_ring"},
    {"store_cos_earth_gold"_id, "skins/earth_gold"},
};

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
    figure.FitInto(EarthController::RADIUS * 2);
    skin.SetPosition(-figure.Bounds().Center() * skin.Scale());
    return skin;
}

}   // namespace

bool CosmeticEarth::WearsAnySkin() { return std::ranges::any_of(EARTH_SKINS, IsEquipped, &EarthSkin::itemID); }

void CosmeticEarth::SetCosmeticState() {
    const EarthSkin* chosen = std::ranges::find_if(EARTH_SKINS, IsEquipped, &EarthSkin::itemID);
    std::string_view id = chosen == std::end(EARTH_SKINS) ? "" : chosen->itemID;
    if (std::exchange(worn, id) == id) return;
    if (skin) std::exchange(skin, nullptr)->Destroy();
    if (id == WIREFRAME) skin = AddWireframeBall(object(), EarthController::RADIUS, 12);
    else if (!id.empty() && id != PANGAEA) skin = AddPlanetFigure(object(), chosen->model);

    MeshRenderer& ball = *Get<MeshRenderer>();
    ball.SetEnabled(!skin);
    object().FindChild("halo")->SetActive(!skin);
    if (id == PANGAEA) ball.overrides.Set("_Ancient", 1.f);
    else ball.overrides.Remove("_Ancient");
    DressMoon(id == WIREFRAME);
}

void CosmeticEarth::DressMoon(bool isWireframe) {
    SceneObject* moon = orbit ? orbit->FindChild("moon") : nullptr;
    if (!moon) return;
    MeshRenderer& ball = *moon->Get<MeshRenderer>();
    ball.SetEnabled(!isWireframe);
    if (wireFrameMoon) std::exchange(wireFrameMoon, nullptr)->Destroy();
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
    const SceneObject* parent = focus && focus->IsActive() ? focus->object().Parent() : nullptr;
    return parent && parent->Get<CosmeticBigfoot>();
}

void CosmeticBigfoot::Blur(bool isOn) {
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
    instance = this;
    CosmeticBase::Setup();
}

void Cosmetic_Meso_Night::SetCosmeticState() {
    bool wasNight = std::exchange(active, IsEquipped("store_cos_meso_night"_id));
    if (moon) moon->SetActive(active);
    if (godRay) godRay->SetActive(!active);
    auto* day = object().GetInParents<LightData>(Inactive::Include);
    if (wasNight && !active && day) {
        auto* sun = day->object().GetInChildren<Light>(Inactive::Include);
        if (sun && dayColor) sun->color = *dayColor;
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
        if (!dayColor) dayColor = sun->color;
        sun->color = nightColor;
    }
    Surroundings& air = surroundings();
    air.sky = Material::Find(nightSky);
    air.fogColor = nightFog;
    air.skyLight = day->skyColor * nightColor.Times(0.8f);
    air.equatorLight = day->equatorColor * nightColor.Times(0.7f);
    air.groundLight = day->groundColor * nightColor.Times(0.6f);
}

}   // namespace game
