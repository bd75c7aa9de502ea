#pragma once

namespace game {

class ItemInfo;
struct CardAward;
struct MultiplierSource;

// The popups of a card: what it does, how far it is from its next level, and the button that raises or buys it. The
// popups of the Beyond's multipliers look the same, and have no button.
class UpgradeCardDetailUI {
public:
    // The popup's button is pressed by "raise card".
    static void ShowCardUpgradePopup(ItemInfo& card, bool allowSelectAffectedItem);
    // The popup's button is pressed by "buy"; the mystery card also has "watch".
    static void ShowCardPurchasePopup(const CardAward& offer);
    static void ShowMultiplierPopup(const MultiplierSource& source, bool allowSelectAffectedItem);
};

}   // namespace game
