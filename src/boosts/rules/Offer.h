#pragma once

#include "rewards/rules/Reward.h"

namespace engine {
class DataFile;
}

namespace game {

// One line of what an offer gives.
struct OfferItem {
    enum class OfferType { RIDUVI, MUTAGEN, DARKMATTER, DIAMONDGEODE, NONE, LOGIT = 6, STAR };
    OfferType item = OfferType::NONE;
    double amt = 0;
};

std::optional<Reward::Kind> KindOf(OfferItem::OfferType type);   // none for NONE

// A bundle that a shop shows for a while.
struct Offer {
    std::string itemID{};       // the id is also the term of the offer's name
    double totalDuration = 0;   // seconds for which it is the main offer
    std::string offerIMG{};     // the path of the offer's picture
    std::string discountText{}, crossedOutCubeAmt{};
    std::vector<OfferItem> offerItems{};
    bool payerOnly = false, isFlashOffer = false;
    SimulationOrigin simulationOrigin = SimulationOrigin::MainSimulation;
};

// Offers by priority.
struct OfferEvent {
    std::vector<Offer> offers;

    // --- For tests and tools

    const Offer* GetCurrentOffer() const;   // the first offer that is for everybody; null if there is none
};

// All offers, by where they are shown: content/tables/offers.txt.
struct OfferLists {
    std::vector<Offer> starters;   // two variants of the first offer
    std::vector<Offer> NonPayerTrack, dinoOffers, beyondOffers, eventOffers, endOfEvent;

    static const OfferLists& All();
    // A list that is too short is reported, and filled up with empty offers.
    static OfferLists Read(const engine::DataFile& file);
    std::vector<const Offer*> ShopOffers() const;
};

}   // namespace game
