#include "chamber/singularity/SingularityNode.h"

#include "chamber/rules/Singularity.h"
#include "chamber/semblance/SemblanceHeads.h"
#include "chamber/semblance/SemblancePhaseParticles.h"
#include "chamber/singularity/SingularityLevelUpCutscene.h"
#include "chamber/view/ChamberEntry.h"
#include "core/ConstantColors.h"
#include "core/Constants.h"
#include "core/GameController.h"
#include "economy/Calculator.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/render/Particles.h"
#include "items/ItemLiterals.h"
#include "items/ItemSearches.h"
#include "level/rules/PlayerLevel.h"
#include "nanobots/rules/AutomationManager.h"
#include "presentation/audio/AudioController.h"
#include "presentation/effects/light/RimSparks.h"
#include "presentation/effects/motion/Rotators.h"
#include "prestige/engine/EngineLook.h"
#include "save/SaveSystem.h"
#include "text/CurrencyTexts.h"
#include "text/LocalizedUiText.h"
#include "tree/camera/CameraHandler.h"
#include "tree/cinema/CinemaController.h"
#include "tree/nodes/TileFace.h"
#include "tree/photo/PhotoManager.h"
#include "ui/UIManager.h"
#include "ui/hud/HudBase.h"
#include "ui/hud/HudShade.h"
#include "ui/kit/Look.h"
#include "ui/kit/Refresher.h"

using namespace engine;

namespace game {

using enum SingularityPhase;

namespace {

constexpr float RADIUS = 1.45f, BEFORE_TILE = 2 * RADIUS;
constexpr int ABOVE_TILES = 3;

const RegisterTemplate node(Singularity_Node::TEMPLATE, [](SceneObject& tree) -> SceneObject& {
    return tree.AddChild("singularity").Add<Singularity_Node>().object();
});

}   // namespace

bool Singularity_Node::StandsFor(const ItemInfo& item) {
    return item.type == "k_real_singularity"_id || item.type == "tech_singularity"_id;
}

void Singularity_Node::Init(ItemInfo& item) {
    NodeBase::Init(item);
    isFake = item.type == "tech_singularity"_id;
    if (!isFake) instance = this;
    face = TileFace::AddTo(object(), {.radius = RADIUS});
    fillBar = object().AddChild("fill").Add<ShapeRenderer>([](ShapeRenderer& ring) { ring.order = ABOVE_TILES; });
    holder = object().AddChild("holder");
    holder->SetPosition({0, 0, -BEFORE_TILE});
    holder->SetRotation(Euler({0, 180, 0}));
    holder->SetScale(0.64f * RADIUS / HEAD_RADIUS);
    holder->Add<PingPongSinRotation>([](PingPongSinRotation& glance) { glance.dist = 22, glance.speed = 0.5f; });
    lockedParticle = object().AddChild("sparks");
    lockedParticle->Add<ParticleSystem>([](ParticleSystem& sparks) {
        static_cast<ParticleStyle&>(sparks) = RimSparks(Constants::COLOR_SINGULARITY_BRIGHT, RADIUS);
        sparks.rate = 6;
    });

    currentPhase = isFake ? Initial : Singularity::Phase();
    Singularity::OnChanged.Connect(this, [this] { ShowPhase(isFake ? Initial : Singularity::Phase()); });
    RefreshEvery(object(), 0.2_s, [this] { Refresh(); });
    Refresh();
}

// -- The look of the node

NodeBase::Way Singularity_Node::FindWay() const {
    const ItemInfo& item = *itemInfo;
    if (isFake && (item.OwnsAnyAmountOf() || item.TimesBought() > 0 || item.progress > 0)) return Way::Hidden;
    if (item.locked()) return Way::Hidden;
    return item.OwnsAnyAmountOf() ? Way::Alive : Way::Open;
}

void Singularity_Node::Refresh() {
    if (!itemInfo || !face) return;
    Way before = std::exchange(way, FindWay());
    Get<Collider>()->SetEnabled(IsNodeEnabled());
    lockedParticle->SetActive(itemInfo->locked() && SearchForReqUnlockedTypeUpgrade(*itemInfo, 3) &&
                              !ItemInfo::IsFarAhead(itemInfo->GetRequiredSimScore()) &&
                              !AutomationManager::isAutomationBuyModeOn);
    if (progressTween.IsDone()) SetProgressView(Singularity::ProgressPercent());
    UpdateFace();
    if (way == before) return;
    UpdateModelView();
    UpdateConnections();
    OnStateChanged.Raise(*itemInfo);
    if (!IsNodeEnabled() || !IsActive()) return;
    object().SetScale(0);
    bouncing = ScaleTo(object(), 1, 0.67_s).Ease(OutQuad);
}

// The head floats in front of its tile. It is moved towards the camera and not straight ahead, so that the player sees
// it in the middle of the ring also at the edge of the screen.
void Singularity_Node::OnAfterFrame() {
    const Camera* camera = Camera::Main();
    if (!camera || !holder) return;
    Vector3 place = object().WorldPosition(), toCamera = camera->object().WorldPosition() - place;
    if (toCamera.z < -BEFORE_TILE) holder->SetWorldPosition(place + toCamera * (BEFORE_TILE / -toCamera.z));
}

void Singularity_Node::SetDetail(TileDetail newDetail, const Landmark&) {
    if (std::exchange(detail, newDetail) != newDetail) UpdateFace();
}

void Singularity_Node::ShowPhase(SingularityPhase phase) {
    if (std::exchange(currentPhase, phase) != phase) UpdateModelView();
    Refresh();
}

void Singularity_Node::UpdateModelView() {
    if (SceneObject* old = std::exchange(head, nullptr).Get()) old->Destroy();
    holder->SetActive(IsNodeEnabled());
    if (!IsNodeEnabled()) return;
    head = AddHead(*holder, currentPhase);
    RuzizudedPhaseParticles::FindOrCreate(*holder).Show(currentPhase, head.Get());
    for (Renderer* renderer : holder->GetAllInChildren<Renderer>(Inactive::Include)) renderer->order = ABOVE_TILES;
}

void Singularity_Node::UpdateFace() {
    bool hasBar = currentPhase != Initial && currentPhase != AfterFutureOfEarth && currentPhase != Final;
    fillBar->object().SetActive(IsNodeEnabled() && hasBar);
    if (!IsNodeEnabled()) return face->SetContent({});

    TileFace::Content content{.state = isFake ? TileState::NotYet : TileState::Owned,
                              .isSelected = IsCurrentInfo(),
                              .detail = std::max(detail, TileDetail::Picture),
                              .radius = RADIUS,
                              .nameSize = TileFace::GENERATOR_NAME_SIZE,
                              .glass = Color::Hex(0x1b1538),
                              .age = Constants::COLOR_SINGULARITY_BRIGHT,
                              .isGenerator = true,
                              .name = itemInfo->DisplayName()};
    if (isFake) {
        content.canPay = Calculator::CanPlayerAffordItem(*itemInfo);
        if (content.canPay) content.state = TileState::CanBeBought;
        content.price = MakeReadableCry(itemInfo->cost(), {.omitsZeros = true});
    } else if (currentPhase != Initial) {
        // How many chapters are over.
        content.owned = fmt::to_string(int(std::min(currentPhase, AfterFutureOfEarth)) - 1);
        content.canPay = Singularity::HasShard();
        if (content.canPay) content.price = LocalizedUiText::Format("singularity_level_up", singularityShardText);
        else if (hasBar) content.price = Singularity::PercentText(shownPercent);
    }
    face->SetContent(std::move(content));
}

void Singularity_Node::SetProgressView(float percent) {
    if (std::exchange(shownPercent, percent) == percent) return;
    Shape track{.rect = Rect::Around({0, 0}, Vector2(2 * RADIUS - 0.16f)),
                .color = CLEAR,
                .border = Constants::COLOR_SINGULARITY_DISABLED.WithAlpha(0.6f),
                .radius = 99,
                .borderWidth = 0.11f};
    Shape filled = track;
    filled.border = Constants::COLOR_FUTURE;
    filled.light = 1.3f;
    filled.effect = ShapeEffect::Arc;
    filled.effectValues = {0.5f, 0.5f, 0, 3.6f * percent};
    fillBar->SetShapes(percent > 0 ? std::vector{track, filled} : std::vector{track});
    UpdateFace();
}

void Singularity_Node::Bounce() { bouncing = EngineLook::Bump(object(), 1.12f); }

std::string Singularity_Node::GetStage() { return Singularity::PercentText(Singularity::ProgressPercent()); }

// -- Moments that the node celebrates

void Singularity_Node::CenterOnSingularityNode() { GameController::CenterMapOnItem(itemInfo.Get(), true); }

void Singularity_Node::ShowUpgrade(SingularityPhase fromPhase) {
    CenterOnSingularityNode();
    float from = Singularity::ProgressPercentAt(int(fromPhase));
    SetProgressView(from);
    progressTween =
        DriveValue(*this, from, Singularity::ProgressPercent(), 1.5_s, [this](float now) { SetProgressView(now); });
}

Routine Singularity_Node::ShowNewLifeCS() {
    InputHold input = ui().HoldInput();
    HudHold hud = ui().HideHud();
    co_await EndOfFrame();
    CenterOnSingularityNode();
    co_await 2.5_s;
    ShowPhase(Singularity::Phase());
    co_await 1_s;
    SaveSystem::QueueSaveAtEndOfFrame();
}

// -- Purchases and shards

void Singularity_Node::DoUnlockableBehavior(ItemInfo& info) {
    using enum Singularity::Purchase;
    float before = Singularity::ProgressPercent();
    Singularity::Purchase done = Singularity::DoUnlockableBehavior(info);
    if (done == Shard) SingularityLevelUpCutscene::Show(before / 100, Singularity::ProgressPercent() / 100);
    if (done == First || done == Again) AudioController::getSingleton().PlaySfx("buy"_sound);
    if (done == First && !Constants::SkipCutscenes) CinemaController::StartSingularityGlitchSequence();
}

void Singularity_Node::CenterOnFakeSingularity(const ItemInfo& info) {
    if (GameController::camHandler) GameController::camHandler->PlaceAt(info.position);
}

void Singularity_Node::PanToFake(Duration delay) {
    CallLater(*this, delay, [this] {
        const ItemInfo& fake = *"tech_singularity"_item;
        GameController::camHandler->PanTo(fake.lifeTile ? fake.position : itemInfo->position, 2);
    }).InRealTime();
}

void Singularity_Node::ShowShardPopup() {
    ui().ShowDecisionPanel(
        {.headerText = "w_first_reboot_title",
         .bodyText = "singularity_moment",
         .buttonParams = {DismissButton(), {.color = Look::MAIN, .text = "w_yes", .placeInRow = true}},
         .pause = false,
         .showRuzizudedPopup = true});
}

// -- Taps

void Singularity_Node::OnPointerDown(PointerEvent& event) {
    if (event.IsPrimary() && !HudShade::Covers(event.position))
        bouncing = ScaleTo(object(), 0.92f, 0.06_s).Ease(OutQuad).InRealTime();
}

void Singularity_Node::OnPointerUp(PointerEvent&) {
    bouncing = ScaleTo(object(), 1, 0.22_s).Ease(OutBack).InRealTime();
}

// A hidden node isn't told when the finger lets go.
void Singularity_Node::OnDisable() {
    bouncing.Cancel();
    object().SetScale(1);
}

void Singularity_Node::OnPointerClick(PointerEvent& event) {
    if (event.IsPrimary() && !HudShade::Covers(event.position)) TryTriggerItem(Trigger::PRIMARY, false);
}

bool Singularity_Node::TryTriggerItem(int verb, bool) {
    if (!Accepts(verb)) return false;
    TileClick();
    return true;
}

// The first tap selects the singularity. The second buys what there is to buy, and otherwise leads into the chamber.
void Singularity_Node::TileClick() {
    bool isSecond = IsCurrentInfo();
    if (isSecond && PhotoManager::IsLoaded()) return;
    SetAsActiveNode();
    Bounce();
    Refresh();
    if (!isSecond) {
        AudioController& audio = AudioController::getSingleton();
        if (audio.HasSfx(itemInfo->type)) audio.PlaySfx(itemInfo->type, 0.5f);
    } else if (face->GetContent().canPay) {
        DoUnlockableBehavior(*itemInfo);
    } else if (!isFake && ChamberEntry::GoToTerminusChamber()) {
        cinema().MinorEffect3(0.3_s);
    }
}

}   // namespace game
