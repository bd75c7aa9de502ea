/*
 * Decides when a mission is done, words its caption, picks its icon, and moves its state and its
 * rank's to and from save data. Missions of the interaction catalog are sorted out first, as their
 * captions and icons come from there. The other captions fall through from special counters and
 * currencies to the item's own name and the mission's type.
 */
#include "missions/rules/Mission.h"

#include "core/GameScene.h"
#include "events/rules/EventRun.h"
#include "items/ItemLiterals.h"
#include "missions/rules/PrimaryMissionInteractionCatalog.h"
#include "save/SaveFile.h"
#include "text/CurrencyTexts.h"
#include "text/LocalizedUiText.h"

namespace game {

using Catalog = PrimaryMissionInteractionCatalog;
using LocalizedUiText::Format;
using LocalizedUiText::Get;

namespace {

// The sentence for a currency or a counter; none for an ordinary item.
std::optional<std::string> CaptionOfStatistic(const Mission& mission, bool forceNewline) {
    const ItemById& id = mission.reqItemId;
    auto line = [&](std::string_view action, std::string_view term) {
        return LocalizedUiText::Mission(action, mission.hidden ? "???" : Get(term), forceNewline, true);
    };
    if (id == "item_the_future"_id) return line("breach", "mission_future_target");
    if (id == "stat_rankup"_id) return Get("d_trait");
    if (id == "stat_dispatch_complete"_id) return Get("s_mission_1");
    if (id == "stat_quantum_charge"_id) return Get("s_mission_2");
    if (id == "stat_stardust_tap"_id) return Get("s_mission_3");
    if (id == "stat_entropy"_id) return line("collect", "d_entropy");
    if (id == "stat_idea_this_sim"_id) return line("collect", "d_ideas");
    // An id that is no currency of this simulation gives no sentence, and GetCaption goes on with
    // the item's name.
    const Currency* currency = FindCurrency(GameScene::Simulation(), id.Id());
    if (!currency) return {};
    bool isSaved = mission.type == Mission::MissionType::Cost;
    bool hasName = !GameScene::IsEventScene();   // an event's currencies go by their signs
    if (hasName && !isSaved) return line("collect", currency->name);
    std::string target = !hasName ? GetCurrencyIconText(currency->type) : mission.hidden ? "???" : Get(currency->name);
    std::string_view action = !isSaved ? "collect" : GameScene::IsBeyond() ? "pay" : "save";
    return LocalizedUiText::Mission(action, target, forceNewline, false);
}

bool AreGeneratorsResearched() {
    const LTEData* event = EventRun::Playing();
    return event && event->missionsUnlockGenerators;
}

}   // namespace

// A photo mission goes by its count alone, even if it is marked complete. For the rest the mark
// settles it, so spending the items later doesn't undo a finished mission.
bool Mission::CheckCompleted() const {
    if (type == MissionType::Photo) return earned >= reqAmount;
    if (complete) return true;
    // Larger amounts go by what was earned, not owned: with 5 required and 3 earned, owning 10
    // doesn't complete it.
    if (reqAmount > 1 || Catalog::IsPrimaryInteractionMission(*this)) return earned >= reqAmount;
    // For an amount of 1 or less, owning the item is enough, whenever it was gained.
    return reqItem().owned() >= reqAmount || reqItem().dVar3 >= reqAmount;
}

// The order matters: glitches and statistics must be caught before the checks on the item's name,
// or they would get the general wording. The catalog must have a caption for each mission that it
// claims, as the result is dereferenced unchecked.
std::string Mission::GetCaption(bool forceNewline) const {
    if (Catalog::IsPrimaryInteractionMission(*this))
        return *Catalog::TryGetCaption(reqItemId.Id(), hidden, forceNewline);
    const ItemInfo& item = reqItem();
    if (item.category == CategoryType::GLITCH) return Get("mission_investigate_glitch");
    if (std::optional<std::string> caption = CaptionOfStatistic(*this, forceNewline)) return *caption;
    if (engine::Trim(item.DisplayName()).empty()) return Get("d_collect");

    std::string target = hidden ? "???" : item.DisplayName();
    if (item.category == CategoryType::DISPATCH) return Format("mission_dispatch_target", target);
    auto plain = [&](std::string_view action) { return LocalizedUiText::Mission(action, target, forceNewline, false); };
    switch (type) {
        case MissionType::Photo: return "<sprite=50> " + plain("photo");
        case MissionType::Cost: return plain("save");
        case MissionType::Rank: return plain("rank");
        // A progress bar is "research" in an event whose missions unlock generators, else
        // "collect". Other items leave the switch for the last line.
        case MissionType::Collect:
            if (item.nodeType == NodeType::PROGRESS_BAR)
                return plain(AreGeneratorsResearched() ? "research" : "collect");
            break;
        case MissionType::Spend: break;
    }
    return LocalizedUiText::Mission("collect", target, forceNewline, true);
}

const engine::Sprite* Mission::GetIcon() const {
    if (EventRun::Playing() && reqItemId == "stat_currency_event"_id) return EventRun::CurrencyIcon(0);
    if (EventRun::Playing() && reqItemId == "stat_currency_event_2"_id) return EventRun::CurrencyIcon(1);
    return Catalog::IsPrimaryInteractionMission(*this) ? Catalog::IconOf(reqItem()) : reqItem().icon();
}

MissionSaveData Mission::GetSaveData() const {
    return {.earned = earned,
            .active = active,
            .complete = complete,
            .collected = collected,
            .timeToComplete = timeToComplete};
}

void Mission::LoadSaveData(const MissionSaveData& data) {
    // NaN would fail each comparison with reqAmount and survive any addition, leaving the mission
    // stuck, so it restarts from 0.
    earned = std::isnan(data.earned) ? 0 : data.earned;
    active = data.active;
    complete = data.complete;
    collected = data.collected;
    timeToComplete = data.timeToComplete;
}

// Missions are stored by position, without their ids, so their order in the rank is part of the
// save format.
RankSaveData Rank::GetSaveData() const {
    RankSaveData data{.completed = completed, .collected = collected};
    for (const Mission& mission : missions) data.missions.push_back(mission.GetSaveData());
    return data;
}

void Rank::LoadSaveData(const RankSaveData& data) {
    completed = data.completed;
    collected = data.collected;
    // Copes with a list whose length has changed: with 5 missions and 3 saved, the last two keep
    // their present state; surplus saved entries are ignored.
    for (size_t i = 0; i < std::min(missions.size(), data.missions.size()); ++i)
        missions[i].LoadSaveData(data.missions[i]);
}

}   // namespace game
