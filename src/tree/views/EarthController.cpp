#include "tree/views/EarthController.h"

#include "core/GameController.h"
#include "core/PlayerPrefsUtil.h"
#include "engine/base/Clocks.h"
#include "engine/motion/Curve.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/render/Renderer.h"
#include "items/ItemLiterals.h"
#include "presentation/PlanetMap.h"
#include "save/SaveRestore.h"

using namespace engine;

namespace game {

namespace {

// An age of the earth, with the item that brings the age.
struct Age {
    const char *material, *night;   // the looks of the earth, and of the sky behind it
    Color halo;
    bool (*hasCome)();
    float lamps = 0;   // how many lights of cities shine at night
};

constexpr Color CLEAR_AIR = Color::Hex(0x6fb4ff);
constexpr Age AGES[] = {
    {"earth of fire", "night of fire", Color::Hex(0xff8a4a), [] { return true; }},
    {"earth of rain", "night of fire", Color::Hex(0xe8a070), [] { return "item_oceans"_item->OwnsAnyAmountOf(); }},
    {"earth of seas", "night", Color::Hex(0x6fd0c8),
     [] {
         return "item_prokaryotic_cell"_item->OwnsAnyAmountOf() ||
                "achievement_building_blocks_of_life"_item->OwnsAnyAmountOf();
     }},
    {"earth of rust", "night", Color::Hex(0x78bce8), [] { return "item_photosynthesis"_item->OwnsAnyAmountOf(); }},
    {"earth of algae", "night", CLEAR_AIR, [] { return "item_algae"_item->OwnsAnyAmountOf(); }},
    {"earth of forests", "night of forests", CLEAR_AIR,
     [] { return "item_moss"_item->OwnsAnyAmountOf() || "gs_dry_land_bg"_item->OwnsAnyAmountOf(); }},
    {"earth of today", "night of forests", CLEAR_AIR,
     [] { return "item_humen"_item->OwnsAnyAmountOf() || "gs_first_human"_item->OwnsAnyAmountOf(); }},
    {"earth of today", "night of fire", CLEAR_AIR, [] { return "tech_village"_item->OwnsAnyAmountOf(); }, 0.3f},
    {"earth of today", "night of lamps", CLEAR_AIR, [] { return "tech_electricity"_item->OwnsAnyAmountOf(); }, 0.7f},
    {"earth of today", "night of space", CLEAR_AIR, [] { return "tech_computer"_item->OwnsAnyAmountOf(); }, 1},
};

// Sets these properties of `target` to values between those of `from` and `to`.
void Blend(Material& target, const Properties& from, const Properties& to, float part,
           std::initializer_list<const char*> properties) {
    for (const char* property : properties)
        target.properties.Set(property, glm::mix(from.Vector(property), to.Vector(property), part));
}

constexpr const char* MOST_SEEN = "EarthAge";   // a preference: the latest age that the player has ever looked at

}   // namespace

int EarthController::Latest() {
    int latest = 0;
    for (int i = 0; i < int(std::size(AGES)); ++i) {
        if (AGES[i].hasCome()) latest = i;
    }
    return latest;
}

bool EarthController::HasNewAge() { return live && Latest() > PlayerPrefsUtil::GetInt(MOST_SEEN); }

void EarthController::OnCreate() {
    live = this;
    before = now = Latest();
    // The next game has seen none of these ages.
    SaveRestore::OnOtherGame.Connect(this, [this] { SetEnabled(false); });
    ground = Material::Find(AGES[now].material)->Copy();
    ground->properties.Set("_MainTex", EarthMap());
    sky = Material::Find(AGES[now].night)->Copy();
    object().Add<MeshRenderer>([this](MeshRenderer& ball) {
        ball.mesh = MakeSphere(RADIUS, 48);   // round enough; smaller triangles would draw slowly
        ball.materials = {ground};
    });
    object().Add<SphereCollider>([](SphereCollider& body) {
        body.radius = RADIUS;
        body.isTrigger = true;
        // A tap on the earth counts for the space around it, but never for what the earth hides.
        body.takesPointer = false;
    });
    halo = &object().AddChild("halo").Add<ShapeRenderer>([](ShapeRenderer& air) {
        air.order = -1;   // the air is drawn behind the ball
        air.facesCamera = true;
    });
    Paint();
}

void EarthController::OnFrame() {
    float turn = float(std::fmod(clocks().Time() * TURNS_A_SECOND, 1)) * 6.2831853f;
    object().SetRotation(glm::angleAxis(0.2f, Vector3(0, 0, 1)) * glm::angleAxis(3.4f - turn, Vector3(0, 1, 0)));
    if (GameController::currentViewID == GameViewID::EARTH) ShowNextAge(float(clocks().RealDeltaTime()));
}

// The view has set its usual sky by now. Any other sky belongs to a sequence, and stays.
void EarthController::OnAfterFrame() {
    static const std::shared_ptr<Material> USUAL = Material::Find("night of space");
    if (GameController::currentViewID == GameViewID::EARTH && surroundings().sky == USUAL) surroundings().sky = sky;
}

void EarthController::ShowNextAge(float seconds) {
    constexpr float TIME_TO_WONDER = 2.5f;
    if (come == 1) {
        before = now;
        now = Latest();
        if (now > PlayerPrefsUtil::GetInt(MOST_SEEN)) PlayerPrefsUtil::SetInt(MOST_SEEN, now);
        if (now == before) return;
        come = 0;
    }
    come = std::min(1.f, come + seconds / TIME_TO_WONDER);
    Paint();
}

void EarthController::Paint() {
    const Age &left = AGES[before], &next = AGES[now];
    float part = InOutSine(come);
    Blend(*ground, Material::Find(left.material)->properties, Material::Find(next.material)->properties, part,
          {"_Deep", "_Shallow", "_Coast", "_Wild", "_High", "_Ice", "_Air", "_Lava", "_Ancient", "_Clouds"});
    Blend(*sky, Material::Find(left.night)->properties, Material::Find(next.night)->properties, part,
          {"_Deep", "_Low", "_High", "_Warm", "_Stars"});
    ground->properties.Set("_Lamps", glm::mix(left.lamps, next.lamps, part));
    // Draws air all around the earth, through which the sun shines.
    halo->SetShapes({{.rect = Rect::Around({0, 0}, Vector2(RADIUS * 1.98f)),
                      .color = CLEAR,
                      .glow = Mix(left.halo, next.halo, part).WithAlpha(0.5f),
                      .radius = 99,
                      .glowWidth = RADIUS * 0.28f}});
}

}   // namespace game
