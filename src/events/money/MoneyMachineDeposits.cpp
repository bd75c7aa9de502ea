// The show of a deposit. Everything that counts has happened in MoneyRoom::MakeDeposit before it starts.

#include "core/GameController.h"
#include "engine/motion/Turns.h"
#include "engine/render/Screen.h"
#include "engine/text/TextRenderer.h"
#include "events/money/FallingMoney.h"
#include "events/money/MachineParts.h"
#include "events/money/MoneyLever.h"
#include "events/money/MoneyMachine.h"
#include "events/money/MoneyNetwork.h"
#include "events/money/MoneyPrize.h"
#include "events/rules/EventRun.h"
#include "presentation/audio/AudioController.h"
#include "text/CurrencyTexts.h"
#include "text/LocalizedUiText.h"
#include "text/TextEdits.h"
#include "tree/camera/CameraHandler.h"
#include "tree/hud/BankGroupUI.h"
#include "ui/UIManager.h"
#include "ui/hud/UIPopupManager.h"

using namespace engine;

namespace game {

// Shared by the loop that empties the tray and by the network's Drain, so that both finish
// together.
constexpr float TRANSFER_SECONDS = 3;
constexpr Color OUTGOING = Color::Hex(0xff0000), INCOMING = Color::Hex(0x00ff00);

// An empty `tint` takes the colour away again. A currency may have no bank on show, hence the
// check.
static void TintBank(size_t currency, std::optional<Color> tint) {
    if (UIBankView* bank = BankGroupUI::GetBank(EventRun::Currencies()[currency].type)) bank->amountTint = tint;
}

// The payment is settled by MakeDeposit before the show begins, so a show that is cut short loses
// nothing. Setting `depositing` turns away a second call from the lever or the sign, and also
// stops the rain. A deposit with a bonus goes to the bank, one without it to the prize.
void MoneyTapSpawner::TriggerDeposit(MoneyLever* lever) {
    if (depositing) return;
    PutPhotoAway();
    LogInfo("depositing");
    MoneyRoom::Deposit deposit = MoneyRoom::MakeDeposit(typeIdx);
    clicks = 0;
    depositing = true;
    pulledLever = lever;
    if (lever) lever->ResetLever(6_s, 0_s);
    AudioController::getSingleton().PlaySfx("moneyCounting"_sound);
    StartRoutine(deposit.bonus ? SendToBankCR(*deposit.bonus) : SendToPrizeCR(deposit.clicks));
}

Routine MoneyTapSpawner::SendToBankCR(Cry reward) {
    // Here the doors take 4 + 2 seconds and for the prize 5 + 1, six in both cases like the
    // lever's rise. They stay open longer than the three seconds of the transfer.
    OpenVault(4_s, 2_s);
    fillBar->SetColor(OUTGOING);
    amtTextMesh->SetColor(OUTGOING);
    TintBank(typeIdx, INCOMING);
    Vector2 middle = Vector2(screen().width, screen().height) / 2.f;
    std::string bonus = Utility::CapitalizeAllLetter(LocalizedUiText::Get("s_bonus"));
    ui().Popups->ShowFloatingPopup(
        fmt::format("<color=green>{}</color>\n{}", bonus, MakeReadableCry(reward, {.omitsZeros = true})), middle,
        {.duration = 5_s});
    ui().Popups->CryExplosion(reward, middle, 30, false, {.arcStrength = 200});
    co_await Empty([](float) {});
}

Routine MoneyTapSpawner::SendToPrizeCR(int deposited) {
    AudioController::getSingleton().PlaySfx("moneyDeposit"_sound, 0.5f, 2, 0.5f);
    OpenVault(5_s, 1_s);
    fillBar->SetColor(WHITE);
    MoneyGardenPrize::instance->BeginTransfer(typeIdx, INCOMING);
    GameController::camHandler->RotateY(MoneyGardenPrize::HEADING, 0.8f);   // the camera gets there after two seconds
    // MoneyRoom already counts this deposit, so the part on its way is taken off the bar. For 100
    // taps, 25 are still held back when a quarter of the coins is left, and the bar climbs from
    // its old level to the new one.
    co_await Empty(
        [this, deposited](float left) { MoneyGardenPrize::instance->RefreshBar(typeIdx, deposited * left); });
}

// `alsoShow` is called again and again, with the share of the coins that has yet to leave.
Routine MoneyTapSpawner::Empty(std::function<void(float)> alsoShow) {
    InputHold input = ui().HoldInput();
    if (blockchainViz) blockchainViz->Drain(TRANSFER_SECONDS);
    // Kept aside because activeCount is overwritten in the loop. From 100 coins, about 50 are left
    // after 1.5 seconds.
    const auto atStart = float(activeCount);
    for (float left = 1; left > 0; left -= float(clocks().DeltaTime()) / TRANSFER_SECONDS) {
        activeCount = int(atStart * left);
        alsoShow(left);
        RefreshUIs();
        co_await NextFrame();
    }
    // The loop ends without a step at exactly 0, so the final values are set here.
    EndDeposit();
}

void MoneyTapSpawner::OpenVault(Duration staysOpen, Duration closes) {
    constexpr float OPEN = 89;
    for (SceneObject* door : doors) {
        // A door may still be waiting to close, or closing, from an earlier deposit, and that turn
        // would work against this one.
        CancelTweens(*door);
        // The hinge's side gives the sign: the door at negative x turns to -89 degrees, the other
        // to 89.
        door->SetRotation(Euler({0, 0, std::copysign(OPEN, door->Position().x)}));
        RotateTo(*door, Euler(Vector3(0)), closes).Delay(staysOpen);
    }
}

// Both fields are cleared before RefreshUIs, which reads them to hide the transfer text. The rest
// undoes what either show may have changed, so it serves for both. A deposit started from the sign
// has no lever to release.
void MoneyTapSpawner::EndDeposit() {
    activeCount = 0;
    depositing = false;
    RefreshUIs();
    ResetColor();
    MoneyGardenPrize::instance->Refresh();
    TintBank(typeIdx, {});
    if (pulledLever) pulledLever->isTriggering = false;
}

// Another view may cut the show short. The machine is tidied up when it is seen again.
void MoneyTapSpawner::OnDisable() {
    // The bank's amount is not part of the machine and stays on show elsewhere, so its tint can't
    // wait for OnEnable.
    if (depositing) TintBank(typeIdx, {});
}

void MoneyTapSpawner::OnEnable() {
    // Still set here only if the show didn't reach EndDeposit. Otherwise there is nothing to tidy,
    // which also covers an enabling before the parts exist.
    if (!depositing) return;
    for (const auto& coin : physicsMoney) coin->Sleep();
    EndDeposit();
}

}   // namespace game
