/*
 * Builds an item's name, description and explanation from localized terms. DisplayName and
 * Description keep their results in the item's caches, together with the version of the
 * localization they came from, and translate again when that version changes. Achievements split
 * one text at a star: the story goes to Description, the rest to Explanation. Explanation itself
 * is worked out at each call.
 */
#include "core/Constants.h"
#include "items/AchievementTable.h"
#include "items/ItemCaches.h"
#include "items/ItemDefs.h"
#include "text/LocalizedCase.h"
#include "text/LocalizedStoreUpgradeText.h"
#include "text/LocalizedUiText.h"

namespace game {

using LocalizedUiText::Format;
using LocalizedUiText::Get;

namespace {

// True for "" as well, since the search then finds nothing.
bool IsBlank(std::string_view text) { return text.find_first_not_of(" \t\n") == text.npos; }

std::string TranslatedName(const ItemInfo& item) {
    const std::string& key = item.UseDisplayType();
    // A linked title wins over the other sources, and only this route capitalizes the first
    // letter.
    if (const std::string* term = ItemDefs::LinkedItemTitleTerms().Find(key))
        return LocalizedCase::CapitalizeFirstLocalized(Get(*term));
    // Series are looked up by the item's own type, while the other lookups here use the display
    // type.
    const auto* series = item.category == CategoryType::ASCENSION ? ItemDefs::FindAscensionTitle(item.type) : nullptr;
    if (!series) {
        const std::string* brought = ItemDefs::LinkedStoreEffects().Find(key);
        // The name from a linked store effect is used only if the item's own term has no text.
        return brought && Get(key).empty() ? Get(*brought) : Get(key);
    }
    return series->suffixString.empty() ? Get(series->prefixString)
                                        : Get(series->prefixString) + " " + series->suffixString;
}

// Achievements tell a story and then, after a star, what they were given for.
constexpr char STAR = '*';

std::string TranslatedDescription(const ItemInfo& item) {
    if (item.category == CategoryType::STAT) return "";
    if (item.category == CategoryType::GLITCH) return Get("w_glitch_unrendered");
    // The reality engine explains its upgrades by what they do.
    bool isExplained = item.category == CategoryType::ASCENSION && !item.effects.empty();
    // An explained upgrade starts with an empty text, which the blank test below turns into
    // item.description.
    std::string term = item.UseDisplayType() + "_desc", text = isExplained ? "" : Get(term);
    // Testers read the next version of a text, where there is one.
    bool isTester = Constants::mode() == APPLICATION_MODE::ALPHA || Constants::mode() == APPLICATION_MODE::DEBUG;
    const std::string* next = isTester && !isExplained ? localization().Find(term + "_new") : nullptr;
    // Replaces a filled text too. If the new version is blank, item.description takes over.
    if (next) text = *next;
    if (IsBlank(text)) return IsBlank(item.description) ? "" : LocalizedUiText::GetOrWords(item.description);
    // "Story*Goal" becomes "Story", and Explanation answers "Goal". Without a star, find gives
    // npos and the whole text stays.
    if (item.category == CategoryType::ACHIEVEMENT) text = text.substr(0, text.find(STAR));
    // These achievements are told by a guest.
    return item.ContainsMetaTag(MetaTag::ACHIEVEMENT_NARRATOR) ? text + "\n" + Get("ui_narrator_name") : text;
}

// What the achievement asks for, as a text; "" unless that is enough of one thing.
std::string GoalText(const AchievementRow* row) {
    if (!row || row->items.size() != 1) return "";
    // A lambda, so that the item is looked up only for goals that mention its name.
    auto name = [&] { return ItemInfo::FindItem(row->items.front()).DisplayName(); };
    switch (row->asks) {
        case AchievementRow::Asks::Owned: return Format("achievement_goal_owned", name(), row->amount);
        case AchievementRow::Asks::Rank: return Format("achievement_goal_rank", name(), row->amount);
        case AchievementRow::Asks::Finished: return Format("achievement_goal_finished", name());
        default: return "";
    }
}

}   // namespace

const std::string& ItemInfo::DisplayName() const {
    // Only the version is compared, so a later change of the title isn't seen until the
    // localization changes. The reference returned points into the cache, whose text is then
    // overwritten.
    if (caches->nameVersion != localization().Version()) {
        caches->nameVersion = localization().Version();
        caches->displayName = TranslatedName(*this);
        if (IsBlank(caches->displayName)) caches->displayName = title;
    }
    return caches->displayName;
}

std::string ItemInfo::Description() const {
    // Asked before the cache, so these texts are made anew at each call and aren't stored here.
    if (LocalizedStoreUpgradeText::AppliesTo(*this)) return LocalizedStoreUpgradeText::Description(*this);
    if (caches->descriptionVersion != localization().Version()) {
        caches->descriptionVersion = localization().Version();
        caches->description = TranslatedDescription(*this);
    }
    return caches->description;
}

// For an achievement, what follows the star comes first, even if that is empty, and then a goal
// made from its table row. With neither, it ends at the "_effect" term like other items.
std::string ItemInfo::Explanation() const {
    if (category == CategoryType::ACHIEVEMENT) {
        const std::string& story = Get(UseDisplayType() + "_desc");
        if (size_t star = story.find(STAR); star != story.npos) return story.substr(star + 1);
        if (std::string goal = GoalText(AchievementTable().Find(type)); !goal.empty()) return goal;
    }
    return Get(UseDisplayType() + "_effect");
}

}   // namespace game
