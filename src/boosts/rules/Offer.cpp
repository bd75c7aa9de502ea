/*
 * Reads the table of offers into one vector per place where offers are shown. LISTS drives both
 * the reading and the shop's catalogue, so a new list needs a member of OfferLists and a row
 * there. Read finds each list by its key, turns its rows into offers and fills up short lists; All
 * does this once and keeps the result.
 */
#include "boosts/rules/Offer.h"

#include "engine/base/EnumNames.h"
#include "engine/base/Log.h"
#include "engine/system/ContentFolder.h"
#include "engine/system/DataFile.h"

using namespace engine;

namespace game {

namespace {

struct List {
    std::string_view name;
    std::vector<Offer> OfferLists::* offers;
    // Other code takes offers by fixed index, such as beyondOffers[1] or endOfEvent[0]. This
    // minimum makes those places exist, so it must stay above the highest index used.
    size_t least;
    SimulationOrigin simulation;
};
constexpr List LISTS[] = {
    {"starters", &OfferLists::starters, 2, SimulationOrigin::MainSimulation},
    {"track", &OfferLists::NonPayerTrack, 1, SimulationOrigin::MainSimulation},
    {"dinosaurs", &OfferLists::dinoOffers, 1, SimulationOrigin::Dinosaurs},
    {"beyond", &OfferLists::beyondOffers, 2, SimulationOrigin::Beyond},
    {"events", &OfferLists::eventOffers, 2, SimulationOrigin::Event},
    {"end_of_event", &OfferLists::endOfEvent, 1, SimulationOrigin::Event},
};

Offer ReadOffer(const DataNode& row, SimulationOrigin simulation) {
    Offer offer{.itemID = row.Word(1), .simulationOrigin = simulation};
    for (const DataNode& line : row.Children()) {
        const std::string& key = line.Key();
        // The key is tried as the name of an OfferType first, so a new member of that enum can be
        // used in the table without a change here. Items keep the order of their lines.
        if (auto type = MemberNamed<OfferItem::OfferType>(key)) offer.offerItems.push_back({*type, line.Number(1)});
        else if (key == "hours") offer.totalDuration = line.Number(1) * 3600;
        else if (key == "picture") offer.offerIMG = line.Word(1);
        else if (key == "banner") offer.discountText = line.Word(1);
        else if (key == "instead_of") offer.crossedOutCubeAmt = line.Word(1);
        else if (key == "flash") offer.isFlashOffer = true;
        else if (key == "payers_only") offer.payerOnly = true;
        else line.Report(fmt::format("an offer has no \"{}\"", key));
    }
    // An offer without a line "hours" keeps 0 and is reported too. It is still returned, so the
    // places of the offers after it don't shift.
    if (!(offer.totalDuration > 0)) row.Report("it lasts no time");
    return offer;
}

}   // namespace

std::optional<Reward::Kind> KindOf(OfferItem::OfferType type) {
    using enum OfferItem::OfferType;
    switch (type) {
        case RIDUVI: return Reward::Kind::Varadodiz;
        case MUTAGEN: return Reward::Kind::Mutagen;
        case DARKMATTER: return Reward::Kind::DarkMatter;
        case LOGIT: return Reward::Kind::Logits;
        case DIAMONDGEODE: return Reward::Kind::Geode;
        case STAR: return Reward::Kind::Star;
        case NONE: break;
    }
    return {};
}

// The pointer leads into `offers` and holds until that vector changes.
const Offer* OfferEvent::GetCurrentOffer() const {
    auto found = std::ranges::find(offers, false, &Offer::payerOnly);
    return found == offers.end() ? nullptr : &*found;
}

const OfferLists& OfferLists::All() {
    // Read on the first call and kept until the program ends, so pointers to these offers stay
    // valid and can be compared to tell offers apart.
    static const OfferLists all = Read(DataFile::Load(ContentFolder() / "tables/offers.txt"));
    return all;
}

OfferLists OfferLists::Read(const DataFile& file) {
    OfferLists lists;
    for (const List& list : LISTS) {
        std::vector<Offer>& offers = lists.*list.offers;
        auto node = std::ranges::find(file, list.name, &DataNode::Key);
        if (node == file.end()) {
            LogError("[Offers] There is no list \"{}\"; empty offers stand in", list.name);
        } else {
            for (const DataNode& row : node->Children()) offers.push_back(ReadOffer(row, list.simulation));
            if (offers.size() < list.least)
                node->Report(fmt::format("the list \"{}\" needs at least {} offers", list.name, list.least));
        }
        // This only lengthens: one offer in a list that needs two gets an empty one behind it,
        // while five stay five.
        offers.resize(std::max(offers.size(), list.least));
    }
    return lists;
}

// The catalogue follows the order of LISTS and includes the empty offers that fill up short lists.
// Its pointers lead into this object.
std::vector<const Offer*> OfferLists::ShopOffers() const {
    std::vector<const Offer*> catalogue;
    for (const List& list : LISTS) {
        for (const Offer& offer : this->*list.offers) catalogue.push_back(&offer);
    }
    return catalogue;
}

}   // namespace game
