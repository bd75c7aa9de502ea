/*
 * Reads the table of card slots and science packs, and sells the packs. Loaded() parses the text
 * file on its first call and hands out the same table from then on. A purchase takes the premium
 * price first, then gives the science, and reports last, so telemetry reads the bank after both
 * steps.
 */
#include "stores/rules/CardStoreTable.h"

#include "core/BySimulation.h"
#include "core/SimulationTraits.h"
#include "economy/Calculator.h"
#include "engine/base/EnumNames.h"
#include "engine/system/ContentFolder.h"
#include "engine/system/DataFile.h"
#include "items/ItemLiterals.h"
#include "online/rules/telemetry/Analytics.h"
#include "rewards/rules/Grants.h"

using namespace engine;

namespace game {

namespace {

CardStoreTable ReadCardStore() {
    CardStoreTable table;
    for (const DataNode& line : DataFile::Load(ContentFolder() / "tables/card_store.txt")) {
        // Looked up for each line, though only a pack line uses it. A pack whose simulation has no
        // known name falls through to the report at the end.
        std::optional<SimulationOrigin> simulation = MemberNamed<SimulationOrigin>(line.Word(1));
        if (line.Key() == "slots") {
            // Each word after the key is one slot, and any word but "free" makes a slot that isn't
            // free.
            for (size_t i = 1; i < line.Size(); ++i) table.isSlotFree.push_back(line.Word(i) == "free");
        } else if (line.Key() == "recent_ranks") {
            table.nRanks = line.Int(1);
        } else if (line.Key() == "pack" && simulation) {
            table.packs.push_back({*simulation, line.Int(2), line.Int(3)});
        } else {
            line.Report("the card store has no such thing");
        }
    }
    return table;
}

// Telemetry knows the packs by their sizes, and no others.
void Report(const SciencePack& pack) {
    using Names = std::map<int, const char*>;
    static const Names MUTAGEN = {{1000, Analytics::EVENT_RIDUVI_DINO_MUTA1000},
                                  {6500, Analytics::EVENT_RIDUVI_DINO_MUTA6500},
                                  {75000, Analytics::EVENT_RIDUVI_DINO_MUTA75000}};
    static const Names DARK_MATTER = {{750, Analytics::beyondPurchaseDarkMatter750},
                                      {4000, Analytics::beyondPurchaseDarkMatter4000},
                                      {25000, Analytics::beyondPurchaseDarkMatter25000}};
    // Static maps have fixed addresses, which is what lets a constexpr table point to them.
    constexpr BySimulation<const Names*> PACKS{.main = &MUTAGEN, .beyond = &DARK_MATTER};
    const Cry& bank = Calculator::bank();
    CurrencyType science = RunningTraits().cards.reportedScience;
    if (auto sold = (*PACKS)->find(pack.amount); sold != (*PACKS)->end()) {
        Analytics::LogSpendVirtualCurrency(CurrencyType::PREMIUM, pack.cost, bank.c, sold->second);
        Analytics::LogEarnVirtualCurrency(science, pack.amount, bank.e, sold->second);
    } else if (MUTAGEN.contains(pack.amount)) {   // the Beyond once sold packs of these sizes, too
        // A size of 6500 is named DM_IAP6500 here, and only the earning is logged. A size that is
        // in neither map logs nothing.
        Analytics::LogEarnVirtualCurrency(science, pack.amount, bank.e, fmt::format("DM_IAP{}", pack.amount));
    }
}

}   // namespace

const CardStoreTable& CardStoreTable::Loaded() {
    static const CardStoreTable table = ReadCardStore();
    return table;
}

bool SciencePack::Buy() const {
    // The payment is the one step whose result is tested, so it has to stand before everything
    // that gives something.
    if (!Calculator::BuyPrice(Cry::MakeC(cost))) return false;
    Grants::GiveMoney(Cry::MakeE(amount));
    // The pointer may be null, and then this step is skipped.
    if (const ItemInCode* all = RunningTraits().cards.allScience) (*all)->ModifyOwned(amount);
    Report(*this);
    return true;
}

}   // namespace game
