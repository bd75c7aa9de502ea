/*
 * Keeps won prizes in the save until their shows are over, and brings them back on a later visit.
 * Writing joins the entries in kept with the prizes that wait in PrizeQueue, each marked with its
 * simulation. Reading fills kept, and ShowAgain moves the entries of the running simulation from
 * there to the queue, while the others stay. An entry is thus in one of the two places at a time,
 * and isn't written twice.
 */
#include "rewards/rules/UnseenBoxes.h"

#include "core/GameScene.h"
#include "engine/base/Log.h"
#include "engine/net/Json.h"
#include "items/ItemInfo.h"
#include "rewards/rules/PrizeQueue.h"
#include "save/SavedValue.h"

using namespace engine;

namespace game {

namespace {

constexpr const char* KEY = "unseenBoxes";

Json Written(const std::vector<CardAward>& awards) {
    Json::Array list;
    for (const CardAward& award : awards) {
        // An award without an item has no id by which it could be found again, so it is left out.
        if (award.info)
            list.push_back(Json::Object{{"id", award.info->type},
                                        {"count", award.quantity},
                                        {"bonus", award.isBonus},
                                        {"before", award.copiesBefore}});
    }
    return list;
}

Json Written(const std::vector<Cry>& currencies) {
    Json::Array list;
    for (const Cry& amount : currencies) {
        Json::Array slots;
        // The amounts are written without names, in the order of FIELDS. A change of that order
        // would put saved amounts into other slots.
        for (Cry::FieldSelector slot : Cry::FIELDS) slots.push_back(SaveText(amount.GetField(slot)));
        list.push_back(slots);
    }
    return list;
}

std::vector<CardAward> ReadAwards(const Json& list) {
    std::vector<CardAward> awards;
    for (const Json& award : list.Elements()) {
        // A card that the game no longer knows is dropped, and the rest of the list is still read.
        if (ItemInfo* card = ItemInfo::FindItemOrNull(award["id"].Text()))
            awards.push_back({.info = card,
                              .quantity = award["count"].Int(),
                              .isBonus = award["bonus"].Bool(),
                              .copiesBefore = award["before"].Int()});
    }
    return awards;
}

std::vector<Cry> ReadCurrencies(const Json& list) {
    std::vector<Cry> currencies;
    for (const Json& amount : list.Elements()) {
        Cry& read = currencies.emplace_back();
        // The shorter of the two lists sets the end: if 5 amounts were saved and there are 7
        // fields, the last two keep their initial value.
        for (size_t slot = 0; slot < std::min(amount.Elements().size(), Cry::FIELDS.size()); ++slot)
            read.SetField(Cry::FIELDS[slot],
                          SaveFileParserUtil::ConvertSavePairToBigDouble(KEY, amount.Elements()[slot].Text()));
    }
    return currencies;
}

class SavedBoxes final : public SavedValueBase {
public:
    SavedBoxes() : SavedValueBase(KEY) {}

    Json::Array kept;   // those of other simulations, and of this one until they are shown

private:
    void Read(const std::string* text) override {
        // Cleared first, so that a missing or broken text leaves no boxes of an earlier load
        // behind.
        kept.clear();
        try {
            if (text) kept = Json::Parse(*text).value_or(Json()).Elements();
        } catch (const JsonError& fault) {
            LogWarning("The boxes that were won can't be shown again: {}", fault.what());
        }
    }
    std::string Write() const override {
        Json::Array all = kept;
        // The queue still holds the prize that is being shown, so one whose show is cut short
        // comes again.
        for (const PrizeQueue::Prize& prize : PrizeQueue::AllWaiting()) {
            // The simulation and the kind are saved as numbers, so members of these enumerations
            // must keep their values: a Card is 1 in old saves too.
            all.push_back(Json::Object{{"simulation", int(GameScene::Simulation())},
                                       {"kind", int(prize.kind)},
                                       {"id", prize.id},
                                       {"count", prize.count},
                                       {"currencies", Written(prize.won.currencies)},
                                       {"cards", Written(prize.won.cards)},
                                       {"fragments", Written(prize.won.fragments)}});
        }
        return Json(all).ToString();
    }
} boxes;

}   // namespace

void UnseenBoxes::ShowAgain() {
    // The list is taken out of kept before the loop, because the loop puts the entries of other
    // simulations back into it.
    for (const Json& box : std::exchange(boxes.kept, {})) {
        try {
            if (SimulationOrigin(box["simulation"].Int()) != GameScene::Simulation()) {
                boxes.kept.push_back(box);
                continue;
            }
            PrizeQueue::Prize prize{
                .kind = PrizeQueue::Prize::Kind(box["kind"].Int()),
                .id = box["id"].Text(),
                .count = box["count"].Int(),
                .won = {ReadCurrencies(box["currencies"]), ReadAwards(box["cards"]), ReadAwards(box["fragments"])}};
            bool isCard = prize.kind == PrizeQueue::Prize::Kind::Card;
            // A card prize whose card was dropped in reading has nothing to show. A box is shown
            // even if some of its cards are gone.
            if (!isCard || !prize.won.cards.empty()) PrizeQueue::ShowAgain(std::move(prize));
        } catch (const JsonError& fault) {
            // The catch is inside the loop, so a broken entry is lost alone and those behind it
            // are still shown.
            LogWarning("A box that was won can't be shown again: {}", fault.what());
        }
    }
}

}   // namespace game
