/*
 * Builds a glowing sun on the tree and answers taps on it. OnCreate reads the type and the
 * neighbour, so both must be set before it runs; it then finds a place, picks the item that stands
 * for the sun and adds a TapEmptySpace of the same type. A controller reaches that component
 * through TryTriggerItem. Taps set the flash, which OnFrame lets fade while it redraws the light.
 * As long as a sun of ideas comes too early, taps lead to the reboot instead.
 */
#include "tree/nodes/SunTile.h"

#include "core/GameController.h"
#include "economy/Calculator.h"
#include "engine/base/Clocks.h"
#include "engine/base/Random.h"
#include "engine/physics/Collider.h"
#include "engine/pictures/Sprite.h"
#include "engine/render/Particles.h"
#include "engine/render/Renderer.h"
#include "engine/text/Font.h"
#include "engine/text/TextRenderer.h"
#include "items/ItemDefs.h"
#include "items/ItemLiterals.h"
#include "items/ItemSprites.h"
#include "missions/kit/MissionRouting.h"
#include "presentation/audio/AudioController.h"
#include "presentation/effects/FrameTime.h"
#include "prestige/reboot/PrestigeManager.h"
#include "text/Localization.h"
#include "tree/camera/CameraHandler.h"
#include "tree/nodes/ItemTree.h"
#include "tree/photo/PhotoManager.h"
#include "tree/views/GameView.h"
#include "tree/views/TapEmptySpace.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

// The name is a key for the localization, and the sign is the index of an inline sprite.
struct SunTile::Face {
    const char* name;
    int sign;
    Color signColor, top, bottom, border, light;
};

const SunTile::Face& SunTile::GetFace() const {
    static constexpr Face OF_ENTROPY{.name = "sun_tile",
                                     .sign = 0,
                                     .signColor = Color::Hex(0xa0480c, 0.55f),
                                     .top = Color::Hex(0xffd75e),
                                     .bottom = Color::Hex(0xf08a24),
                                     .border = Color::Hex(0xfff4c8, 0.9f),
                                     .light = Look::HIGHLIGHT};
    static constexpr Face OF_IDEAS{.name = "sun_tile_ideas",
                                   .sign = 1,
                                   .signColor = Color::Hex(0x0b4a78, 0.6f),
                                   .top = Color::Hex(0xa5efff),
                                   .bottom = Color::Hex(0x2b8fd6),
                                   .border = Color::Hex(0xe4fbff, 0.9f),
                                   .light = Look::IDEAS};
    // Any type other than Idea gets the face of entropy.
    return type == TapEmptySpace::ClickerType::Idea ? OF_IDEAS : OF_ENTROPY;
}

namespace {

float DistanceToLine(Vector2 point, Vector2 from, Vector2 to) {
    Vector2 way = to - from;
    // The part is where the nearest point lies between both ends, from 0 to 1. For a line from (0,
    // 0) to (4, 0) and the point (6, 0) it is 24 / 16 = 1.5, cut to 1, which gives a distance of
    // 2. The small minimum avoids a division by zero if both ends are the same.
    float part = glm::dot(point - from, way) / std::max(glm::dot(way, way), 1e-6f);
    return glm::distance(point, from + way * std::clamp(part, 0.f, 1.f));
}

Vector3 FindPlace(std::string_view id) { return ItemInfo::FindItem(id).position; }

// The room around a place, up to the nearest tile of the tree or line.
float RoomAt(Vector2 place) {
    // A line counts as this much further away than it is, so a sun that needs 3.2 may stand 1.7
    // from a line but not from a tile.
    constexpr float LINES_NEED_LESS = 1.5f;
    float room = std::numeric_limits<float>::max();
    for (auto& [id, item] : ItemInfo::items()) {
        // A position of exactly zero counts as having no place on the tree, here and for the start
        // of a line.
        if (item->category == CategoryType::ASCENSION || item->position == Vector3(0)) continue;
        room = std::min(room, glm::distance(place, Vector2(item->position)));
        for (const Req& need : item->required) {
            const ItemInfo* from = need.type == ConnectionType::NONE ? nullptr : ItemInfo::FindItemOrNull(need.id);
            if (!from || from->position == Vector3(0)) continue;
            room = std::min(room, LINES_NEED_LESS + DistanceToLine(place, from->position, item->position));
        }
    }
    return room;
}

// The nearest place that has room for a sun and its name, rather towards where the item grows from, since the player
// looks there.
Vector2 FreePlaceBeside(const ItemInfo& item) {
    // The search goes outwards in rings 0.4 apart, with a place every 15 degrees. The item itself
    // counts as a tile, too: straight above it at 3.2, the name's point is only 2.7 away, which is
    // too near.
    constexpr float NEEDED = 3.2f, FURTHEST = 9, STEP = 0.4f;
    constexpr int DIRECTIONS = 24;
    const Vector2 toName(0, -0.5f);   // the name below the sun needs room, too
    // An item without requirements is its own root. The way is then twice the distance to the
    // item, and the nearest free place wins.
    Vector2 middle(item.position), root(item.required.empty() ? item.position : FindPlace(item.required[0].id));
    // This place above the item is the answer if nothing better is free. It isn't tested for room,
    // and it also sets the longest way that the search accepts.
    Vector2 best = middle + Vector2(0, FURTHEST);
    auto way = [&](Vector2 place) { return glm::distance(place, middle) + glm::distance(place, root); };
    for (float distance = NEEDED; distance < FURTHEST; distance += STEP) {
        for (int i = 0; i < DIRECTIONS; ++i) {
            float angle = glm::radians(360.f * float(i) / DIRECTIONS);
            Vector2 place = middle + distance * Vector2(std::cos(angle), std::sin(angle));
            // The short test comes first, because RoomAt goes through all items and their lines.
            if (way(place) < way(best) && RoomAt(place + toName) >= NEEDED) best = place;
        }
    }
    return best;
}

}   // namespace

void SunTile::OnCreate() {
    // The position must be set here, since FindSunOfIdeas reads it right after it has activated
    // the sun.
    if (!beside.empty()) object().SetPosition({FreePlaceBeside(ItemInfo::FindItem(beside)), 0});
    // The sun of ideas uses an item that exists in the game. The other sun makes one of its own,
    // whose id must be unique so that several suns don't collide.
    if (type == TapEmptySpace::ClickerType::Idea) {
        myItemInfo = *"item_click_ideas"_item;
    } else {
        myItemInfo = ItemInfo::MakeSynthetic(ItemDefs::CreateUniqueifiedId("SunTile"));
        myItemInfo->category = CategoryType::RESEARCH;
        myItemInfo->spriteReference = DefaultSprite(*"item_sun"_item);
    }
    myItemInfo->triggerable_tree = this;
    object().Add<TapEmptySpace>([this](TapEmptySpace& space) {
        space.type = type;
        // While this is false, OnPointerClick and TryTriggerItem lead to the reboot instead.
        space.allowTap = !IsTooEarly();
    });
    // The area for taps reaches a quarter beyond the visible disc, to about 1.44.
    object().Add<CircleCollider>([](CircleCollider& collider) { collider.radius = RADIUS * 1.25f; });
    // The light lies over the sparks (1) and under the sign and the name (3).
    light = &object().Add<ShapeRenderer>([](ShapeRenderer& renderer) { renderer.order = 2; });
    SceneObject& sign = object().AddChild("sign");
    sign.Add<SpriteRenderer>([this](SpriteRenderer& sprite) {
        sprite.order = 3;
        sprite.SetSprite(FindInlineSprite(GetFace().sign));
        sprite.SetSize(Vector2(RADIUS * 1.15f));
        sprite.SetColor(GetFace().signColor);
    });
    object().Add<ParticleSystem>([this](ParticleSystem& sparks) {
        sparks.order = 1;
        sparks.source = ParticleSystem::Source::Circle;
        sparks.extent.x = RADIUS * 0.9f;
        sparks.rate = 9;
        sparks.lifetime = {1.5f, 3};
        sparks.speed = {0.15f, 0.5f};
        sparks.around = 30;
        sparks.size = {0.06f, 0.2f};
        sparks.startColor = {{0, GetFace().top}, {1, GetFace().light}};
        sparks.color = {{0, WHITE.WithAlpha(0)}, {0.2f, WHITE}, {1, WHITE.WithAlpha(0)}};
    });
    SceneObject& below = object().AddChild("name");
    below.SetPosition({0, -RADIUS - 0.35f, 0});
    name = &below.Add<TextRenderer>([this](TextRenderer& text) {
        text.order = 3;
        text.SetStyle({.font = Font::Find("Quicksand"),
                       .size = 0.36f,
                       .color = GetFace().light,
                       .bold = true,
                       .align = TextAlign::Center,
                       .wraps = false});
    });
    // The text must exist before this call. Later calls come with a change of language.
    ShowName();
    localization().OnLanguageChanged.Connect(this, [this] { ShowName(); });
}

// Finds the sun by the name of its object, which must stay the same as where the tree is set up.
// The sun stays active afterwards. The result is empty if there is no tree view or no such sun.
static std::optional<Vector2> FindSunOfIdeas() {
    GameView* tree = GameController::GetView(GameViewID::TREE);
    SceneObject* sun = tree ? tree->object().FindChild("Idea sun") : nullptr;
    if (!sun) return {};
    sun->SetActive(true);   // the sun finds its place as it appears
    return Vector2(sun->WorldPosition());
}

std::optional<Vector2> SunTile::NeededAfter(const ItemInfo& bought) {
    // For this one purchase the call also makes the sun appear, as FindSunOfIdeas activates it.
    return bought.type == "item_brain_50"_id ? FindSunOfIdeas() : std::nullopt;
}

void SunTile::LeadToIdeas() {
    // Until ideas are unlocked in this run, the way leads to a tile, and the sun isn't touched.
    if (!Calculator::HasUnlockedIdeasThisPrestige()) return MissionRouting::LeadTo(*"item_monkey"_item);
    std::optional<Vector2> sun = FindSunOfIdeas();
    if (!sun) return;
    GameController::LoadView(GameViewID::TREE);
    GameController::GetView(GameViewID::TREE)->PanTo(*sun, 0.5f);
}

void SunTile::ShowName() {
    name->SetText(localization().Get(GetFace().name));
    // Only an item made for this sun takes its name. The item of ideas is shared with the rest of
    // the game and keeps its own title.
    if (myItemInfo->IsSyntheticItem()) myItemInfo->title = localization().Get(GetFace().name);
}

void SunTile::OnFrame() {
    name->object().SetActive(ItemTree::SeenDetail() == TileDetail::Words);
    // A flash of 1 fades in a quarter of a second. It runs on real time, so the speed of the game
    // doesn't change it.
    flash = std::max(0.f, flash - float(clocks().RealDeltaTime()) * 4);
    float breath = 0.5f + 0.5f * FrameTime::Wave(1.6f);
    // With the breath between 0 and 1, the glow's strength moves from 0.4 to 0.55 at rest and
    // reaches 0.9 at the height of a tap. Its width goes from 1.1 to at most 1.95.
    light->SetShapes({{.rect = Rect::Around({0, 0}, Vector2(RADIUS * 2)),
                       .color = Mix(GetFace().top, WHITE, flash * 0.35f),
                       .bottom = GetFace().bottom,
                       .border = GetFace().border,
                       .glow = GetFace().light.WithAlpha(0.4f + 0.15f * breath + 0.35f * flash),
                       .radius = 99,
                       .borderWidth = 0.05f,
                       .glowWidth = 1.1f + 0.25f * breath + 0.6f * flash,
                       .sheen = 0.5f,
                       .light = 1 + 0.1f * flash}});
}

// Whether the sun can't pay ideas yet. The first world has no ideas: a player who taps for them is led to the reboot.
bool SunTile::IsTooEarly() const {
    // The sun of entropy is never too early.
    return type == TapEmptySpace::ClickerType::Idea && !Calculator::HasPrestigedMainSim();
}

static void LeadToReboot() {
    AudioController::getSingleton().PlaySfx("tap"_sound);
    PrestigeManager::TriggerFirstPrestige();
}

void SunTile::OnPointerClick(PointerEvent& event) {
    // Once the sun can pay, nothing happens here, and paying is left to the TapEmptySpace.
    if (event.IsPrimary() && IsTooEarly() && !PhotoManager::IsLoaded()) LeadToReboot();
}

bool SunTile::TryTriggerItem(int verb, bool) {
    // A verb outside the trigger mask is turned down before anything changes.
    if (!Accepts(verb)) return false;
    // No pointer goes down on this path, so the flash is set here as well as in OnPointerDown.
    flash = 1;
    if (IsTooEarly()) {
        LeadToReboot();
        return true;
    }
    // The amounts of several taps must not lie upon each other.
    Vector2 aside(engine::random().Range(-5.0, 5.0), engine::random().Range(-5.0, 5.0));
    const Camera& eye = GameController::camHandler->cam();
    // The tap is given in screen coordinates, up to 5 away from the sun's middle in each
    // direction. It needs the component that OnCreate has added.
    Get<TapEmptySpace>()->TriggerBackgroundTap(Vector2(eye.WorldToScreen(object().WorldPosition())) + aside);
    return true;
}

void SunTile::OnPointerDown(PointerEvent& event) {
    if (!event.IsTap()) return;
    flash = 1;
    // The sun shrinks quickly under the finger, and OnPointerUp lets it spring back more slowly
    // and a little past its full size.
    pressing = ScaleTo(object(), 0.9f, 0.05_s).Ease(OutQuad).InRealTime();
}

void SunTile::OnPointerUp(PointerEvent&) { pressing = ScaleTo(object(), 1, 0.35_s).Ease(OutBack).InRealTime(); }

}   // namespace game
