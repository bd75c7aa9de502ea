// What the player sees of a reboot: the question, and how a world ends.

#include "economy/Calculator.h"
#include "engine/scene/Scene.h"
#include "game/GameControllerBase.h"
#include "game/rules/TimeManager.h"
#include "items/ItemDefs.h"
#include "items/ItemInfo.h"
#include "presentation/CameraHandler.h"
#include "presentation/audio/AudioController.h"
#include "prestige/rules/AscensionCanisters.h"
#include "prestige/rules/AssendReset.h"
#include "save/SaveFileIO.h"
#include "save/SaveSystem.h"
#include "text/CurrencyTexts.h"
#include "text/LocalizedUiText.h"
#include "text/ReadableNumbers.h"
#include "tree/nodes/TileState.h"
#include "ui/UIManager.h"
#include "ui/hud/BankGroupUI.h"
#include "ui/kit/Look.h"
#include "ui/panels/UIDecisionPanel.h"

using namespace engine;

namespace game {

using LocalizedUiText::Format;
using enum AscensionCanisters::Type;

// -- The question

namespace {

void AddCentered(SceneObject& column, const std::string& text) {
    Look::Align(Look::AddNote(column, text), TextAlign::Center);
}

void AddConsequence(SceneObject& column, const char* caption, const char* text) {
    SceneObject& row = Look::AddRow(column, caption, 14);
    row.Get<HorizontalLayout>()->SetAlignment(TOP_LEFT);
    Look::AddNote(row, caption).object().Add<LayoutElement>().SetMin({104, -1}).SetPreferredWidth(104);
    Look::AddText(row, text).object().Add<LayoutElement>().SetPreferredWidth(0).SetFlexible({1, -1});
}

// Upgrades that the player can't pay yet, and will then. Each by itself, not all together.
int GetAvailableUpgrades() {
    return int(std::ranges::count_if(ItemInfo::items(), [](auto& entry) {
        const ItemInfo& item = *entry.second;
        return item.category == CategoryType::ASCENSION && item.lifeTile && !item.locked() && CanHaveMore(item) &&
               Calculator::CanPlayerAffordOnlyAfterReboot(item.cost());
    }));
}

SceneObject& UIRebootConfirmation(SceneObject& panel) {
    bool isFirst = !Calculator::HasPrestigedMainSim();
    SceneObject& column = Look::AddColumn(panel, "reboot", 12);
    AddCentered(column, "reboot_receive");
    Cry bits;
    bits.SetField(SlotOf(CurrencyType::ENTROPYBIT), AscensionCanisters::BitsOnReboot(Entropy));
    bits.SetField(SlotOf(CurrencyType::IDEABIT), AscensionCanisters::BitsOnReboot(Idea));
    AddAmounts(column, bits);
    if (isFirst) AddCentered(column, "reboot_first_metabits");
    else if (int upgrades = GetAvailableUpgrades()) AddCentered(column, Format("reboot_upgrades", upgrades));
    Look::AddLine(column);
    AddConsequence(column, "reboot_again", "reboot_again_what");
    AddConsequence(column, "reboot_stays", isFirst ? "reboot_stays_at_first" : "reboot_stays_what");
    return column;
}
const RegisterTemplate confirmation("ui/UIRebootConfirmation", UIRebootConfirmation);

}   // namespace

void AssendReset::PressRebootButton() {
    ShowRebootSequence(AscensionCanisters::AreWorthAReboot() ? "a_end_sim_rec" : "w_reboot_sim", "reboot_question");
}

void AssendReset::ShowRebootSequence(const std::string& header, const std::string& body, const std::string& picture) {
    static Ref<UIDecisionPanel> open;
    if (open || !CanReboot()) return;
    open = ui().ShowDecisionPanel({.headerText = header,
                                   .bodyText = body,
                                   .spriteURL = picture,
                                   .spriteHeight = 90,
                                   .buttonParams = {{.color = Look::DISMISS, .text = "w_later", .placeInRow = true},
                                                    {.color = Look::REBOOT,
                                                     .text = "d_upgrade",
                                                     .onButtonDown = TriggerAscensionReboot,
                                                     .closePanelOnButtonDown = true,
                                                     .placeInRow = true}},
                                   .objParams = {{.made = Template::Find("ui/UIRebootConfirmation")}},
                                   .OKOptionIndex = 1,
                                   .pause = false,
                                   .dismissOnBackgroundTouch = true});
}

// -- The end of a world

static std::string GetRebootGeneratorString() {
    BigNumber lifeforms;
    for (const char* levels : ItemDefs::LastRebootGardenLevelStats) lifeforms += ItemInfo::FindItem(levels).BigOwned();
    return Format("w_lifeforms_catalogued", MakeReadableNumber(lifeforms));
}

// The picture tears more and more, until it goes out. A run that is left before that goes on as if nothing had been.
static Routine EndWorld() {
    InputHold input = ui().HoldInput();
    HudHold hud = ui().HideHud();
    AudioController::getSingleton().PlaySfx("Reality_Shutdown");
    CameraHandler& camera = *GameController::camHandler;
    Drive(camera, 3_s, [&glitch = camera.cam().effects.glitch](float t) { glitch.strength = t * t; }).InRealTime();
    Image& night = *ui().black;
    night.SetColor(Look::NIGHT.WithAlpha(0));
    FadeTo(night, 1, 0.8_s).Delay(2.2_s).InRealTime();
    co_await engine::RealTime{3_s};
    AssendReset::BigResetWithoutTransition();
    UIManager::StartupWorld(GetRebootGeneratorString());
    co_await engine::RealTime{10_s};   // nobody touches what is left of it
}

void AssendReset::TriggerAscensionReboot() {
    static Ref<GameControllerBase> leaving;
    GameControllerBase* controller = GameController::instance();
    if (!controller || leaving == controller || !CanReboot()) return;
    if (!SaveSystem::SaveBeforeLeaving()) return SaveFileIO::TellThatSavingFails();
    leaving = controller;
    controller->StartRoutine(EndWorld());
}

}   // namespace game
