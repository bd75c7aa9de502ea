#include "prestige/reboot/RebootHud.h"

#include "core/GameController.h"
#include "economy/Calculator.h"
#include "items/ItemLiterals.h"
#include "presentation/audio/AudioController.h"
#include "prestige/rules/AscensionCanisters.h"
#include "prestige/rules/AssendReset.h"
#include "prestige/rules/PrestigeManager.h"
#include "text/LocalizedUiText.h"
#include "text/TextCache.h"
#include "ui/UIManager.h"
#include "ui/hud/HudMeter.h"
#include "ui/kit/ShowGate.h"
#include "ui/panels/UIDecisionPanel.h"

using namespace engine;

namespace game {

using LocalizedUiText::Format;
using enum AscensionCanisters::Type;

namespace {

// -- When there is what to see

bool IsFirstRun() { return !Calculator::HasPrestigedMainSim(); }
bool IsOnTheWay() { return IsFirstRun() && "item_flat_worm"_item->OwnsAnyAmountOf(); }
bool IsInEngine() { return GameController::currentViewID == GameViewID::ASCENSION; }

// "2 / 3"
struct RebootMeter final : HudMeter {
    std::function<BigNumber()> part, whole;
    ReadableFractionCache fraction;

    void OnFixedStep() override {
        BigNumber have = part(), need = whole();
        fraction.UpdateText(*note, {Floor(Min(have, need)), need});
        bar->SetFillAmount(float((have / need).ToDouble()));
    }
};

void Explain(const char* header, const std::string& body, const char* picture, const Color& color) {
    UIDecisionPanelParams panel{.headerText = header,
                                .bodyText = body,
                                .spriteURL = picture,
                                .spriteColor = color,
                                .spriteHeight = 90,
                                .buttonParams = {{.color = Look::MAIN, .text = "w_gotit", .placeInRow = true}},
                                .pause = false,
                                .dismissOnBackgroundTouch = true};
    if (AssendReset::CanReboot())
        panel.buttonParams.push_back({.color = Look::REBOOT,
                                      .text = "w_reboot_sim",
                                      .onButtonDown = AssendReset::PressRebootButton,
                                      .closePanelOnButtonDown = true,
                                      .placeInRow = true});
    ui().ShowDecisionPanel(panel);
}

// -- The canisters

struct Canister {
    AscensionCanisters::Type type;
    const char *name, *sign, *header, *body;
    Color color;
};
constexpr Canister CANISTERS[] = {
    {Entropy, "entropy_canister", metaText, "tut_entropy_con_title", "tut_entropy_con_bodytext", Look::METABITS},
    {Idea, "idea_canister", ideaBitText, "tut_idea_con_title", "tut_idea_con_bodytext", Look::HIGHLIGHT}};

void ExplainCanister(const Canister& canister) {
    BigNumber whole = AscensionCanisters::FillRequirement(canister.type),
              part = Floor(whole * AscensionCanisters::GetFillTarget(canister.type));
    Explain(canister.header, Format(canister.body, ReadableFraction{part, whole}.Text()), "sprites/ui/entrobitCompiler",
            canister.color);
}

// What its fills will pay; the bar is the next one.
struct UIAscensionCanister final : HudMeter {
    const Canister* canister = nullptr;
    BigDoubleCacher pay{[this](BigNumber amount) {
        return amount > 0 ? Format("canister_pay", canister->sign, MakeReadableNumber(amount, {.compact = true}))
                          : Format("canister_empty", canister->sign);
    }};

    void OnFixedStep() override {
        pay.UpdateText(*name, AscensionCanisters::BitsOnReboot(canister->type));
        bar->SetFillAmount(float(AscensionCanisters::GetFillTarget(canister->type)));
    }
};

void AddCanister(SceneObject& column, const Canister& canister) {
    auto explain = [&canister] { ExplainCanister(canister); };
    auto& added = AddMeter<UIAscensionCanister>(column, canister.name, canister.color, explain,
                                                [&](UIAscensionCanister& meter) { meter.canister = &canister; });
    ShowWhile(added.object(), Gates::InTheWorld([type = canister.type] {
                  bool canFill = type == Entropy || IsInEngine() || Calculator::HasUnlockedIdeasThisPrestige();
                  return canFill && !IsFirstRun() && AscensionCanisters::IsOpen(type);
              }));
}

// -- The ways into a reboot

// Grey while the player may reboot but had better play on. Then it has its colour, and breathes like a tile that can be
// bought.
class RebootSimulationButton final : public Component {
public:
    void OnFixedStep() override {
        bool isWorthIt = AssendReset::IsRecommended();
        if (std::exchange(isRecommended, isWorthIt) == isWorthIt) return;
        Get<UIButtonBase>()->SetTint(isWorthIt ? Look::REBOOT : Look::DISMISS);
        if (isWorthIt) AudioController::getSingleton().PlaySfx("notificationLoad");
        breathing = isWorthIt ? ScaleTo(object(), 1.045f, 2_s).Ease(InOutSine).PingPong() : ScaleTo(object(), 1, 0.3_s);
    }

private:
    bool isRecommended = false;
    Tween breathing;
};

void AddButton(SceneObject& column, const char* text, std::function<void()> action, Gate gate) {
    UIButtonBase& button = Look::AddButton(column, text, Look::DISMISS, std::move(action));
    button.object().Add<RebootSimulationButton>();
    ShowWhile(button.object(), Gates::InTheWorld(std::move(gate)));
}

void ExplainFirstReboot() {
    std::string entropy = MakeReadableCry(Cry::MakeA(AssendReset::ENTROPY_OF_THE_FIRST_REBOOT));
    Explain("first_reboot", Format("first_reboot_body", entropy), "sprites/altsheet/oceanlife", Look::LIFE);
}

}   // namespace

void AddRebootHud(SceneObject& column) {
    for (const Canister& canister : CANISTERS) AddCanister(column, canister);

    auto& entropy =
        AddMeter<RebootMeter>(column, "first_reboot", Look::ENTROPY, ExplainFirstReboot, [](RebootMeter& meter) {
            meter.part = [] { return Calculator::statTotal; };
            meter.whole = [] { return AssendReset::ENTROPY_OF_THE_FIRST_REBOOT; };
        });
    ShowWhile(entropy.object(), Gates::InTheWorld([] { return IsOnTheWay() && !AssendReset::CanReboot(); }));
    AddButton(column, "first_reboot_open", PrestigeManager::TriggerFirstPrestige,
              [] { return IsFirstRun() && AssendReset::CanReboot(); });

    auto explainFills = [] { ExplainCanister(CANISTERS[0]); };
    auto& fills = AddMeter<RebootMeter>(column, "later_reboot", Look::LIFE, explainFills, [](RebootMeter& meter) {
        meter.part = [] { return AscensionCanisters::FillCount(Entropy) + AscensionCanisters::FillCount(Idea); };
        meter.whole = [] { return AscensionCanisters::GetFillsToReboot(); };
    });
    ShowWhile(fills.object(),
              Gates::InTheWorld([] { return !IsFirstRun() && IsInEngine() && !AssendReset::CanReboot(); }));
    AddButton(column, "w_reboot_sim", AssendReset::PressRebootButton,
              [] { return !IsFirstRun() && (IsInEngine() ? AssendReset::CanReboot() : AssendReset::IsRecommended()); });
}

}   // namespace game
