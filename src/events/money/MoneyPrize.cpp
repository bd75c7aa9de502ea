/*
 * Shows the prize that the machines' deposits work towards: a bar for each machine, the cubes to
 * be won and a line of text. The numbers come from MoneyRoom, and a machine's deposit show moves
 * its bar through BeginTransfer and RefreshBar. Refresh brings the resting look back from those
 * numbers, so each show can end with it or be cut short. Add comes first, then AddBar for the
 * machines, then Init; GivePrizeCR counts on all bars being there.
 */
#include "events/money/MoneyPrize.h"

#include "core/GameController.h"
#include "engine/motion/Turns.h"
#include "engine/physics/Collider.h"
#include "engine/text/TextRenderer.h"
#include "events/money/MachineParts.h"
#include "events/rules/EventRun.h"
#include "presentation/audio/AudioController.h"
#include "presentation/effects/motion/Rotators.h"
#include "text/CurrencyTexts.h"
#include "text/LocalizedUiText.h"
#include "tree/camera/CameraHandler.h"
#include "tree/gardens/pieces/PieceParts.h"
#include "ui/UIManager.h"
#include "ui/hud/UIPopupManager.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

namespace {

constexpr Color cubeWindowColorOn = Color::Hex(0x6a4a9c), cubeWindowColorOff = Color::Hex(0x1a1424);
constexpr Color GOOD = Color::Hex(0x00ff00), BAD = Color::Hex(0xff0000);

SceneObject& AddCube(SceneObject& parent, float size, const Vector3& place) {
    SceneObject& holder = parent.AddChild("cube");
    holder.SetPosition(place);
    AddSized(holder, "model/prizes/cube", size, -Y_AXIS * size / 2.f);
    holder.Add<SpinObject>().rotateSpeed = {0, 25, 0};
    return holder;
}

}   // namespace

// -- How it is made

MoneyGardenPrize& MoneyGardenPrize::Add(SceneObject& parent, float distance) {
    SceneObject& stand = AddStand(parent, "prize", HEADING, distance);
    AddMachineFigure(stand, EventRun::Playing()->OwnPath("prize"));
    SceneObject& touch = stand.AddChild("money prize");
    touch.SetPosition(Y_AXIS * 3.f);
    touch.Add<BoxCollider>().size = {4, 6, 1.8f};

    MoneyGardenPrize& prize = stand.Add<MoneyGardenPrize>();
    instance = prize;
    prize.cubeWindow = &MachineLight::Add(stand, "window", {0, 4.25f, 0.38f}, {3.4f, 2.5f}, cubeWindowColorOn);
    prize.display = &MachineLight::Add(stand, "display", {0, 1.65f, -0.93f}, {3.4f, 2.3f}, Look::NIGHT);
    prize.textMesh = &AddMachineText(prize.display->object(), "message", {0, 0.82f, 0}, {3.2f, 0.55f}, 0.36f);
    prize.cube = &AddCube(stand, 1.1f, {0, 4.6f, -0.3f});
    for (int i = 0; i < MoneyRoom::CUBES_OF_A_PRIZE; ++i) {
        // Runs from -0.5 to 0.5, which spreads the cubes from x = -1.3 to 1.3. It takes at least
        // two cubes, or the division would be by zero.
        float along = float(i) / (MoneyRoom::CUBES_OF_A_PRIZE - 1) - 0.5f;
        prize.cubes.push_back(&AddCube(stand, 0.45f, {2.6f * along, 3.35f, -0.5f}));
    }
    return prize;
}

void MoneyGardenPrize::AddBar(size_t machine, const Color& color) {
    constexpr Vector2 BAR(2.6f, 0.26f);
    // Rows go down by 0.4: machine 0 sits at 0.33, machine 1 at -0.07, machine 2 at -0.47.
    Vector3 place(0.22f, 0.33f - 0.4f * float(machine), 0);
    fillBgs[machine] = &MachineLight::Add(display->object(), "track", place, BAR, color.Times(0.28f));
    fillBars[machine] = &MachineLight::Add(fillBgs[machine]->object(), "bar", Vector3(0), BAR, color);
    TextRenderer& sign = AddMachineText(fillBgs[machine]->object(), "sign", {-1.58f, 0, 0}, Vector2(0.5f), 0.3f);
    auto showSign = [&sign, machine] { sign.SetText(GetCurrencyIconText(EventRun::Currencies()[machine].type)); };
    EventRun::OnCurrencyIconChanged.Connect(this, showSign);
    // The event tells only of later changes, so the first text is set by hand.
    showSign();
}

void MoneyGardenPrize::Init() {
    // Keeps OnEnable from refreshing a stand whose bars have not been added yet.
    isSetUp = true;
    Refresh();
    localization().OnLanguageChanged.Connect(this, [this] { RefreshCube(); });
}

// -- What it shows

// A show may have been cut short when the player left.
void MoneyGardenPrize::OnEnable() {
    if (isSetUp) Refresh();
}

void MoneyGardenPrize::Refresh() {
    for (size_t machine = 0; machine < MoneyRoom::MACHINES; ++machine) {
        // A machine without a bar is passed over, so Refresh can run before all bars exist.
        if (!fillBars[machine]) continue;
        fillBars[machine]->ResetColor();
        RefreshBar(machine);
    }
    RefreshCube();
}

void MoneyGardenPrize::BeginTransfer(size_t machine, const Color& color) {
    fillBars[machine]->SetColor(color);
    Say(EventRun::Playing()->OwnId("deposit"), GOOD);
}

void MoneyGardenPrize::RefreshBar(size_t machine, double onItsWay) {
    // Deposited already includes what is on its way. With 60 deposited and 20 of them still
    // travelling, the bar shows 40 out of REQUIRED_CLICKS.
    fillBars[machine]->SetFill(float((MoneyRoom::Deposited(machine) - onItsWay) / MoneyRoom::REQUIRED_CLICKS));
}

void MoneyGardenPrize::RefreshCube() {
    // Depletion is asked first and wins over a prize that is due. With neither, the text is
    // emptied.
    bool isDepleted = MoneyRoom::GetRemainingPrizes() < 1;
    if (isDepleted) Say(EventRun::Playing()->OwnId("depleted"), BAD);
    else Say(MoneyRoom::IsPrizeDue() ? "w_ready" : "", GOOD);
    // Scale 0 hides a cube. Setting 1 also brings back the cubes that GivePrizeCR has shrunk.
    cube->SetScale(isDepleted ? 0 : 1);
    for (SceneObject* small : cubes) small->SetScale(isDepleted ? 0 : 1);
    // The resting colour is changed before ResetColor, or the window would go back to the previous
    // one.
    cubeWindow->restColor = isDepleted ? cubeWindowColorOff : cubeWindowColorOn;
    cubeWindow->ResetColor();
}

void MoneyGardenPrize::Say(const std::string& term, const Color& color) {
    // A refused tap leaves a fade and a delayed clearing behind. Without these two calls they
    // would fade or wipe the new text.
    fading.Cancel();
    restoringText.Cancel();
    textMesh->SetText(term.empty() ? "" : LocalizedUiText::Get(term));
    textMesh->SetColor(color);
}

// -- Taps

void MoneyGardenPrize::OnPointerClick(PointerEvent&) {
    // The refusal is only for a prize that is still being filled. A depleted or due prize already
    // has its own message.
    if (MoneyRoom::GetRemainingPrizes() < 1 || MoneyRoom::IsPrizeDue()) return;
    AudioController::getSingleton().PlaySfx("locked"_sound);
    // Has to come before the two timers below are set, since Say cancels them.
    Say(EventRun::Playing()->OwnId("insufficient"), BAD);
    fading = DriveValue(*this, 1, 0, 0.5_s, [this](float alpha) { textMesh->SetColor(BAD.WithAlpha(alpha)); });
    // A wait of 1.5 seconds and a fade of 0.5 end at the 2 seconds when the text is cleared.
    fading.Delay(1.5_s);   // leaves time to read the text
    restoringText = CallLater(*this, 2_s, [this] { textMesh->SetText(""); });
    for (MachineLight* track : fillBgs)
        if (track) track->Flash(BAD, 0.5_s);
}

void MoneyGardenPrize::OnPointerUp(PointerEvent&) {
    // ClaimPrize is asked at each release and decides by its answer whether there is a show.
    if (MoneyRoom::ClaimPrize()) StartRoutine(GivePrizeCR());
}

// Only shows the prize: the cubes have been paid before it starts.
Routine MoneyGardenPrize::GivePrizeCR() {
    PutPhotoAway();
    InputHold input = ui().HoldInput();
    LogInfo("here ya go");
    Say("", GOOD);
    // The small cubes go one by one while the window and bars play. The handle is kept so that the
    // end can wait for both.
    RoutineHandle paying = StartRoutine(CubeCR());
    // Set before the flash, so that the window settles into the dark colour rather than the lit
    // one.
    cubeWindow->restColor = cubeWindowColorOff;
    cubeWindow->Flash(Mix(cubeWindowColorOn, WHITE, 0.5f), 2.4_s);
    ScaleTo(*cube, 0, 1.5_s).Ease(InBack);
    for (MachineLight* bar : fillBars) bar->SetColor(WHITE);
    AudioController::getSingleton().PlaySfx("moneyPrize"_sound);
    co_await DriveValue(*this, 1, 0, 2_s, [this](float fill) {
        for (MachineLight* bar : fillBars) bar->SetFill(fill);
    });
    // The cubes may take longer than the two seconds of the bars. Refresh sets their scale, so an
    // earlier call would show cubes again that are yet to be paid out.
    co_await paying;
    co_await 0.3_s;
    Refresh();
}

Routine MoneyGardenPrize::CubeCR() {
    for (SceneObject* small : cubes) {
        ScaleTo(*small, 0, 0.2_s).Ease(OutBack);
        // The icon belongs to the screen, so the cube's place in the world is converted for it to
        // pop up there.
        Vector2 place = GameController::camHandler->cam().WorldToScreen(small->WorldPosition());
        ui().Popups->ShowCurrencyIcon(CurrencyType::PREMIUM, place);
        AudioController::getSingleton().PlaySfx("VaradodizStack"_sound);
        // Longer than the 0.2 seconds of shrinking, so one cube is gone before the next starts.
        co_await 0.3_s;
    }
}

}   // namespace game
