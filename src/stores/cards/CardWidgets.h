#pragma once

#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"
#include "ui/panels/UIDecisionPanelParams.h"

// Small parts that the screens of cards and boxes share.
namespace game {

class ItemInfo;
class UIDecisionPanel;

// A word on a plate: how rare a card is.
class CardRarityUI final : public engine::Component {
public:
    static CardRarityUI& Add(engine::SceneObject& parent);
    void Refresh(const ItemInfo& card);

    engine::Image* bg = nullptr;
    engine::Label* label = nullptr;
};

// A bar that fills with the copies of a card up to its next level, with a text on it.
struct CopiesBar {
    static CopiesBar Add(engine::SceneObject& parent, float height);
    void Show(float part, const engine::Color& color, const std::string& text,
              const engine::Color& textColor = engine::WHITE) const;
    engine::SceneObject& object() const { return *label->object().Parent(); }

    engine::Image* fill = nullptr;
    engine::Label* label = nullptr;
};

// A text in the middle of its room that breaks its lines there, and lets taps through.
engine::Label& AddCenteredText(engine::SceneObject& parent, const std::string& text, float size = 15,
                               const engine::Color& color = engine::WHITE);
// A row that keeps what is put into it in the middle, at its own size.
engine::SceneObject& AddCenteredRow(engine::SceneObject& parent, std::string name, float spacing = 8);

std::string CapitalizedTerm(std::string_view term);

// --- Panels that offer something

struct OfferButton {
    std::string name;   // the button is pressed by this name
    UIDecisionPanelButtonParams params;

    // Buttons with a price have two lines, stand side by side, and close their panel.
    static OfferButton Priced(std::string name, const std::string& text, const engine::Color& color,
                              std::function<void()> action);
    // The button is named "buy".
    static OfferButton ForVaradodiz(std::string_view term, int price, std::function<void()> action);
    static OfferButton ForAd(std::string_view term, std::function<void()> action);   // the button is named "watch"
};

// The game goes on behind the panel. Its cross closes it, and so does a tap beside it.
UIDecisionPanel& ShowOfferPanel(UIDecisionPanelParams params, const std::vector<OfferButton>& buttons = {});
// What a function builds, as the contents of a panel.
UIDecisionPanelObjectParams Contents(std::function<engine::SceneObject&(engine::SceneObject&)> build);

}   // namespace game
