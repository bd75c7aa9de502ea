#pragma once

#include "boosts/rules/Offer.h"
#include "text/TextCache.h"
#include "ui/panels/UIBasePanel.h"

namespace game {

// One offer as a card: its picture and banner, what it gives, and how long it is still on.
class SpecialOfferButton final : public engine::Component {
public:
    // Without a timer the card shows no time.
    static SpecialOfferButton& MakeButton(engine::SceneObject& parent, const Offer& offer, std::string offerTimer);
    // Keeps the main offer on top of a page of the store, while there is one.
    static void FollowCurrentOffer(engine::SceneObject& page);

    void PlayRevealAnim();   // also marks the offer as seen
    void OnEnable() override { OnFixedStep(); }
    void OnFixedStep() override;

private:
    std::string offerTimer;
    engine::Ref<engine::Label> offerTime;
    TextCache<int> time;
};

// A panel with the flash offer or that of an event's end. It closes when the offer's time is up. Its template is
// "ui/CanvasSpecialOffer".
class UISpecialOfferPopup final : public UIBasePanel {
public:
    static engine::SceneObject& AddTo(engine::SceneObject& layer);
    void OnFixedStep() override;

private:
    bool flashMode = false;
    engine::Ref<engine::Label> txtTimer;
    TextCache<int> time;
};

// Time until the flash offer ends, or else that of the event's end.
engine::Duration TimeLeftOfSale(bool isFlashOffer);

}   // namespace game
