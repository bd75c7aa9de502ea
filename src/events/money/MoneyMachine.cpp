/*
 * Runs a machine of the money room, from a tap to what its display shows. MoneyRoom stores the
 * tap, and a coin is then thrown at the tray. Two counts are kept apart: `clicks` mirrors the taps
 * that MoneyRoom stores, and `activeCount` is the number of coins handed out, which drives the
 * bar, the amount and the ready signs. When `clicks` runs ahead, OnFrame lets coins rain until
 * both agree. Init uses the parts that Build creates, so Build has to come first.
 */
#include "events/money/MoneyMachine.h"

#include "core/GameController.h"
#include "economy/Calculator.h"
#include "engine/base/Random.h"
#include "engine/motion/Turns.h"
#include "engine/text/TextRenderer.h"
#include "events/money/FallingMoney.h"
#include "events/money/MachineParts.h"
#include "events/money/MoneyHall.h"
#include "events/money/MoneyNetwork.h"
#include "events/rules/EventRun.h"
#include "presentation/audio/AudioController.h"
#include "text/CurrencyTexts.h"
#include "text/LocalizedUiText.h"
#include "tree/camera/CameraHandler.h"
#include "tree/views/TapEmptySpace.h"

using namespace engine;

namespace game {

static float Between(double least, double most) { return float(engine::random().Range(least, most)); }

void MoneyTapSpawner::Init() {
    ResetColor();
    if (blockchainViz) blockchainViz->Init();
    clicks = MoneyRoom::Clicks(typeIdx);
    // Coins for taps stored earlier are laid out at rest instead of falling. Get counts each one,
    // so with 37 stored taps activeCount ends at 37 and OnFrame has nothing to add.
    for (int coin = 0; coin < clicks; ++coin) {
        Get(RestPosition(coin), stand->WorldRotation() * Euler({0, Between(-12, 12), 0}));
        if (blockchainViz) blockchainViz->AddNode();
    }
    RefreshLock();
    Calculator::OnItemBought.Connect(this, [this](ItemInfo&) { RefreshLock(); });
    EventRun::OnCurrencyIconChanged.Connect(this, [this] { RefreshUIs(); });
    localization().OnLanguageChanged.Connect(this, [this] { RefreshUIs(); });
}

// -- Coins

PhysicsMoney& MoneyTapSpawner::Get(const Vector3& pos, const Quaternion& rot) {
    // At the limit the count stays put, though a coin is still placed: the full tray reuses one.
    if (activeCount < MaxSpawn) ++activeCount, RefreshUIs();
    if (physicsMoney.size() < MaxSpawn) {
        curIdx = physicsMoney.size();
        physicsMoney.emplace_back(PhysicsMoney::Add(*pool, coinFigure, hasRoundCoins))->spawnerIdx = typeIdx;
    } else {
        // Once the pool is full the index goes round, so the coin placed longest ago is taken:
        // after MaxSpawn - 1 comes 0. The pool keeps its size after a deposit, when activeCount
        // starts again from 0.
        curIdx = (curIdx + 1) % MaxSpawn;
    }
    physicsMoney[curIdx]->Place(pos, rot);
    return *physicsMoney[curIdx];
}

PhysicsMoney& MoneyTapSpawner::Get(const Vector3& pos) {
    return Get(pos, Euler({Between(0, 360), Between(0, 360), Between(0, 360)}));
}

// The coin starts on the ray under the finger, 6.5 short of the machine's distance but at least 1
// from the camera. At a distance of 10 it starts 3.5 along the ray; at 7 the limit turns 0.5 into
// 1.
void MoneyTapSpawner::Throw(Vector2 screenPoint) {
    constexpr float FLIGHT = 6.5f, forceStrength = 9000;
    const Camera& eye = GameController::camHandler->cam();
    Ray ray = eye.ScreenToRay(screenPoint);
    // The camera of a tall window stands further back.
    float spawnDist =
        std::max(glm::distance(eye.object().WorldPosition(), spawnCollider->WorldPosition()) - FLIGHT, 1.f);
    Get(ray.At(spawnDist)).ApplyForce(ray.direction * forceStrength * Between(0.8, 1.2));
}

// The flash goes first because FlashNode lights the place after the last active node. After
// AddNode it would light the place one further on.
void MoneyTapSpawner::GrowNetwork() {
    if (!blockchainViz) return;
    blockchainViz->FlashNode();
    blockchainViz->AddNode();
}

// Only the stored number is read again here. OnFrame sees the difference and rains it: from 20 to
// 30 taps, ten coins fall.
void MoneyTapSpawner::OnBeforeNewLifeSequence() {
    MoneyRoom::GiveNewLifeBonus(typeIdx);
    clicks = MoneyRoom::Clicks(typeIdx);
}

// While the tray has fewer coins than the machine has stored taps, more fall from above.
void MoneyTapSpawner::OnFrame() {
    constexpr double spawnPeriod = 0.08, radius = 0.7;
    if (!allowSpawn || depositing || activeCount >= clicks) return;
    // The remainder is carried over, so the rate doesn't depend on the frame rate. Starting from
    // 0, a frame of 0.2 s drops two coins and leaves 0.04 s. The second check keeps a long frame
    // from dropping more coins than there are taps.
    for (elapsed += clocks().DeltaTime(); elapsed > spawnPeriod && activeCount < clicks; elapsed -= spawnPeriod) {
        Get(rainSpawnPoint->WorldPosition() + Vector3(Between(-radius, radius), 0, Between(-radius, radius)));
        GrowNetwork();
    }
}

// -- Taps

void MoneyTapSpawner::OnPointerClick(PointerEvent& event) {
    // The tray's touch area is a child of spawnCollider, so a hit on either counts as the machine.
    bool isOnMachine = event.over == spawnCollider || event.over->Parent() == spawnCollider;
    if (!allowSpawn || !isOnMachine) return Refuse(event);
    AudioController& audio = AudioController::getSingleton();
    if (MoneyRoom::StoreClick(typeIdx)) {
        GrowNetwork();
        fillBar->Flash(Color::Hex(0x00ff00), 0.2_s);
        fillBar->object().SetScale({1, 1.4f, 1});
        barSwelling = ScaleTo(fillBar->object(), 1, 0.2_s);
    }
    // Read before Throw, which raises activeCount within the same call. If the coin came a frame
    // later, OnFrame would see a gap and rain one of its own.
    clicks = MoneyRoom::Clicks(typeIdx);
    if (clicks == MoneyRoom::MAX_CLICKS) {
        audio.PlaySfx("locked"_sound);
        fillBar->Flash(WHITE, 0.3_s);
        SceneObject& amount = *amtTextMesh->object().Parent();
        amount.SetScale(1.3f);
        amountSwelling = ScaleTo(amount, 1, 0.3_s);
    }
    constexpr std::array tapClips = {"moneyTap1"_sound, "moneyTap2"_sound, "moneyTap3"_sound, "moneyTap4"_sound};
    // There are four clips, so typeIdx has to lie between 0 and 3.
    audio.PlaySfx(tapClips[typeIdx]);
    Throw(event.position);
}

void MoneyTapSpawner::Refuse(const PointerEvent& event) {
    AudioController::getSingleton().PlaySfx("locked"_sound);
    MoneyGardenCustom::instance->ShowRefusal(event.worldPosition, event.worldNormal);
}

void MoneyTapSpawner::OnPointerDown(PointerEvent&) {
    // A drop still running from the last release would pull the cabinet down again while it is
    // held.
    pressing.Cancel();
    atm->SetPosition(Y_AXIS * 0.2f);
    atmBG->Flash(Mix(atmBG->restColor, barColor, 0.5f), 0.1_s);
}

void MoneyTapSpawner::OnPointerUp(PointerEvent&) { pressing = MoveTo(*atm, Vector3(0), 0.1_s); }

// -- What it shows

void MoneyTapSpawner::RefreshLock() {
    allowSpawn = MoneyRoom::IsOpen(typeIdx);
    Get<TapEmptySpace>()->allowTap = allowSpawn;
    prizeLockIcon->SetActive(!allowSpawn);
    caption->SetActive(allowSpawn);
    if (blockchainViz) blockchainViz->object().SetActive(allowSpawn);
    RefreshUIs();
}

void MoneyTapSpawner::RefreshUIs() {
    fillBar->SetFill(float(activeCount) / MaxSpawn);
    amtTextMesh->SetText(fmt::format("{} {}", GetCurrencyIconText(EventRun::Currencies()[typeIdx].type), activeCount));
    // Frozen during a deposit, since Empty lowers activeCount step by step. EndDeposit clears
    // `depositing` before it refreshes, so the value is worked out anew from an empty tray.
    if (!depositing) isReady = activeCount >= MaxSpawn;
    readyTextMesh->SetText(LocalizedUiText::Get(EventRun::Playing()->OwnId(depositing ? "transferring" : "ready")));
    readyTextMesh->object().SetActive(isReady || depositing);
    amtTextMesh->object().SetActive(allowSpawn);
    for (SceneObject* sign : {readyGO, readyTouch, scrollArrowBar}) sign->SetActive(isReady && !depositing);
}

void MoneyTapSpawner::ResetColor() {
    fillBar->ResetColor();
    amtTextMesh->SetColor(WHITE);
}

void MoneyTapSpawner::FlashNotReady() {
    warning = DriveValue(*this, 1, 0, 1_s, [this](float alpha) {
        notReadyIcon->Get<SpriteRenderer>()->SetColor(Color::Hex(0xff0000, alpha));
    });
}

}   // namespace game
