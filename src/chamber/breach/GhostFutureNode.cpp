/*
 * Stands in the tree for an item that can't be bought: the node shows the item's icon with a halo
 * and sparks, and a tap opens a tooltip. OnCreate fills `info` only once the item is found, and
 * the reveal and the tap do nothing without it. The reveal has two halves that must both be
 * called: PlayBreachReveal stops the sparks and runs the colours, CompleteBreachScaleIn starts the
 * sparks again. Future_Breach_1 fixes the item, and adds a caption and a ring that follow the
 * experiment's progress whenever an event or OnEnable asks for a redraw.
 */
#include "chamber/breach/GhostFutureNode.h"

#include "chamber/rules/ChamberGlitches.h"
#include "chamber/rules/FutureBreach.h"
#include "economy/Calculator.h"
#include "engine/base/Log.h"
#include "engine/physics/Collider.h"
#include "engine/pictures/Sprite.h"
#include "engine/render/Particles.h"
#include "engine/text/TextRenderer.h"
#include "items/ItemDefs.h"
#include "missions/rules/PrimaryMissionController.h"
#include "online/guests/TreeGuests.h"
#include "presentation/audio/AudioController.h"
#include "text/LocalizedUiText.h"
#include "tree/cards/UITooltipToggle.h"
#include "tree/cinema/CinemaController.h"
#include "tree/hud/Hud.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

namespace {

constexpr float RADIUS = 1.1f;
constexpr Color SIGN = Color::Hex(0xb9e6ff), GLOW = Color::Hex(0x7a6cff, 0.7f);

SpriteRenderer& AddPicture(SceneObject& parent, const char* name, const Sprite* sprite, float size, int order) {
    return parent.AddChild(name).Add<SpriteRenderer>([&](SpriteRenderer& picture) {
        picture.SetSprite(sprite);
        picture.SetSize(Vector2(size));
        picture.order = order;
    });
}

}   // namespace

const Sprite* GhostFutureNode::ResolveShardTooltipIcon() { return FindSprite("sprites/story/future_shard_ghost"); }

bool GhostFutureNode::IsShard() const { return ItemDefs::SpecialBorderItemIDs().contains(itemID); }

void GhostFutureNode::OnCreate() {
    if (itemID.empty()) return;
    const ItemInfo* item = ItemInfo::FindItemOrNull(itemID);
    if (!item) return LogError("GhostFutureNode::Start: ItemInfo not found: '{}'", itemID);
    // The copy gets an id of its own, built from "ghost_" and itemID, so that it isn't taken for
    // the real item. `itemID` goes on naming the real one, which TileClick looks up.
    info = ItemInfo::MakeSynthetic(ItemDefs::CreateUniqueifiedId("ghost_" + itemID), item);
    info->triggerable_tree = this;

    object().Add<SphereCollider>([](SphereCollider& area) { area.radius = RADIUS; });
    predictionSprite = AddPicture(object(), "sign", item->icon(), RADIUS * 1.35f, 4);
    glow = AddPicture(object(), "glow", item->icon(), RADIUS * 5, 1);
    glow->material = Material::Find("halo");
    predictionParticles = object().AddChild("sparks").Add<ParticleSystem>([](ParticleSystem& sparks) {
        sparks.rate = 5;
        sparks.source = ParticleStyle::Source::Circle;
        sparks.extent.x = RADIUS;
        sparks.speed = {0.1f, 0.4f};
        sparks.size = {0.08f, 0.18f};
        sparks.startColor = SIGN;
        sparks.color = {{0, WHITE.WithAlpha(0)}, {0.3f, WHITE}, {1, WHITE.WithAlpha(0)}};
    });
    ApplyRevealColor(1, true);
}

void GhostFutureNode::OnDisable() {
    // A reveal may be cut short here. Clearing the flag keeps a late CompleteBreachScaleIn from
    // starting the sparks, and the final colours are set by hand because the stopped animation
    // won't reach them.
    waitingForBreachScale = false;
    animations.Stop();
    ApplyRevealColor(1, true);
}

void GhostFutureNode::PlayBreachReveal() {
    if (!IsActive() || !info) return;
    waitingForBreachScale = true;
    predictionParticles->Stop(true);
    ApplyRevealColor(0, false);
    // The second animation starts when the first has ended: 0.6 s from black to white, then 2.3 s
    // from white to the own colours, 2.9 s in all. Both meet at pure white, so there is no jump.
    animations.Play(
        *this, 0, 0.6_s, Linear, [this](float t) { ApplyRevealColor(t, false); }, false,
        [this] { animations.Play(*this, 0, 2.3_s, Linear, [this](float t) { ApplyRevealColor(t, true); }); });
}

void GhostFutureNode::CompleteBreachScaleIn() {
    // The flag is cleared as it is read, so a second call, or one without a reveal before it, does
    // nothing.
    if (std::exchange(waitingForBreachScale, false)) predictionParticles->Play();
}

void GhostFutureNode::ApplyRevealColor(float progress, bool fadingOut) {
    float t = std::clamp(progress, 0.f, 1.f);
    for (auto [picture, own] : {std::pair{predictionSprite.Get(), SIGN}, {glow.Get(), GLOW}})
        if (picture) picture->SetColor((fadingOut ? Mix(WHITE, own, t) : Mix(BLACK, WHITE, t)).WithAlpha(own.a));
}

void GhostFutureNode::TileClick() {
    auto* hud = dynamic_cast<Hud*>(ui().hud.Get());
    if (!info || !hud) return;
    cinema().MinorEffect3(0.3_s);
    AudioController::getSingleton().PlaySfx("locked"_sound);
    AudioController::getSingleton().PlaySfx("selectNode"_sound);
    const ItemInfo& item = ItemInfo::FindItem(itemID);
    // A shard doesn't tell which item it is: title, icon and description are the common ones, and
    // its description goes before comingSoon.
    hud->Tooltips->SetOverRideTooltip({.title = IsShard() ? LocalizedUiText::Get("w_future_shard") : item.DisplayName(),
                                       .category = LocalizedUiText::Get("w_anomaly"),
                                       .icon = IsShard() ? ResolveShardTooltipIcon() : item.icon(),
                                       .ring = Look::BEYOND,
                                       .description = IsShard()    ? LocalizedUiText::Get("w_future_shard_ghost_desc")
                                                      : comingSoon ? LocalizedUiText::Get("w_in_development")
                                                                   : item.Description()});
}

// -- The experiment

void Future_Breach_1::OnCreate() {
    // The base reads itemID in its OnCreate and gives up if it is empty, so this must come first.
    itemID = "item_the_future_anomaly";
    GhostFutureNode::OnCreate();
    ring = object().AddChild("ring").Add<ShapeRenderer>([](ShapeRenderer& shapes) { shapes.order = 3; });
    progressText = AddCaption(object(), {0, RADIUS + 0.85f}, 0.4f, Look::TEXT);
    progressText->order = 4;
    // Changes while the node is inactive are passed over; OnEnable catches up.
    auto refresh = [this] {
        if (IsActive()) UpdateView();
    };
    Calculator::OnPurchase.Connect(this, [refresh](const Purchase&) { refresh(); });
    PrimaryMissionController::OnChanged.Connect(this, refresh);
    localization().OnLanguageChanged.Connect(this, [this, refresh] {
        // The percentage doesn't change with the language, so UpdateView would skip the redraw.
        shownPercent = -1;
        refresh();
    });
}

void Future_Breach_1::UpdateView() {
    int percent = FutureBreach::GetFutureBreachProgress();
    if (std::exchange(shownPercent, percent) == percent) return;
    bool isFinished = percent > 99;
    progressText->SetText(fmt::format("{}\n<size=130%>{}",
                                      LocalizedUiText::Get(isFinished ? "k_ready_validate" : "k_experiment_progress"),
                                      InPercent(fmt::to_string(percent))));
    glow->SetEnabled(isFinished);
    predictionParticles->SetEnabled(isFinished);
    Shape lens{.rect = {Vector2(-RADIUS), Vector2(RADIUS)},
               .color = Color::Hex(0x2c2148),
               .bottom = Look::NIGHT,
               .border = Look::METABITS.WithAlpha(0.2f),
               .radius = RADIUS,
               .borderWidth = 0.12f};
    Shape filled = lens;
    filled.color = filled.bottom = CLEAR;
    filled.border = isFinished ? Look::HIGHLIGHT : Look::METABITS;
    filled.effect = ShapeEffect::Arc;
    // One percent is 3.6 degrees: 25 percent fill a quarter, 90 degrees, and 100 the whole ring.
    filled.effectValues = {0.5f, 0.5f, 0, 3.6f * float(percent)};
    ring->SetShapes({lens, filled});
}

void Future_Breach_1::TileClick() {
    if (!info) return;
    cinema().MinorEffect3(0.3_s);
    AudioController::getSingleton().PlaySfx("selectNode"_sound);
    ChamberGlitches::OnChamberWanted.Raise();
    // The chamber is asked for on each tap; the popup follows half a second later, and only once
    // the experiment is finished.
    if (FutureBreach::IsExperimentFinished()) CallLater(*this, 0.5_s, ShopPopup);
}

void Future_Breach_1::ShopPopup() {
    ui().ShowDecisionPanel({.headerText = "k_complete_experiment_1_popup",
                            .bodyText = "k_complete_experiment_1_popup_desc",
                            .buttonParams = {{.color = Look::DISMISS, .text = "w_ok"}},
                            .showCloseButton = true,
                            .showRuzizudedPopup = true});
}

}   // namespace game
