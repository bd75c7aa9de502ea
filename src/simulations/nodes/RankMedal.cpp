/*
 * Draws the medals that show a rank in a tree, and the panels that tell more about it. At each
 * fixed step the base class asks its subclass for a fresh Face through Read() and redraws ring,
 * labels and glitter only when that differs from the Face last shown. A tap, or a trigger from a
 * tool or controller, ends in the subclass's TileClick(), which opens the panel. OnCreate() has to
 * run first, since the step writes to the parts it makes.
 */
#include "simulations/nodes/RankMedal.h"

#include "engine/physics/Collider.h"
#include "engine/render/Particles.h"
#include "items/ItemDefs.h"
#include "items/ItemLiterals.h"
#include "simulations/rules/Worlds.h"
#include "text/LocalizedUiText.h"
#include "text/NumberFormat.h"
#include "text/TextEdits.h"
#include "tree/nodes/NodeLabels.h"
#include "tree/photo/PhotoManager.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"
#include "ui/panels/UIDecisionPanelParams.h"

using namespace engine;

namespace game {

constexpr float MEDAL_RADIUS = 1.3f;

// Makes only the bare object; the caller adds the medal component to it.
SceneObject& RankMedal::PlaceIn(SceneObject& tree, Vector2 place) {
    SceneObject& medal = tree.AddChild("rank display");
    medal.SetPosition({place, 0});
    return medal;
}

void RankMedal::OnCreate() {
    // A controller steps from item to item, so the medal gets one that stands for it.
    ItemInfo::MakeSynthetic(ItemDefs::CreateUniqueifiedId("RankDisplay")).triggerable_tree = this;
    // Collider, ring, labels and glitter hang on this child and not on the medal's own object.
    // Hiding the child at rank 0 thus leaves the component running, so that it can notice the
    // first rank.
    face = &object().AddChild("medal");
    face->Add<SphereCollider>([](SphereCollider& area) { area.radius = MEDAL_RADIUS; });
    ring = &NodeRing::AddTo(*face);
    labels = &NodeLabels::AddTo(*face);
    labels->TakeTaps();
    glitter = &face->AddChild("glitter");
    glitter->Add<ParticleSystem>([](ParticleSystem& sparks) {
        sparks.rate = 30;
        sparks.source = ParticleStyle::Source::Circle;
        sparks.extent = Vector3(MEDAL_RADIUS);
        sparks.speed = {0.3f, 1};
        sparks.lifetime = {0.6f, 1.3f};
        sparks.size = {0.15f, 0.35f};
        sparks.color = {{0, Look::HIGHLIGHT}, {1, Look::HIGHLIGHT.WithAlpha(0)}};
    });
    // Hidden until the first fixed step has read the rank.
    face->SetActive(false);
}

void RankMedal::OnFixedStep() {
    Face now = Read();
    // An empty `shown` is unequal to any Face, so the first step draws in any case. After that a
    // change in any field, even just the title, redraws the whole medal.
    if (shown == now) return;
    face->SetActive(now.rank >= 1);
    glitter->SetActive(now.glitters);
    ring->SetLook({.radius = MEDAL_RADIUS, .width = 0.2f, .fill = 1, .color = now.color});

    Color night = Look::NIGHT.WithAlpha(0.9f);
    // The rank stands in the middle and the title above the ring, at 1.3 + 0.55 = 1.85 from the
    // center.
    std::vector<NodeLabels::Pill> pills = {{{0, 0}, FormatNumber(now.rank, "N0"), Look::TEXT, CLEAR, CLEAR, 1.1f},
                                           {{0, MEDAL_RADIUS + 0.55f}, now.title, Look::TEXT, night, CLEAR, 0.36f}};
    // The badge sits on the lower edge of the ring. The Beyond and the explorations leave prestige
    // at 0, so their medals go without it.
    if (now.prestige > 0) {
        std::string badge = LocalizedUiText::Format("rank_prestige_count", now.prestige);
        pills.push_back({{0, -MEDAL_RADIUS}, badge, Look::HIGHLIGHT, night, now.color});
    }
    labels->SetPills(std::move(pills));
    // The move comes last, because the lines above still read from `now`.
    shown = std::move(now);
}

// Returns false for a verb that the medal doesn't accept, and otherwise acts as a tap, without the
// pointer checks of OnPointerClick().
bool RankMedal::TryTriggerItem(int verb, bool) {
    if (!Accepts(verb)) return false;
    TileClick();
    return true;
}

void RankMedal::OnPointerClick(PointerEvent& event) {
    // A drag that begins on the medal must not open the panel, nor may a tap while the
    // PhotoManager is loaded.
    if (event.IsPrimary() && !event.isDragging && !PhotoManager::IsLoaded()) TileClick();
}

// -- The medals of the Beyond and the explorations

namespace {

constexpr Color OF_BEYOND = Color::Hex(0xe5c7fd), OF_BADGES = Color::Hex(0xfcf387);

// `world` and `counted` are terms to look up, not finished texts. `ink` colors the texts and the
// picture alike. With rank 3 the body is the counted word at size 20 and below it a 3 at size 72.
// The game isn't paused meanwhile.
void ShowRank(const char* world, const char* counted, int rank, const char* picture, const Color& ink,
              const Color& panel, const Color& paper) {
    auto heading = [&](int size, const std::string& text) {
        return fmt::format("<b><size={}><color={}>{}</color></size></b>", size, ink.Name(), text);
    };
    std::string body =
        fmt::format("<align=center><b><color={}><size=20>{}</size><br><size=72>{}</size></color></b></align>",
                    ink.Name(), LocalizedUiText::Get(counted), rank);
    ui().ShowDecisionPanel({.headerText = heading(36, Utility::CapitalizeAllLetter(LocalizedUiText::Get(world))),
                            .subheaderText = heading(20, LocalizedUiText::Get("w_rank_of_simulation")),
                            .bodyText = body,
                            .spriteURL = picture,
                            .spriteColor = ink,
                            .spriteHeight = 80,
                            .pause = false,
                            .dismissOnBackgroundTouch = true,
                            .bodyTextPreferredHeight = 107.69f,
                            .colorPanelBackground = panel,
                            .colorBodyBackground = paper});
}

}   // namespace

void ShowBeyondRank() {
    ShowRank("w_beyond", "w_episode", "stat_beyond_rank"_item->OwnedInt(),
             "sprites/uiNoBake/icon_celestial_bodies_resoruce", OF_BEYOND, Color::Hex(0x4f3a5f), Color::Hex(0x2f2339));
}

void ShowExploreRank() {
    ShowRank("w_explore", "w_explore_badges", UniqueBadgeCount(), "sprites/ui/badges", OF_BADGES, Color::Hex(0x4a3c0c),
             Color::Hex(0x2b2307));
}

RankDisplayBeyond& RankDisplayBeyond::AddTo(SceneObject& tree, Vector2 place) {
    return PlaceIn(tree, place).Add<RankDisplayBeyond>();
}

// Reads the same count as ShowBeyondRank(), so that medal and panel agree; a change to one belongs
// in the other too.
RankMedal::Face RankDisplayBeyond::Read() const {
    return {LocalizedUiText::Get("w_episode"), "stat_beyond_rank"_item->OwnedInt(), OF_BEYOND};
}

void RankDisplayBeyond::TileClick() { ShowBeyondRank(); }

RankDisplayExplore& RankDisplayExplore::AddTo(SceneObject& tree, Vector2 place) {
    return PlaceIn(tree, place).Add<RankDisplayExplore>();
}

RankMedal::Face RankDisplayExplore::Read() const {
    return {LocalizedUiText::Get("w_explore_badges"), UniqueBadgeCount(), OF_BADGES};
}

void RankDisplayExplore::TileClick() { ShowExploreRank(); }

}   // namespace game
