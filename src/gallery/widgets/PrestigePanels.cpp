#include "gallery/widgets/PrestigePanels.h"

#include "core/Constants.h"
#include "economy/Calculator.h"
#include "gallery/rules/ShardMissions.h"
#include "items/ItemInfo.h"
#include "missions/rules/PrimaryMissionController.h"
#include "prestige/engine/EngineLook.h"
#include "prestige/rules/AscensionBank.h"
#include "text/CurrencyTexts.h"
#include "text/LocalizedTime.h"
#include "text/LocalizedUiText.h"
#include "text/TextCache.h"
#include "tree/hud/Hud.h"
#include "ui/kit/Look.h"
#include "ui/kit/Refresher.h"

using namespace engine;

namespace game {

using namespace EngineLook;
using LocalizedUiText::Format;

namespace {

// Shows the rank of a bank. While ranks come faster than the eye follows, the bar is full and light runs over it.
class RankBankView final : public Component {
public:
    const Canister* canister = nullptr;

    void OnCreate() override {
        bank.emplace(canister->type);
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
        extra += bank->Pay();
        BigNumber earned = bank->GetPrestigeEarnedThisRound();
        currentBits->SetText(
            fmt::format("{} {}", canister->signOut, Readable(AscensionCanisters::BitsInBank(canister->type))));
        txtDisplay->SetText(earned >= 1 ? fmt::format("{} +{}", canister->signOut, Readable(earned)) : "");
        slider->SetFillAmount(isFast ? 1 : bank->Progress());
    }

    void CloseSecond() {
        BigNumber growth = std::exchange(extra, 0);
        isFast = growth > 1;
        bitsPerSecText->SetText(isFast ? Readable(growth) + LocalizedTime::PerSecond() : "");
        if (isFast) Shine(*slider, growth > 100 ? 0.3_s : 1_s);
    }

    std::optional<AscensionBank> bank;
    Ref<Label> currentBits, txtDisplay, bitsPerSecText;
    Ref<Image> slider;
    BigNumber extra;   // what the bank has paid in this second
    bool isFast = false;
};

void AddShardMission(SceneObject& card, const ShardMission& mission) {
    SceneObject& row = Look::AddRow(card, mission.req.id);
    Image& icon = Look::AddIcon(row, nullptr, 22);
    Label &name = Stretched(Look::AddText(row, "")), &progress = Look::AddNote(row, "");
    Image& bar = Look::AddBar(card, Look::METABITS, 4);
    RefreshEvery(row, 0.5_s, [&] {
        const Sprite* own = ItemInfo::FindItem(mission.req.id).icon();
        icon.SetSprite(mission.IsHidden() || !own ? FindSprite("ui/icons/unknown") : own);
        name.SetText(mission.Name());
        progress.SetText(mission.IsComplete() ? "<sprite=11>"
                                              : ReadableFraction{mission.Progress(), mission.req.need}.Text());
        bar.SetFillAmount(float(mission.Progress() / mission.req.need));
    });
}

}   // namespace

void AddRankBank(SceneObject& column, AscensionCanisters::Type type) {
    AddCard(column, "rank bank").Add<RankBankView>([&](RankBankView& view) { view.canister = &Of(type); });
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
        RefreshEvery(card, 0.5_s, [&card, &group, hasSunk = false]() mutable {
            if (group.Complete() && !std::exchange(hasSunk, true)) card.MoveToFront();
        });
    }
}

void ClickEarlyReboot::OnFixedStep() { holder->SetActive(!Calculator::HasReachedSingularity()); }

void SimScorePopup::OnStart() { Look::SetTerm(*text, "tut_research_level_popup_body"); }

}   // namespace game
