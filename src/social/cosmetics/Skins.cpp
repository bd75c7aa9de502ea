/*
 * Finds the figure that a creature or the Earth wears and puts the Earth's on the planet. One
 * table pairs wearers with store items and models; CosmeticEarth asks it at the start and at every
 * change of a cosmetic, and rebuilds its skin each time. The wireframe and Pangaea are handled
 * apart from the table, as neither loads a figure.
 */
#include "social/cosmetics/Skins.h"

#include "engine/figures/Figure.h"
#include "engine/render/Mesh.h"
#include "engine/render/Renderer.h"
#include "items/ItemInfo.h"
#include "items/ItemLiterals.h"
#include "stores/rules/Artifacts.h"
#include "tree/views/EarthController.h"

using namespace engine;

namespace game {

namespace {

struct Skin {
    std::string_view wearer;
    const char *storeItem, *model;
};
constexpr Skin SKINS[] = {
    {"earth", "store_cos_earth_cockroach"_id, "skins/earth_cockroach"},
    {"earth", "store_cos_earth_donut"_id, "skins/earth_ring"},
    {"earth", "store_cos_earth_flat"_id, "skins/earth_flat"},
    {"earth", "store_cos_earth_gold"_id, "skins/earth_gold"},
    {"item_flat_worm"_id, "store_cosmetic_1"_id, "skins/worm_blocks"},
    {"item_flat_worm"_id, "store_cos_rave_flatworm"_id, "skins/worm_rave"},
    {"item_lizard"_id, "store_cos_tetrapod_old"_id, "story/tetrapod"},
};

SceneObject& AddWireframeBall(SceneObject& planet) {
    SceneObject& ball = planet.AddChild("wireframe");
    MeshRenderer& edges = ball.Add<MeshRenderer>();
    edges.mesh = MakeWireframe(*MakeSphere(EarthController::RADIUS, 12));
    edges.materials = {Material::Find("wireframe")};
    return ball;
}

}   // namespace

std::string_view WornModelOf(std::string_view wearer) {
    // The first worn row wins, so the table's order decides if two items of one wearer are worn.
    for (const Skin& skin : SKINS) {
        if (skin.wearer == wearer && Artifacts::IsWorn(ItemInfo::FindItem(skin.storeItem))) return skin.model;
    }
    return "";
}

// Asks only whether the table has a row for the wearer, not whether anything is worn.
bool HasSkins(std::string_view wearer) { return std::ranges::find(SKINS, wearer, &Skin::wearer) != std::end(SKINS); }

void CosmeticEarth::OnStart() {
    Artifacts::OnCosmeticChange.Connect(this, [this](ItemInfo&) { SetAllCosmeticStates(); });
    SetAllCosmeticStates();
}

void CosmeticEarth::SetAllCosmeticStates() {
    // The old skin goes first, so a change never leaves two on the planet.
    if (skin) skin->Destroy();
    skin = nullptr;
    if (std::string_view model = WornModelOf("earth"); !model.empty()) {
        skin = AddFigure(object(), model);
        Figure& figure = *skin->Get<Figure>();
        figure.FitInto(EarthController::RADIUS * 2);
        // Needs the scale that FitInto has just set, to bring the figure's centre onto the
        // planet's.
        skin->SetPosition(-figure.Bounds().Center() * skin->Scale());
    } else if (Artifacts::IsWorn(*"store_cos_earth_wireframe"_item)) {
        skin = AddWireframeBall(object());
    }
    MeshRenderer& ball = *Get<MeshRenderer>();
    ball.SetEnabled(!skin);
    // The planet must have a child of this name, as the result is used unchecked.
    object().FindChild("halo")->SetActive(!skin);
    if (Artifacts::IsWorn(*"store_cos_earth_pangea"_item)) ball.overrides.Set("_Ancient", 1.f);
    else ball.overrides.Remove("_Ancient");
}

}   // namespace game
