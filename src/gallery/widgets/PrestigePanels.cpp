/*
 * Fills columns with cards for the rank banks, the engine's model and the shard missions. The
 * builders add their widgets once, mostly with empty texts, and timed refreshers then write the
 * current values into them. RankBankView also keeps state: a fast refresher pays the bank and adds
 * up the ranks, and a slow one closes each second and decides how the bar looks during the next.
 */
#include "gallery/widgets/PrestigePanels.h"

#include "core/Constants.h"
#include "economy/Calculator.h"
#include "engine/figures/Figure.h"
#include "gallery/rules/ShardMissions.h"
#include "items/ItemInfo.h"
#include "level/rules/PlayerLevel.h"
#include "missions/rules/PrimaryMissionController.h"
#include "presentation/figures/UIModelPreview.h"
#include "prestige/engine/EngineLook.h"
#include "prestige/rules/AscensionBank.h"
#include "text/CurrencyTexts.h"
#include "text/LocalizedTime.h"
#include "text/LocalizedUiText.h"
#include "text/TextCache.h"
#include "tree/hud/Hud.h"
#include "ui/kit/Look.h"
#include "ui/kit/Refresher.h"
#include "ui/kit/ShowGate.h"

using namespace engine;

namespace game {

using namespace EngineLook;
using LocalizedUiText::Format;

namespace {

// Shows the rank of a bank. While ranks come faster than the eye follows, the bar is full and light runs over it.
class RankBankView final : public Component {
public:
    // OnCreate reads this without a check, so it has to be set in the initialiser passed to Add.
    const Canister* canister = nullptr;

    void OnCreate() override {
        bank.emplace(canister->type);
        // Starting from the present stock keeps the first second from counting the whole bank as
        // growth.
        lastBank = Bits();
        SceneObject& head = Look::AddRow(object(), "head");
        currentBits = Stretched(Restyle(Look::AddName(head, ""), 22, canister->color));
        txtDisplay = Look::AddNote(head, "");
        AddInfoButton(head, "about metabits",
                      [] { Explain("w_aboutMeta", "w_aboutMeta_body", "sprites/altsheet/aboutmetabits", 65); });
        slider = Look::AddBar(object(), canister->color);
        bitsPerSecText = Look::AddNote(object(), "");
        RefreshEvery(object(), 0.1_s, [this] { UpdateView(); });
        RefreshEvery(object(), 1_s, [this] { CloseSecond(); });
    }

private:
    void UpdateView() {
        // This refresh does more than draw: it pays the bank. The ranks gather here until
        // CloseSecond takes them.
        extra += bank->Pay();
        BigNumber earned = bank->GetPrestigeEarnedThisRound();
        currentBits->SetText(fmt::format("{} {}", canister->signOut, Readable(Bits())));
        txtDisplay->SetText(earned >= 1 ? fmt::format("{} +{}", canister->signOut, Readable(earned)) : "");
        slider->SetFillAmount(isFast ? 1 : bank->Progress());
    }

    void CloseSecond() {
        // Each exchange reads a value and resets it for the next second. If the bank held 500 and
        // now holds 620, growth is 120 and lastBank becomes 620.
        BigNumber ranks = std::exchange(extra, 0), bits = Bits(), growth = bits - std::exchange(lastBank, bits);
        // Growth of 1 or less, which includes a bank that has shrunk, leaves the text empty.
        bitsPerSecText->SetText(growth > 1 ? Readable(growth) + LocalizedTime::PerSecond() : "");
        isFast = ranks > 1;
        // More ranks make the light run faster, in three steps. With 50 ranks in the second it is
        // 0.8 runs per second, so one run takes 1.25 seconds; with 5 ranks it takes 2.5 seconds.
        double barsPerSecond = ranks > 100 ? 2.4 : ranks > 10 ? 0.8 : 0.4;
        if (isFast) Shine(*slider, Duration::Seconds(1 / barsPerSecond));
    }

    BigNumber Bits() const { return AscensionCanisters::BitsInBank(canister->type); }

    std::optional<AscensionBank> bank;
    Ref<Label> currentBits, txtDisplay, bitsPerSecText;
    Ref<Image> slider;
    BigNumber extra;      // the ranks that were paid in this second
    BigNumber lastBank;   // what the bank held when the second began
    bool isFast = false;
};

// The label of the engine's figure. It is empty before the first level.
class Model_reality_engine final : public Component {
public:
    Ref<Label> txtSimScore;

    void OnFixedStep() override {
        txtSimScore->SetText(PlayerLevel::currentLevel() > 0 ? PlayerLevel::GetCurrentLevelString() : "");
    }
};

void AddShardMission(SceneObject& card, const ShardMission& mission) {
    SceneObject& row = Look::AddRow(card, mission.req.id);
    Image& icon = Look::AddIcon(row, nullptr, 22);
    Label &name = Stretched(Look::AddText(row, "")), &progress = Look::AddNote(row, "");
    Look::RunAsRead(row);
    Image& bar = Look::AddBar(card, Look::METABITS, 4);
    // The refresher holds the mission and the widgets by reference, so the mission must outlive
    // the row; a temporary would not do.
    RefreshEvery(row, 0.5_s, [&] {
        const Sprite* own = ItemInfo::FindItem(mission.req.id).icon();
        icon.SetSprite(mission.IsHidden() || !own ? FindSprite("ui/icons/unknown") : own);
        name.SetText(mission.Name());
        progress.SetText(mission.IsComplete() ? "<sprite=11>"
                                              : ReadableFraction{mission.Progress(), mission.req.need}.Text());
        // With 3 of 12 done the bar stands at 0.25. The need is the divisor here and must not be
        // 0.
        bar.SetFillAmount(float(mission.Progress() / mission.req.need));
    });
}

}   // namespace

void AddRankBank(SceneObject& column, AscensionCanisters::Type type) {
    SceneObject& card = AddCard(column, "rank bank");
    card.Add<RankBankView>([&](RankBankView& view) { view.canister = &Of(type); });
    // Only this type is hidden until one of the two amounts is above 0; cards of other types get
    // no such gate.
    if (type == AscensionCanisters::Type::Idea)
        ShowWhile(card, [] { return Calculator::bank().b > 0 || Calculator::bank().g > 0; });
}

void AddEngineModel(SceneObject& column) {
    AddModelPreview(column, {200, 140}, FindModel("model/engine/RealityEngine"));
    // The label is set in the initialiser because OnFixedStep uses it without a check.
    column.Add<Model_reality_engine>(
        [&](Model_reality_engine& model) { model.txtSimScore = Centered(Look::AddName(column, "")); });
}

void AddSingularityStore(SceneObject& column) {
    Label& collectedShards = Look::AddTitle(column, "");
    RefreshEvery(column, 0.5_s, [&collectedShards] {
        int complete = ShardMissionGroup::NumberOfShardMissionsComplete(), all = int(ShardMissionGroup::All().size());
        collectedShards.SetText(complete < all ? fmt::format("{} {} / {}", singularityShardText, complete, all)
                                               : Format("shards_collected"));
    });
    for (const ShardMissionGroup& group : ShardMissionGroup::All()) {
        SceneObject& card = AddCard(column, group.term);
        Look::AddName(card, group.term);
        Look::AddNote(card, group.term + "_note");
        for (const ShardMission& mission : group.missions) AddShardMission(card, mission);
        // The flag lives in the lambda, one for each card, and lets a complete group move just
        // once. Without it, two complete cards would keep overtaking each other at every refresh.
        // It is set only once the group is complete, since && stops before the exchange until
        // then.
        RefreshEvery(card, 0.5_s, [&card, &group, hasSunk = false]() mutable {
            if (group.Complete() && !std::exchange(hasSunk, true)) card.MoveToFront();
        });
    }
}

// Asks anew at each fixed step instead of waiting for an event.
void ClickEarlyReboot::OnFixedStep() { holder->SetActive(!Calculator::HasReachedSingularity()); }

void SimScorePopup::OnStart() { Look::SetTerm(*text, "tut_research_level_popup_body"); }

}   // namespace game
