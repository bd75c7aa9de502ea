#include "prestige/RebootHud.h"

#include "economy/Calculator.h"
#include "game/GameController.h"
#include "items/ItemLiterals.h"
#include "prestige/AscensionCanisters.h"
#include "prestige/AssendReset.h"
#include "prestige/PrestigeManager.h"
#include "text/TextCache.h"
#include "ui/Look.h"
#include "ui/ShowGate.h"
#include "ui/UIDecisionPanel.h"
#include "ui/UIManager.h"

using namespace engine;

namespace game {

using enum AscensionCanisters::Type;

namespace {

// -- When there is what to see

bool IsFirstRun() { return !Calculator::HasPrestigedMainSim(); }
bool IsOnTheWay() { return IsFirstRun() && "item_flat_worm"_item->OwnsAnyAmountOf(); }
bool IsWorthAReboot() {
    return AssendReset::CanReboot() && (AscensionCanisters::AreWorthAReboot(Entropy) ||
                                        AscensionCanisters::AreWorthAReboot(Idea));
}

// Not on the title, and not between two worlds.
Gate InTheWorld(Gate gate) {
    return [gate = std::move(gate), isHere = Gates::InViews({GameViewID::TREE, GameViewID::EARTH,
                                                             GameViewID::ASCENSION})] {
        return !Calculator::isAscending && isHere() && gate();
    };
}
bool IsInEngine() { return GameController::currentViewID == GameViewID::ASCENSION; }

// -- A line of glass that says how far something is, and fills

class Meter final : public Component {
public:
    std::function<BigNumber()> part, whole;
    std::function<BigNumber()> pay;   // stands before it, with this sign; none where there is a name
    const char* sign = "";
    Ref<Label> name, progress;
    Ref<Image> bar;

    void OnCreate() override {
        payText = BigDoubleCacher([this](BigNumber amount) {
            return fmt::format("{} +{}", sign, MakeReadableNumber(amount, {.compact = true}));
        });
    }
    void OnFixedStep() override {
        BigNumber have = part(), need = whole();
        if (pay) payText.UpdateText(*name, pay());
        progressText.UpdateText(*progress, {Floor(Min(have, need)), need});
        bar->SetFillAmount(float((have / need).ToDouble()));
    }

private:
    BigDoubleCacher payText;
    ReadableFractionCache progressText;
};

Meter& AddMeter(SceneObject& column, const char* name, const Color& color, std::function<void()> onPress,
                const std::function<void(Meter&)>& source) {
    UIButtonBase& button = Look::AddRowButton(column, name, std::move(onPress));
    SceneObject& lines = Look::AddColumn(button.object().Child(0), "lines", 7);
    lines.Add<LayoutElement>().SetMin({216, -1}).SetPreferredWidth(216);
    SceneObject& words = Look::AddRow(lines, "words", 12);
    Label& left = Look::AddName(words, name);
    left.object().Add<LayoutElement>().SetPreferredWidth(0).SetFlexible({1, -1});
    Label& right = Look::AddNote(words, "");
    Image& bar = Look::AddBar(lines, color, 5);
    return button.object().Add<Meter>([&](Meter& meter) {
        meter.name = left;
        meter.progress = right;
        meter.bar = bar;
        source(meter);
    });
}

// -- The canisters

void ExplainCanister(AscensionCanisters::Type type) {
    bool isOfEntropy = type == Entropy;
    ui().ShowDecisionPanel({.headerText = isOfEntropy ? "tut_entropy_con_title" : "tut_idea_con_title",
                            .bodyText = isOfEntropy ? "tut_entropy_con_bodytext" : "tut_idea_con_bodytext",
                            .spriteURL = "sprites/ui/entrobitCompiler",
                            .spriteColor = isOfEntropy ? Look::METABITS : Look::HIGHLIGHT,
                            .buttonParams = {{.color = Look::MAIN, .text = "w_gotit"}},
                            .pause = false,
                            .dismissOnBackgroundTouch = true});
}

void AddCanister(SceneObject& column, const char* name, AscensionCanisters::Type type, const char* sign,
                 const Color& color) {
    Meter& canister = AddMeter(
        column, name, color, [type] { ExplainCanister(type); },
        [&](Meter& meter) {
            meter.part = [type] {
                return AscensionCanisters::FillRequirement(type) * AscensionCanisters::GetFillTarget(type);
            };
            meter.whole = [type] { return AscensionCanisters::FillRequirement(type); };
            meter.pay = [type] { return AscensionCanisters::BitsOnReboot(type); };
            meter.sign = sign;
        });
    ShowWhile(canister.object(), InTheWorld([type] { return !IsFirstRun() && AscensionCanisters::IsOpen(type); }));
}

}   // namespace

void AddRebootHud(SceneObject& column) {
    AddCanister(column, "entropy_canister", Entropy, metaText, Look::METABITS);
    AddCanister(column, "idea_canister", Idea, ideaBitText, Look::HIGHLIGHT);

    Meter& first = AddMeter(column, "first_reboot", Look::ENTROPY, nullptr, [](Meter& meter) {
        meter.part = [] { return Calculator::statTotal; };
        meter.whole = [] { return AssendReset::ENTROPY_OF_THE_FIRST_REBOOT; };
    });
    ShowWhile(first.object(), InTheWorld([] { return IsOnTheWay() && !AssendReset::CanReboot(); }));
    Meter& later = AddMeter(column, "later_reboot", Look::LIFE, nullptr, [](Meter& meter) {
        meter.part = [] { return AscensionCanisters::FillCount(Entropy) + AscensionCanisters::FillCount(Idea); };
        meter.whole = [] { return AscensionCanisters::GetFillsToReboot(); };
    });
    ShowWhile(later.object(), InTheWorld([] { return !IsFirstRun() && IsInEngine() && !AssendReset::CanReboot(); }));

    UIButtonBase& firstButton =
        Look::AddButton(column, "first_reboot_open", Look::REBOOT, [] { PrestigeManager::TriggerFirstPrestige(); });
    ShowWhile(firstButton.object(), InTheWorld([] { return IsFirstRun() && AssendReset::CanReboot(); }));
    UIButtonBase& button =
        Look::AddButton(column, "w_reboot_sim", Look::REBOOT, [] { AssendReset::PressRebootButton(); });
    ShowWhile(button.object(), InTheWorld([] {
                  return !IsFirstRun() && (IsInEngine() ? AssendReset::CanReboot() : IsWorthAReboot());
              }));
}

}   // namespace game
