/*
 * Takes back the purchases of the reality engine: it charges the price, empties the research
 * chips, brings each item that RespecFilter lets through down to zero and pays back what it cost.
 * The number of respecs is kept as text in the save's custom variables and decides whether the
 * next one is free. ResetAscension depends on its order, from the payment to the final save.
 */
#include "prestige/rules/RealityEngineRespec.h"

#include <charconv>

#include "chamber/semblance/rules/SemblanceSuggestion.h"
#include "economy/Calculator.h"
#include "items/ItemLiterals.h"
#include "level/rules/PlayerLevel.h"
#include "prestige/rules/AscensionCanisters.h"
#include "prestige/rules/ResearchChips.h"
#include "save/SaveFile.h"
#include "save/SaveSystem.h"

namespace game {

constexpr const char* KEY_RESPEC_COUNT = "respecCount";

// The text must be a number from end to end, or the count is 0. A number too large for an int
// gives 0 as well, since from_chars then leaves count untouched.
int RealityEngineRespec::GetRespecCount() {
    const std::string* text = SaveSystem::save().customVars.Find(KEY_RESPEC_COUNT);
    if (!text) return 0;
    int count = 0;
    const char* end = text->data() + text->size();
    return std::from_chars(text->data(), end, count).ptr == end ? count : 0;
}

bool RealityEngineRespec::IsOpen() { return PlayerLevel::currentLevel() >= simLvlReq; }

Cry RealityEngineRespec::Price() {
    Cry price;
    if (GetRespecCount() > 0) price.c = riduviCost;
    return price;
}

bool RealityEngineRespec::MayBeTakenBack(std::string_view id) {
    constexpr std::string_view KEPT[] = {"a_neutrino_relic"_id,
                                         "achievement_ai"_id,
                                         "achievement_terraform"_id,
                                         "a_entrobit_compiler"_id,
                                         "achievement_self_assembly"_id,
                                         "a_ideabit_compiler"_id,
                                         "achievement_mind_upload"_id,
                                         "achievement_singularity"_id,
                                         "achievement_reality_machine"_id,
                                         "a_ascension"_id};
    return std::ranges::count(KEPT, id) == 0;
}

bool RealityEngineRespec::RespecFilter(const ItemInfo& item) {
    // These are looked for anywhere in the id, so an id that has more text before or after them is
    // kept too.
    constexpr std::array KEPT = {"a_free", "a_varadodiz_drip_unlock"_id, "a_varadodiz_speed", "a_varadodiz_capacity"};
    return item.category == CategoryType::ASCENSION && !item.type.starts_with("store_riduvi") &&
           MayBeTakenBack(item.type) &&
           std::ranges::none_of(KEPT, [&](const char* word) { return item.type.find(word) != std::string::npos; });
}

bool RealityEngineRespec::ResetAscension() {
    // The price is paid before the refund arrives, so the refund can't help to pay for it.
    if (!IsOpen() || !Calculator::BuyPrice(Price())) return false;
    ResearchChips::ResetPlayerUpgrades();
    Cry refund;
    for (auto& [id, item] : ItemInfo::items()) {
        if (!RespecFilter(*item)) continue;
        // A module has no cap: it is paid for when it is unlocked, and activated for free.
        int paid = std::min(item->OwnedInt(), std::max(item->GetPurchaseCap(), 1));
        // Refunds one by one, since each price was rounded by itself.
        for (int left = paid - 1; left >= 0; --left) {
            // The cost is read at the lowered count: with 3 paid, the prices at 2, 1 and 0 owned
            // are added up.
            item->SetOwned(left);
            refund = refund + item->cost();
        }
    }
    Calculator::GivePayment(refund);
    ItemInfo::InvalidateCaches();
    Calculator::CallOnUpdate();
    // Some chips come from modules that may just have been taken back, so they are counted after
    // the loop.
    ResearchChips::SyncBonusLevelPoints();
    AscensionCanisters::UpdateBankTotals();
    SemblenceSuggestion::Init();
    // The clamp treats a negative count as 0, and keeps the addition from overflowing at the
    // largest int.
    int count = std::clamp(GetRespecCount(), 0, std::numeric_limits<int>::max() - 1) + 1;
    SaveSystem::save().customVars.Set(KEY_RESPEC_COUNT, fmt::to_string(count));
    SaveSystem::SaveGame();
    return true;
}

}   // namespace game
