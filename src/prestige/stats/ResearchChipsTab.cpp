// The tab of the research chips: the simulation's level, the two boosts that chips buy, and where experience comes
// from.

#include "prestige/stats/ResearchChipsTab.h"
#include "chamber/view/ChamberHud.h"
#include "core/PlayerPrefsUtil.h"
#include "economy/Calculator.h"
#include "level/UIPlayerLevel.h"
#include "level/rules/PlayerLevel.h"
#include "presentation/audio/AudioController.h"
#include "presentation/effects/motion/Shaker.h"
#include "prestige/engine/EngineLook.h"
#include "prestige/rules/ResearchChips.h"
#include "prestige/stats/UIRealitySectionExpander.h"
#include "text/CurrencyTexts.h"
#include "text/LocalizedTime.h"
#include "text/LocalizedUiText.h"
#include "ui/hud/AbstractDashboard.h"
#include "ui/kit/Refresher.h"
#include "ui/kit/ShowGate.h"

using namespace engine;

namespace game {

using namespace EngineLook;
using LocalizedUiText::Format;
using Side = ResearchChips::Side;

namespace {

// Preference that stays 0 until the explanation has been opened once.
constexpr const char* IS_EXPLAINED = "SimScoreTutorial";

std::string Factor(double value) { return MakeReadableNumber(value, {.compact = true, .showDecimalTens = true}); }

std::string InEntropy(BigNumber amount) { return MakeReadableCurrency(CurrencyType::ZEZ, amount, true); }
std::string InIdeas(BigNumber amount) { return MakeReadableCurrency(CurrencyType::IDEA, amount, true); }

// The heading carries the total experience, and the body the amounts and rates behind it, each
// read again four times a second.
void AddExperience(SceneObject& list) {
    UIRealitySectionExpander& section = UIRealitySectionExpander::AddTo(list, "w_total_research_xp");
    Look::AddNote(section.Body(), "research_xp_equation");
    // Hands back the row rather than the label, so that the rows about ideas can be hidden whole
    // further down.
    auto add = [&](const char* term, std::string (*value)()) -> SceneObject& {
        Label& label = Look::AddFact(section.Body(), term, "");
        RefreshEvery(label.object(), 0.25_s, [&label, value] { label.SetText(value()); });
        return *label.object().Parent();
    };
    add("figures_entropy", [] { return InEntropy(Calculator::statTotal); });
    SceneObject& allIdeas = add("figures_ideas", [] { return InIdeas(Calculator::statTotalIdeas); });
    add("research_entropy_rate",
        [] { return InEntropy(Calculator::IncomePerSecond().a) + LocalizedTime::PerSecond(); });
    SceneObject& ideasNow =
        add("research_idea_rate", [] { return InIdeas(Calculator::IncomePerSecond().b) + LocalizedTime::PerSecond(); });
    add("research_xp_rate",
        [] { return "<sprite=101>" + Readable(PlayerLevel::xpGainedPerSec()) + LocalizedTime::PerSecond(); });
    // Ideas stay unmentioned until they have been unlocked once, just as their boost does in
    // Build.
    for (SceneObject* row : {&allIdeas, &ideasNow}) ShowWhile(*row, Calculator::HasUnlockedIdeasBefore);
    RefreshEvery(section.object(), 0.25_s,
                 [&section] { section.Value().SetText(Readable(PlayerLevel::GetExpTotal())); });
}

// Shows the chips left, two boosts with a button each, and a bar that fills towards the next
// doubling. A press goes to Allocate, which spends a chip through ResearchChips, and UpdateUI
// redraws everything from there, both after a press and on a timer. While ShowDoubling runs,
// inAnim blocks further spending and keeps UpdateUI away from the boost texts, which the routine
// then writes itself.
class SimScore_Upgrade_Manager final : public DashboardPanel {
public:
    void Build() {
        SceneObject& list = Look::AddList(object(), "chips", 8);
        UIPlayerLevel::AddTo(list);
        SceneObject& head = Look::AddRow(list, "available");
        head.Get<HorizontalLayout>()->SetPadding({.left = 4, .top = 2});
        Stretched(Look::AddName(head, "research_chips"));
        totalLevelPointsAvail = Restyle(Look::AddName(head, ""), 19, CHIPS);
        totalLevelPointsAvail->object().Add<Shaker>();
        AddInfoButton(head, "chips info", CreateSimLevelTutorialPopup);
        Look::RunAsRead(head);
        // Allocate finds a boost with boosts[size_t(side)], so the order of these two calls must
        // match the values of Side.
        AddBoost(list, Side::Entropy);
        ShowWhile(AddBoost(list, Side::Ideas), Calculator::HasUnlockedIdeasBefore);
        SceneObject& doubling = AddCard(list, "doubling");
        allocationText = Look::AddFact(doubling, "simpanel_bonus_tip", "", CHIPS);
        allocationFillBonus = Look::AddBar(doubling, CHIPS);
        AddExperience(list);
        TerminusPanel::AddTo(list, "chamber from chips");
        RefreshEvery(object(), 0.25_s, [this] { UpdateUI(); });
    }

    bool IsTabShown() const override { return PlayerLevel::currentLevel() > 1; }
    // A negative number of chips is reported as none.
    int GetCount() override { return std::max(ResearchChips::Available(), 0); }

    void OnEnable() override {
        // A doubling that was still in progress is dropped. Its routine and its count have to stop
        // and inAnim has to be cleared before UpdateUI, or the boosts would keep half-counted
        // numbers and the buttons would stay disabled.
        showing.Stop();
        counting.Cancel();
        inAnim = false;
        UpdateUI();
        filling.Finish();   // the bar moves only for what the player has seen change
        introducing = CallLater(*this, 0.5_s, [] {
            if (PlayerPrefsUtil::GetInt(IS_EXPLAINED) == 0) CreateSimLevelTutorialPopup();
        });
    }
    // Whoever leaves within half a second isn't interrupted by the popup. The preference is still
    // 0 then, so the next visit tries again.
    void OnDisable() override { introducing.Cancel(); }

private:
    // The parts of a row that change later. The glass is the row's own background, over which the
    // light sweeps.
    struct Boost {
        Side side;
        Ref<Label> bonusText, levelText;
        Ref<UIButtonBase> button;
        Ref<Image> glass;
    };

    SceneObject& AddBoost(SceneObject& list, Side side) {
        bool isEntropy = side == Side::Entropy;
        Look::StoreRow row = Look::AddStoreRow(list, "", "", FindInlineSprite(isEntropy ? 0 : 1));
        Restyle(row.name, 19, isEntropy ? Look::ENTROPY : Look::IDEAS).rect().SetPivot(LEFT);
        Look::KeepToOneLine(row.name);   // also while it tells of a doubling
        row.note.rect().SetPivot(LEFT);
        UIButtonBase& button = Look::AddButton(row.object, isEntropy ? "chip for entropy" : "chip for ideas",
                                               Look::MAIN, [this, side] { Allocate(side); });
        // The row's name serves as the text of the bonus and its note as the count of chips spent.
        // Both are empty until UpdateUI fills them.
        boosts.push_back({side, row.name, row.note, button, row.object.Get<Image>()});
        return row.object;
    }

    void UpdateUI() {
        int available = ResearchChips::Available();
        totalLevelPointsAvail->SetText(fmt::format("{} {}", levelPointText, available));
        for (Boost& boost : boosts) {
            boost.levelText->SetText(Format("chips_spent", ResearchChips::Spent(boost.side)));
            boost.button->SetText(Format("chip_buys", Factor(ResearchChips::GainPerChip(boost.side))));
            boost.button->SetTint(available > 0 && !inAnim ? Look::MAIN : Look::DISMISS);
            boost.button->isDisabled = inAnim;   // without a chip, a press shows the shortage
            // During a doubling the count writes this text, and a timer tick would overwrite it
            // with the final value.
            if (!inAnim) boost.bonusText->SetText(TimesText(Factor(ResearchChips::Boost(boost.side))));
        }
        // The chip that completes a doubling sets Fill back to 0, so the bar is held at full while
        // the doubling is shown. If a doubling took 10 chips, the bar would go from 9/10 to 10/10
        // and, once inAnim ends, down to 0/10.
        int fill = inAnim ? ResearchChips::CHIPS_PER_DOUBLING : ResearchChips::Fill();
        int before = std::exchange(lastFill, fill);
        // Without this return, each timer tick would start the bar's movement anew.
        if (before == fill) return;
        allocationText->SetText(fmt::format("{}/{}", fill, ResearchChips::CHIPS_PER_DOUBLING));
        // Emptying the bar takes a full second, and a further chip a quarter of one.
        filling =
            DriveValue(*this, allocationFillBonus->GetFill().amount, float(fill) / ResearchChips::CHIPS_PER_DOUBLING,
                       fill < before ? 1_s : 0.25_s, [this](float part) { allocationFillBonus->SetFillAmount(part); });
    }

    void Allocate(Side side) {
        if (inAnim) return;
        // Read before the chip is spent, because ShowDoubling counts up from these values. Their
        // order, entropy and then ideas, is the one by which it looks them up.
        std::array before = {ResearchChips::Boost(Side::Entropy), ResearchChips::Boost(Side::Ideas)};
        if (!ResearchChips::Allocate(side)) return ShowShortage();
        AudioController::getSingleton().PlaySfx(side == Side::Entropy ? "Reality_Research_Chip_Spend_Entropy"_sound
                                                                      : "Reality_Research_Chip_Spend_Idea"_sound);
        Bump(boosts[size_t(side)].levelText->object(), 1.5f, 0.28_s);
        // A fill of 0 directly after spending means that this chip completed a doubling.
        if (ResearchChips::Fill() == 0) showing = StartRoutine(ShowDoubling(before));
        UpdateUI();
    }

    void ShowShortage() {
        AudioController::getSingleton().PlaySfx("locked"_sound);
        totalLevelPointsAvail->Get<Shaker>()->Shake(30, 5, 0.5f);
        // The number turns to the warning colour at once and then fades back to its own within
        // half a second.
        totalLevelPointsAvail->SetColor(Look::DANGER);
        flashing = ColorTo(*totalLevelPointsAvail, CHIPS, 0.5_s);
    }

    // Light sweeps over both boosts while they count up.
    Routine ShowDoubling(std::array<double, 2> before) {
        // Spending is blocked from here for about 3 s: 0.5 s of waiting, 1.5 s of counting and 1 s
        // in which the doubled numbers stand.
        inAnim = true;
        co_await 0.5_s;
        AudioController::getSingleton().PlaySfx("Reality_Research_Chip_Double_Bonus"_sound, 0.8f, 1.5f);
        for (Boost& boost : boosts) {
            Shine(*boost.glass, 0.8_s, 1);
            Bump(boost.bonusText->object(), 1.5f);
        }
        counting = Drive(*this, 1.5_s, [this, before](float t) {
            for (Boost& boost : boosts) {
                constexpr double LARGE = 10;   // from here on, decimals would only flicker
                double after = ResearchChips::Boost(boost.side);
                double now = std::lerp(before[size_t(boost.side)], after, double(t));
                // The final value decides on rounding for the whole count. A quarter of the way
                // from 5 to 10 shows 6 instead of 6.25, while a quarter of the way from 2 to 4
                // keeps its 2.5.
                boost.bonusText->SetText(Format("chips_doubled", Factor(after >= LARGE ? std::nearbyint(now) : now)));
            }
        });
        co_await counting;
        co_await 1_s;
        // Cleared before UpdateUI, which then writes the plain boosts, enables the buttons and
        // lets the bar run back to its real fill.
        inAnim = false;
        UpdateUI();
    }

    std::vector<Boost> boosts;
    Ref<Label> totalLevelPointsAvail, allocationText;
    Ref<Image> allocationFillBonus;
    // Lies outside the range of fills, so the first UpdateUI writes the text and sets the bar.
    int lastFill = -1;
    bool inAnim = false;   // the boosts are doubling, and no chip can be spent
    Tween filling, flashing, introducing, counting;
    RoutineHandle showing;   // of a doubling
};

const RegisterTemplate chips("ui/engine/Chips", [](SceneObject& parent) -> SceneObject& {
    return AddRect(parent, "research chips")
        .object()
        .Add<SimScore_Upgrade_Manager>([](auto& panel) { panel.Build(); })
        .object();
});

}   // namespace

void CreateSimLevelTutorialPopup() {
    // Set on every opening, so a player who used the info button first isn't shown the popup again
    // by the tab.
    PlayerPrefsUtil::SetInt(IS_EXPLAINED, 1);
    Explain("w_level", "tut_research_level_popup_body", "ui/welcomeBackSheet/page_3");
}

}   // namespace game
