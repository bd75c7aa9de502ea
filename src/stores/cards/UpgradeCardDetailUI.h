#pragma once

namespace game {

class ItemInfo;
struct CardAward;
struct MultiplierSource;

// The popups of a card: what it does, how far it is from its next level, and the button that raises or buys it. Those
// of the Beyond's multipliers look the same, and have no button.
class UpgradeCardDetailUI {
public:
    // Its button is pressed by "raise card".
    static void ShowCardUpgradePopup(ItemInfo& card, bool allowSelectAffectedItem);
    // Its button is pressed by "buy", and for the mystery card there is also "watch".
    static void ShowCardPurchasePopup(const CardAward& offer);
    static void ShowMultiplierPopup(const MultiplierSource& source, bool allowSelectAffectedItem);
};

}   // namespace game
