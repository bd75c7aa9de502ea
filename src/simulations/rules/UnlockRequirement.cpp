/*
 * Works out what an item still needs and how far the player has come. PreviewInfo::Of turns the
 * item's direct needs into requirements, and ProcessReqs adds to each unmet one the whole chain of
 * needs beneath it. CalculatePercentage then averages their shares. The complete flags are a
 * snapshot, so ProcessReqs has to run again after amounts change.
 */
#include "simulations/rules/UnlockRequirement.h"

#include "engine/base/Text.h"
#include "items/ItemLiterals.h"
#include "text/LocalizedUiText.h"

namespace game {

using LocalizedUiText::Get;

namespace {

UnlockRequirement RequirementOf(const RequiredInfoParam& need) {
    // The player must own more than reqNeed: a reqNeed of 4 asks for 5.
    return {.reqKey = need.reqInfo->type, .count = int(need.reqNeed) + 1, .info = need.reqInfo};
}

bool IsReal(const RequiredInfoParam& need) { return need.reqInfo && !need.reqInfo->IsErrorItem(); }

// Adds all that an item needs, each need once. A need stands before its own needs.
void FindAllReqs(const ItemInfo& item, std::vector<UnlockRequirement>& found) {
    for (const RequiredInfoParam& need : item.reqInfos()) {
        if (!IsReal(need) || std::ranges::count(found, need.reqInfo->type, &UnlockRequirement::reqKey) > 0) continue;
        // Added before its own needs are searched, so that the check above also ends a circle of
        // needs.
        found.push_back(RequirementOf(need));
        FindAllReqs(*need.reqInfo, found);
    }
}

}   // namespace

// Owning 3 of 5 gives 0.6. Without an item to count, an unmet requirement stands at 0.
double UnlockRequirement::Share() const {
    return complete || count < 1 ? 1 : info ? std::clamp(info->owned() / count, 0.0, 1.0) : 0;
}

double UnlockRequirement::GetProportionalPercent() const {
    if (complete || additionalReqs.empty()) return Share();
    double done = 0;
    for (const UnlockRequirement& step : additionalReqs) done += step.Share();
    // The extra place is the requirement itself, which is still unmet: steps of 1, 0.5 and 0 give
    // 1.5 / 4 = 0.375, and even with all steps done the result stays below 1.
    return done / double(additionalReqs.size() + 1);
}

std::string UnlockRequirement::GetCaption(bool hideName, bool forceNewline) const {
    static const std::map<std::string_view, const char*> OF_GARDENS = {
        {"item_sponge"_id, "garden_research_sponge"},
        {"item_lizard"_id, "garden_research_tetrapod"},
        {"item_brain_50"_id, "garden_research_first_idea"}};
    auto caption = [&](std::string_view action) {
        return LocalizedUiText::Mission(action, hideName || !info ? "???" : info->DisplayName(), forceNewline, false);
    };
    if (reqKey == "stat_rankup"_id) return Get("d_trait");
    if (reqKey == "stat_total_player_level"_id) return Get("w_level");
    if (reqKey == "gs_rock_click"_id || reqKey == "gs_beyond_click"_id || reqKey == "gs_explore_click"_id)
        return caption("tap");
    if (count < 1) return caption("collect");

    auto own = OF_GARDENS.find(reqKey);
    std::string text = own != OF_GARDENS.end() && !hideName && !forceNewline ? Get(own->second) : "";
    return engine::Trim(text).empty() ? caption("research") : text;   // a translation may be blank
}

PreviewInfo PreviewInfo::Of(const std::string& itemId, std::string blurb) {
    PreviewInfo preview{.blurb = std::move(blurb), .unlockFocusTarget = itemId};
    if (const ItemInfo* item = ItemInfo::FindItemOrNull(itemId)) {
        for (const RequiredInfoParam& need : item->reqInfos())
            if (IsReal(need)) preview.reqs.push_back(RequirementOf(need));
    }
    preview.ProcessReqs();
    return preview;
}

void PreviewInfo::ProcessReqs() {
    for (UnlockRequirement& req : reqs) {
        req.info = ItemInfo::FindItem(req.reqKey);
        req.complete = req.info->owned() >= req.count;
        // Cleared first, so that a repeated call doesn't pile up old steps.
        req.additionalReqs.clear();
        if (!req.complete) FindAllReqs(*req.info, req.additionalReqs);
    }
}

int PreviewInfo::CountComplete() const { return int(std::ranges::count_if(reqs, &UnlockRequirement::complete)); }

int PreviewInfo::CalculatePercentage() const {
    // Offsets the error of floating point before int cuts off the fraction: a share of 0.29 times
    // 100 comes out just below 29 and would show as 28.
    constexpr double ROUNDING = 1e-6;
    double sum = 0;
    for (const UnlockRequirement& req : reqs) sum += req.GetProportionalPercent();
    return reqs.empty() ? 100 : int(100 * sum / double(reqs.size()) + ROUNDING);
}

}   // namespace game
