#include "beyond/rules/BeyondLists.h"

#include "items/ItemLiterals.h"

namespace game {

using enum MetaTag;

static bool IsOfKuiperList(const ItemInfo& item) {
    static constexpr const char* IDS[] = {
        "s_sedna"_id,     "s_eris"_id,        "s_alpha_centauri"_id, "s_hale_bopp"_id,  "s_heliosphere"_id,
        "s_planet_x"_id,  "s_kuiper_belt"_id, "s_halley"_id,         "s_haumea"_id,     "s_pluto"_id,
        "s_shoemaker"_id, "s_makemake"_id,    "s_oort_cloud"_id,     "s_comet_field"_id};
    return std::ranges::count(IDS, item.type) > 0;
}

BeyondList& BeyondList::Of(Section section) {
    using enum Section;
    static BeyondList lists[] = {BeyondList(Celestial),     BeyondList(Kuiper),     BeyondList(Sentience),
                                 BeyondList(Intergalactic), BeyondList(LateTrophy), BeyondList(Trophy)};
    return lists[size_t(section)];
}

bool BeyondList::Belongs(const ItemInfo& item, Section section) {
    constexpr float FIRST_GALAXY = 63, FIRST_LATE_TROPHY = 84;   // places in the items' sort order
    if (item.category == CategoryType::STAT || item.origin != SimulationOrigin::Beyond) return false;
    bool isBar = item.nodeType == NodeType::PROGRESS_BAR, isTrophy = item.category == CategoryType::TROPHY;
    bool isAmongStars = isBar && item.ContainsMetaTag(BEYOND_SENTIENCE);
    switch (section) {
        case Section::Celestial: return isBar && item.ContainsMetaTag(BEYOND_CELESTIAL) && !IsOfKuiperList(item);
        case Section::Kuiper: return IsOfKuiperList(item);
        case Section::Sentience: return isAmongStars && item.customSortOrder < FIRST_GALAXY;
        case Section::Intergalactic: return isAmongStars && item.customSortOrder >= FIRST_GALAXY;
        case Section::LateTrophy: return isTrophy && item.customSortOrder >= FIRST_LATE_TROPHY;
        case Section::Trophy: break;
    }
    return isTrophy && item.nodeType != NodeType::NONE && !item.ContainsMetaTag(BEYOND_CONSTELLATION);
}

bool BeyondList::IsShown(const ItemInfo& item) const {
    bool isHad = item.category == CategoryType::TROPHY && item.OwnsAnyAmountOf();
    return !isHad && StoreList::IsShown(item);
}

void BeyondList::OnListed() {
    Items order = Entries();
    if (section <= Section::Kuiper)
        std::ranges::stable_sort(order, std::greater(), [](const auto& item) { return item->customSortOrder; });
    else std::ranges::reverse(order);
    SetOrder(std::move(order));
}

}   // namespace game
