/*
 * Shows a turning globe with a glowing halo whose look follows what the player owns. OnCreate
 * builds the ball and the halo before the first SetMap, which needs both. After that, first
 * purchases call SetMap again, while OnFrame only turns the ball.
 */
#include "tree/EarthController.h"

#include "economy/Calculator.h"
#include "engine/base/Clocks.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/render/Renderer.h"
#include "items/ItemLiterals.h"
#include "presentation/PlanetMap.h"

using namespace engine;

namespace game {

namespace {

struct Age {
    const char* material;
    Color halo;
    bool (*hasCome)();
};

// The latest that has come counts.
const Age AGES[] = {
    {"earth of fire", Color::Hex(0xff8a4a), [] { return true; }},
    {"earth of seas", Color::Hex(0x6fd0c8),
     [] {
         return "item_prokaryotic_cell"_item->OwnsAnyAmountOf() ||
                "achievement_building_blocks_of_life"_item->OwnsAnyAmountOf();
     }},
    {"earth of forests", Color::Hex(0x6fb4ff),
     [] { return "item_moss"_item->OwnsAnyAmountOf() || "gs_dry_land_bg"_item->OwnsAnyAmountOf(); }},
    {"earth of today", Color::Hex(0x6fb4ff),
     [] { return "item_humen"_item->OwnsAnyAmountOf() || "gs_first_human"_item->OwnsAnyAmountOf(); }},
};

}   // namespace

void EarthController::OnCreate() {
    object().Add<MeshRenderer>([](MeshRenderer& ball) { ball.mesh = MakeSphere(RADIUS, 96); });
    object().AddChild("halo").Add<ShapeRenderer>([](ShapeRenderer& halo) {
        halo.order = -1;   // behind the ball
        halo.facesCamera = true;
    });
    Calculator::OnPurchase.Connect(this, [this](const Purchase& purchase) {
        // Further copies of an owned item can't bring a new age, so they are ignored.
        if (purchase.isFirstEver || purchase.ownedBefore == 0) SetMap();
    });
    SetMap();
}

void EarthController::SetMap() {
    const Age* now = AGES;
    // No break: a later age overrides an earlier one, even if ages between them were skipped. The
    // first has always come.
    for (const Age& age : AGES) {
        if (age.hasCome()) now = &age;
    }
    // A copy, so that setting the map leaves the material that Find returns unchanged.
    auto material = Material::Find(now->material)->Copy();
    material->properties.Set("_MainTex", EarthMap());
    Get<MeshRenderer>()->materials = {material};
    // Air that the sun shines through, around all of it.
    object()
        .GetInChildren<ShapeRenderer>(Inactive::Include)
        ->SetShapes({{.rect = Rect::Around({0, 0}, Vector2(RADIUS * 1.98f)),
                      .color = CLEAR,
                      .glow = now->halo.WithAlpha(0.5f),
                      .radius = 99,
                      .glowWidth = RADIUS * 0.28f}});
}

void EarthController::OnFrame() {
    constexpr float TURNS_A_SECOND = 1.f / 240;
    // A full turn takes 240 seconds: after 60, the angle is a quarter turn, about 1.57.
    float turn = float(clocks().Time()) * TURNS_A_SECOND * 6.2831853f;
    // The spin is applied first and the tilt of 0.2 after it, so the axis itself stays still.
    object().SetRotation(glm::angleAxis(0.2f, Vector3(0, 0, 1)) * glm::angleAxis(3.4f - turn, Vector3(0, 1, 0)));
}

}   // namespace game
