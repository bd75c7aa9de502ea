/*
 * Carries what side nodes share: building their parts, following the state of their item, and
 * passing taps on. Init() builds everything once and ends in Refresh(), which reads the state,
 * shows or hides the body and calls the subclass's Show(). OnFixedStep() repeats Refresh() on a
 * countdown, and a changed state also updates the connections and tells listeners. Taps and
 * triggers both end in the subclass's TileClick().
 */
#include "simulations/nodes/SideNode.h"

#include "core/ConstantColors.h"
#include "economy/Calculator.h"
#include "engine/base/Random.h"
#include "engine/physics/Collider.h"
#include "engine/pictures/Sprite.h"
#include "items/ItemInfo.h"
#include "items/NanobotMarks.h"
#include "simulations/nodes/NodeButtons.h"
#include "tree/nodes/NodeZoomButton.h"
#include "ui/hud/HudShade.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

constexpr float REFRESH_EVERY = 0.1f;   // in seconds

// The order matters: Build() adds to `body`, and Refresh() calls Show(), which may use anything
// made before it. The hitbox reaches a tenth beyond the node, so a radius of 0.85 gives 0.935.
void SideNode::Init(ItemInfo& item) {
    NodeBase::Init(item);
    hitbox = &object().Add<CircleCollider>([this](CircleCollider& area) { area.radius = radius * 1.1f; });
    btnTile = &object().Add<BtnTile>();
    btnTile->Init();

    body = &object().AddChild("face");
    labels = &NodeLabels::AddTo(*body);
    labels->TakeTaps();
    nanobotBuyProgress = &NodeRing::AddTo(*body);
    AddButtons();
    Build();
    Refresh();
    // Nodes made together would otherwise all refresh in the same step. This has to follow
    // Refresh(), which sets the countdown back to the full interval.
    untilRefresh = float(engine::random().Range(0.0, REFRESH_EVERY));
}

void SideNode::AddButtons() {
    constexpr int ORDER = 5;
    constexpr float SIZE = 0.7f;
    SceneObject& buy = body->AddChild("more " + itemInfo->type);
    buy.SetPosition({radius + 0.55f, -0.1f, -0.05f});
    buy.Add<CircleCollider>([](CircleCollider& area) { area.radius = SIZE / 2; });
    auto addSign = [&](const char* picture, float size, int order) -> SpriteRenderer& {
        return buy.AddChild("sign").Add<SpriteRenderer>([&](SpriteRenderer& sign) {
            sign.order = order;
            sign.SetSprite(FindSprite(picture));
            sign.SetSize(Vector2(size));
        });
    };
    buyBtn = &buy.Add<BuyBtnView>([&](BuyBtnView& button) {
        button.bg = addSign("ui/icons/disc", SIZE * 1.1f, ORDER);
        button.icon = addSign("ui/icons/more", SIZE * 0.55f, ORDER + 1);
        button.upgradeIcon = addSign("ui/icons/raise", SIZE * 0.6f, ORDER + 1);
    });
    buyBtn->HideUpgradeIcon();

    SceneObject& zoom = body->AddChild("details " + itemInfo->type);
    // The height follows the radius up to a limit: 0.85 gives 0.68, while 1.35 would give 1.08 and
    // is held at 0.78.
    zoom.SetPosition({radius + 0.42f, std::min(0.78f, radius * 0.8f), -0.05f});   // clear of the name
    viewCardButton = &zoom.Add<NodeZoomButton>();
    viewCardButton->Refresh(*itemInfo, nullptr);
    ShowButtons(false, false, false);
}

// -- The look of the node

// Items of a later rank stay hidden until that rank.
TileState SideNode::StateOfItem() const {
    const ItemInfo& item = *itemInfo;
    // The checks go from locked to owned to affordable, so the price counts only for an unlocked
    // item of which the player has none.
    if (item.locked()) return item.AnyReqUnlocked() && item.HasRequiredRank() ? TileState::ToCome : TileState::Hidden;
    if (item.OwnsAnyAmountOf()) return CanHaveMore(item) ? TileState::Owned : TileState::Complete;
    return Calculator::CanPlayerAffordItem(item) ? TileState::CanBeBought : TileState::NotYet;
}

NodeBase::Way SideNode::WayHere() const {
    if (IsOpen(state)) return IsOwned(state) ? Way::Alive : Way::Open;
    return state == TileState::ToCome ? Way::ToCome : Way::Hidden;
}

void SideNode::OnFixedStep() {
    // Refresh() restarts the countdown, so a refresh from elsewhere also puts off the next regular
    // one.
    untilRefresh -= float(Clocks::FIXED_STEP);
    if (untilRefresh <= 0) Refresh();
}

// A selected node rests, since its buttons must not move away from the mouse.
void SideNode::OnFrame() {
    if (!body || state == TileState::Hidden) return;
    Drift(*body, Vector3(0), IsAdrift() && !IsCurrentInfo());
    ShowNanobotFill();
}

void SideNode::Refresh() {
    // OnEnable() calls this too, possibly before Init() has set the item and made the body.
    if (!itemInfo || !body) return;
    untilRefresh = REFRESH_EVERY;
    // The new state is stored first, because TakesTaps() and Show() work from `state`.
    TileState before = std::exchange(state, StateOfItem());
    body->SetActive(state != TileState::Hidden);
    hitbox->SetEnabled(TakesTaps());
    if (state != TileState::Hidden) Show();
    if (state == before) return;

    // In another rank the node may grow out of another item.
    if (before == TileState::Hidden) FindConnections();
    UpdateConnections();
    OnStateChanged.Raise(*itemInfo);
    // Only a node that comes out of hiding grows in. Since `state` starts as Hidden, that includes
    // a node whose item is already visible at Init(), if it is active in the scene.
    if (before != TileState::Hidden || !object().IsActiveInScene()) return;
    // Set to 0 at once, or the node would stand there at full size during the delay of 0.2
    // seconds.
    body->SetScale(0);
    growing = ScaleTo(*body, 1, 0.6_s).Ease(OutBack).Delay(0.2_s);
}

void SideNode::ShowNanobotFill() {
    // Without a nanobot mark the fill falls back to 0, and the ring stays empty.
    nanobotBuyProgress->SetLook({.radius = radius + 0.16f,
                                 .width = 0.1f,
                                 .fill = NanobotMarks::FillOf(*itemInfo).value_or(0),
                                 .color = AutomationTickVisualSettings::WorldFillColor.WithAlpha(1)});
}

void SideNode::ShowButtons(bool canBuy, bool canAfford, bool hasDetails) {
    bool isSelected = HasWords() && IsCurrentInfo();
    // Being unable to pay doesn't hide the button; the flag only tells its view.
    buyBtn->canAfford = canAfford;
    buyBtn->object().SetActive(isSelected && canBuy);
    isSelected&& hasDetails ? viewCardButton->Show() : viewCardButton->Hide();
}

void SideNode::SetDetail(TileDetail seen, const Landmark&) {
    // Refreshes at once instead of waiting for the countdown, but only if the detail has really
    // changed.
    if (std::exchange(detail, seen) != seen) Refresh();
}

void SideNode::TriggerSonarParticleEffect() { BurstAt(object(), Look::HIGHLIGHT, 24, radius); }

// -- Taps

bool SideNode::IsMeant(const PointerEvent& event) {
    return event.IsPrimary() && !blockInput && !HudShade::Covers(event.position);
}

void SideNode::OnPointerDown(PointerEvent& event) {
    // A press only makes the node yield; the action waits for the click.
    if (IsMeant(event) && Yields()) btnTile->ButtonDown();
}

void SideNode::OnPointerClick(PointerEvent& event) {
    if (!IsMeant(event)) return;
    if (Yields()) btnTile->ButtonClicked();
    TileClick();
}

// A trigger has no position on the screen, so unlike a pointer it isn't checked against the HUD.
// True means that the trigger was taken, not that something was bought.
bool SideNode::TryTriggerItem(int verb, bool byGamepad) {
    if (!Accepts(verb) || blockInput) return false;
    if (Yields()) btnTile->ButtonClicked();
    TileClick(byGamepad);
    return true;
}

}   // namespace game
