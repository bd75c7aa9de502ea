#include "stores/rules/Artifacts.h"

#include "core/GameScene.h"
#include "economy/Calculator.h"
#include "economy/UpgradeStatsManager.h"
#include "items/ItemDefs.h"
#include "items/ItemLiterals.h"
#include "items/StoreUpgradeCatalog.h"
#include "missions/rules/PrimaryMissionInteractionProgress.h"
#include "online/rules/telemetry/Analytics.h"
#include "save/SaveSystem.h"
#include "simulations/rules/Worlds.h"
#include "stores/rules/StoreTable.h"
#include "text/CurrencyTexts.h"
#include "text/LocalizedUiText.h"
#include "text/ReadableNumbers.h"
#include "text/TextEdits.h"

namespace game {

using enum MetaTag;
using LocalizedUiText::Format;
using LocalizedUiText::Get;

static bool Has(const ItemInCode& item) { return item.OrNull() && item->OwnsAnyAmountOf(); }

ItemInfo& Artifacts::GetDurireItemInfo() { return *"stat_durire"_item; }

bool Artifacts::AreLogitsUnlocked() { return Has("stat_doobers_unlocked"_item); }

std::string Artifacts::WhatLogitsAreFor() {
    if (AreLogitsUnlocked()) return "";
    const WorldGate& gate = WorldGate::Of(SimulationOrigin::Event);
    std::string name = Get("w_logit_store"), left = gate.WhatIsLeft();
    if (gate.IsBehindLevel()) name += fmt::format(" ({})", Format("w_level_number", gate.RequiredLevel()));
    return name + "\n" + Get("w_logit_store_note") + (left.empty() ? "" : "\n" + left);
}

// -- The shelves

std::optional<SimulationOrigin> Artifacts::OriginOf(const ItemInfo& item) {
    const auto& origins = StoreTable::Loaded().logitOrigins;
    if (auto found = origins.find(item.type); found != origins.end()) return found->second;
    const auto& opened = StoreUpgradeCatalog::GetUnlocks(item.type);
    return opened.empty() ? std::nullopt : std::optional(opened.front()->origin);
}

static bool IsSound(const ItemInfo& item) {
    return item.ContainsMetaTag(STORE_SOUNDPACK) || item.ContainsMetaTag(STORE_SOUND_OTHER) ||
           item.ContainsMetaTag(STORE_JUKEBOX_PACK);
}

std::optional<Artifacts::Section> Artifacts::SectionOf(const ItemInfo& item) {
    if (item.category != CategoryType::STORE) return {};
    if (IsArtifact(item)) {
        if (OriginOf(item) == SimulationOrigin::Dinosaurs) return Section::Dinosaurs;
        return OriginOf(item) == SimulationOrigin::Beyond ? Section::Beyond : Section::Primary;
    }
    if (item.ContainsMetaTag(STORE_PROFILE_ICON)) return Section::Profile;
    if (item.ContainsMetaTag(STORE_COSMETIC)) return Section::Cosmetic;
    if (IsSound(item)) return Section::Sound;
    if (item.ContainsMetaTag(STORE_NANOBOT_SKIN)) return Section::NanobotSkin;
    return {};
}

bool Artifacts::IsSectionOpen(Section section) {
    switch (section) {
        case Section::Dinosaurs: return Has("achievement_dinosaur"_item);
        case Section::Beyond: return Has("achievement_beyond"_item);
        case Section::NanobotSkin: return Has("a_nanobot_0"_item);
        default: return true;
    }
}

static bool IsPieUnlocked() { return engine::clocks().Local() >= engine::TimePoint::Date(2026, 3, 14); }

static bool IsExcludedInThisRelease_MainSim(std::string_view key) {
    return key == "store_fusion_reactor"_id || key == "store_climate_stabilization"_id;
}

// Some entries wait for a later version or a date, and some are only ever given.
static bool IsWithheld(const ItemInfo& item) {
    if (IsExcludedInThisRelease_MainSim(item.type)) return true;
    if (item.type == "store_icon_pi_pie"_id) return !IsPieUnlocked();
    if (item.type == "store_cos_earth_gold"_id) return !item.OwnsAnyAmountOf();
    auto lockLevel = std::ranges::find(item.required, "primary_lock_level"_id, &Req::id);
    return ItemDefs::IsGrantOnlyProfileIcon(item.type) || (lockLevel != item.required.end() && !lockLevel->OpensLock());
}

std::vector<ItemInfo*> Artifacts::Listed(bool isCubeStore) {
    std::vector<ItemInfo*> listed;
    for (const auto& [id, item] : ItemInfo::items()) {
        bool isOfThisStore = isCubeStore ? item->baseCost.c >= 1 : !CostsVaradodiz(*item);
        if (isOfThisStore && SectionOf(*item) && !IsWithheld(*item)) listed.push_back(item);
    }
    std::ranges::reverse(listed);
    std::ranges::stable_sort(listed, {}, &ItemInfo::GetRequiredSimScore);
    return listed;
}

// -- One item

bool Artifacts::CanBeWorn(const ItemInfo& item) {
    return SectionOf(item) && !IsArtifact(item) && !item.ContainsMetaTag(STORE_PROFILE_ICON) &&
           !item.ContainsMetaTag(STORE_JUKEBOX_PACK);
}

std::string Artifacts::GetStoreItemCatigoryText(const ItemInfo& item) {
    const char* term = item.ContainsMetaTag(STORE_COSMETIC)       ? "w_cosmetic"
                       : IsSound(item)                            ? "w_sound"
                       : item.ContainsMetaTag(STORE_NANOBOT_SKIN) ? "w_nanobots"
                       : item.ContainsMetaTag(STORE_PROFILE_ICON) ? "w_profile"
                       : IsArtifact(item)                         ? "w_artifact"
                                                                  : nullptr;
    if (!term) return "error";
    return Utility::CapitalizeFirstLetter(LocalizedUiText::Get(term));
}

// A price in logits stands in the slot of entropy.
static double PriceOf(const ItemInfo& item) {
    return std::floor(Artifacts::CostsVaradodiz(item) ? item.baseCost.c : item.baseCost.a.ToDouble());
}

std::string Artifacts::PriceText(const ItemInfo& item, std::string_view between) {
    return fmt::format("{}{}{}", CostsVaradodiz(item) ? riduviText : logitCurrencyText, between,
                       MakeReadableNumber(PriceOf(item), {.compact = true}));
}

bool Artifacts::CanAfford(const ItemInfo& item) {
    return (CostsVaradodiz(item) ? Calculator::bank().c : GetDurireItemInfo().owned()) >= PriceOf(item);
}

bool Artifacts::IsLocked(const ItemInfo& item) { return !std::ranges::all_of(item.required, &Req::OpensLock); }

bool Artifacts::ShowsLock(const ItemInfo& item) {
    if (item.OwnsAnyAmountOf() || !IsLocked(item)) return false;
    return !item.HasSimLevelReq() || !item.required.front().OpensLock();
}

struct LevelKind {
    std::string_view id;
    SimulationOrigin simulation;
    const char* term;
};
static const LevelKind* LevelKindOf(const Req& req) {
    static constexpr LevelKind KINDS[] = {
        {"stat_total_player_level"_id, SimulationOrigin::MainSimulation, "w_reach_research_lvl_x"},
        {"stat_dino_rank"_id, SimulationOrigin::Dinosaurs, "w_reach_meso_rank_x"},
        {"stat_beyond_rank"_id, SimulationOrigin::Beyond, "w_reach_beyond_rank_x"}};
    auto found = std::ranges::find(KINDS, req.id, &LevelKind::id);
    return found == std::end(KINDS) ? nullptr : found;
}

std::optional<Artifacts::Level> Artifacts::LevelOf(const ItemInfo& item) {
    for (const Req& req : item.required) {
        if (const LevelKind* kind = LevelKindOf(req))
            return Level{kind->simulation, req.need + 1, ItemInfo::FindItem(req.id).owned()};
    }
    return {};
}

bool Artifacts::IsNameHidden(const ItemInfo& item) {
    constexpr double HiddenNameSimScoreGap = 20;
    std::optional<Level> level = LevelOf(item);
    return ShowsLock(item) && level && level->required - level->current >= HiddenNameSimScoreGap;
}

ItemInfo* Artifacts::GetArtifactNodeInCurrentScene(const ItemInfo& item) {
    for (const ItemDefinition* node : StoreUpgradeCatalog::GetUnlocks(item.type)) {
        if (node->IsSoldInTree() && node->origin == GameScene::Simulation())
            return ItemInfo::FindItemOrNull(node->type);
    }
    return nullptr;
}

ItemInfo* Artifacts::MissingFor(const ItemInfo& node) {
    for (const RequiredInfoParam& req : node.reqInfos()) {
        if (req.reqInfo && IsArtifact(*req.reqInfo) && !req.OpensLock() && !IsWithheld(*req.reqInfo))
            return req.reqInfo.Get();
    }
    return nullptr;
}

// -- Buying and wearing

void Artifacts::AdjustVariants(const ItemInfo& item) {
    if (!IsWorn(item)) return;
    for (const StoreTable::Ids& group : StoreTable::Loaded().variants) {
        if (!group.contains(item.type)) continue;
        for (const std::string& id : group) {
            ItemInfo* other = ItemInfo::FindItemOrNull(id);
            if (other && other != &item && IsWorn(*other)) other->SetOwned(DurireCount_Disabled);
        }
    }
}

Artifacts::Outcome Artifacts::Buy(ItemInfo& item) {
    if (item.owned() != DurireCount_NotOwned || IsLocked(item) || IsWithheld(item)) return Outcome::NotForSale;
    if (!CanAfford(item)) return Outcome::TooDear;
    double price = PriceOf(item);
    if (CostsVaradodiz(item)) {
        if (!Calculator::BuyPrice(Cry::MakeC(price))) return Outcome::TooDear;
        Analytics::LogSpendVirtualCurrency(CurrencyType::PREMIUM, price, Calculator::bank().c, item.type);
    } else {
        ItemInfo& logits = GetDurireItemInfo();
        logits.ModifyOwned(-price);
        PrimaryMissionInteractionProgress::CreditLogitsSpent(price);
        Analytics::SetLogitsUserProp(logits.owned());
        Analytics::LogSpendVirtualCurrency(CurrencyType::LOGIT, price, logits.owned(), item.type);
    }
    item.SetOwned(DurireCount_Enabled);
    AdjustVariants(item);
    upgradeStats().MarkStale();   // one upgrade counts customisations
    SaveSystem::SaveGame();
    OnCosmeticChange.Raise(item);
    Calculator::CallOnUpdate();
    return Outcome::Bought;
}

void Artifacts::ToggleWorn(ItemInfo& item) {
    if (!CanBeWorn(item) || !item.OwnsAnyAmountOf()) return;
    item.SetOwned(IsWorn(item) ? DurireCount_Disabled : DurireCount_Enabled);
    AdjustVariants(item);
    OnCosmeticChange.Raise(item);
    SaveSystem::SaveGame();
}

// -- The confirmation

ItemInfo* Artifacts::RequiredTile(const ItemInfo& item) {
    return item.required.size() > 1 ? item.required[1].GetMatchedId() : nullptr;
}

std::vector<Artifacts::Offer> Artifacts::OffersFor(const ItemInfo& item) {
    using enum Offer;
    bool isOwned = item.OwnsAnyAmountOf(), isLocked = IsLocked(item);
    std::optional<SimulationOrigin> origin = OriginOf(item);
    if (GetArtifactNodeInCurrentScene(item)) {
        if (!isOwned && !isLocked) return {Buy, ViewNode};
        return {isOwned || !RequiredTile(item) ? ViewNode : ViewRequired};
    }
    if (origin && origin != GameScene::Simulation()) return {Move};
    if (isOwned) return {};
    if (!isLocked) return {Buy};
    if (item.ContainsMetaTag(STORE_JUKEBOX_PACK)) return {ViewJukebox};
    return RequiredTile(item) ? std::vector{ViewRequired} : std::vector<Offer>();
}

std::vector<Artifacts::Prerequisite> Artifacts::PrerequisitesOf(const ItemInfo& item) {
    std::optional<SimulationOrigin> origin = OriginOf(item);
    if (origin ? origin != GameScene::Simulation() : !IsLocked(item)) return {};
    std::vector<Prerequisite> rows;
    for (const Req& req : item.required) {
        if (req.id == "primary_lock_level"_id) continue;
        const LevelKind* level = LevelKindOf(req);
        std::string name = level ? "" : ItemInfo::FindItem(req.id).DisplayName();
        bool isFirst = origin && &req == &item.required.front();
        rows.push_back({level     ? Format(level->term, req.need + 1)
                        : isFirst ? name
                                  : Format("w_unlock_x", Utility::Highlighted(name)),
                        !req.OpensLock()});
    }
    return rows;
}

// -- What all owned items give together

Artifacts::Boosts Artifacts::CombinedBoosts(bool isCubeStore) {
    using enum EffectMetaType;
    Boosts all;
    for (const ItemInfo* item : Listed(isCubeStore)) {
        if (!item->OwnsAnyAmountOf() || SectionOf(*item) != Section::Primary) continue;
        for (const ItemDefinition* node : StoreUpgradeCatalog::GetUnlocks(item->type)) {
            const ItemInfo* live = ItemInfo::FindItemOrNull(node->type);
            for (const auto& [id, production, type] : live ? live->effects : node->effects) {
                bool isBoth = type == ENTROPY_AND_IDEA_MULT;
                if (type == SIMULATION_SPEED || id == "effect_game_speed"_id) all.speed *= production + 1;
                if (isBoth || type == ENTROPY_MULT || id == "effect_entropy_mult"_id) all.entropy *= production + 1;
                if (isBoth || type == IDEA_MULT || id == "effect_idea_mult"_id) all.ideas *= production + 1;
            }
        }
    }
    return all;
}

double Artifacts::GetCosmeticSimulationSpeed() {
    if (!GameScene::IsMainSim()) return 1;
    const auto& sources = upgradeStats().Details(Stat::SimulationSpeed);
    auto capacitor = std::ranges::find(sources, "a_prize_capacitor_idea_1"_item.OrNull(), &UpgradeDetails::item);
    return capacitor == sources.end() ? 1 : capacitor->TotalValue.ToDouble();
}

}   // namespace game
