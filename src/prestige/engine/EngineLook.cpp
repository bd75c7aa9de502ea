/*
 * Supplies the building blocks that the engine's screens share: a fixed table of canisters, and
 * helpers that put together or restyle pieces made by Look. The table ties each canister to its
 * currency, compiler, texts and color, so that tabs and tiles draw the same thing from one row.
 * Most helpers return the object they made or were handed, so that calls can be nested.
 */
#include "prestige/engine/EngineLook.h"

#include "items/ItemLiterals.h"
#include "text/CurrencyTexts.h"
#include "ui/UIManager.h"

using namespace engine;

namespace game {

std::span<const EngineLook::Canister> EngineLook::Canisters() {
    using enum AscensionCanisters::Type;
    // Of() uses the enum's value as an index into this table, so the rows must stand in the order
    // of AscensionCanisters::Type. A type without a row would be read past the end.
    static constexpr Canister CANISTERS[] = {
        {Entropy, CurrencyType::ENTROPYBIT, "a_entrobit_compiler"_id, "tut_entropy_con_title", entropyText, metaText,
         Look::METABITS},
        {Idea, CurrencyType::IDEABIT, "a_ideabit_compiler"_id, "tut_idea_con_title", ideaText, ideaBitText, KNOWLEDGE}};
    return CANISTERS;
}

const EngineLook::Canister& EngineLook::Of(AscensionCanisters::Type type) { return Canisters()[size_t(type)]; }

SceneObject& EngineLook::AddCard(SceneObject& parent, std::string name, float spacing) {
    SceneObject& card = Look::AddColumn(parent, std::move(name), spacing);
    card.Add<Image>().SetStyle(Look::RowGlass());
    card.Get<VerticalLayout>()->SetPadding(Margins::All(12));
    return card;
}

// Changes a copy of the label's style and sets it back whole, so that whatever isn't named here,
// such as the alignment, stays as it was.
Label& EngineLook::Restyle(Label& label, float size, const Color& color) {
    TextStyle style = label.Style();
    style.size = size;
    if (style.largestSize > 0) style.largestSize = size;   // the text may still shrink
    style.color = color;
    label.SetStyle(style);
    return label;
}

Label& EngineLook::Centered(Label& label) {
    Look::Align(label, TextAlign::Center);
    return label;
}

// With a preferred width of 0 the length of the text no longer counts in the row. The label's
// width then comes only from its flexible share of the room that is left.
Label& EngineLook::Stretched(Label& label) {
    label.object().Add<LayoutElement>().SetPreferredWidth(0).SetFlexible({1, -1});
    return label;
}

UIButtonBase& EngineLook::AddInfoButton(SceneObject& row, std::string name, std::function<void()> action) {
    UIButtonBase& button = Look::AddTab(row, std::move(name), FindSprite("ui/icons/info"), std::move(action));
    button.Get<LayoutElement>()->SetMin({32, 32}).SetPreferred({32, 32});
    return button;
}

const Sprite* EngineLook::SuggestionSign() { return FindSprite("ui/engine/suggestion"); }

// Since the layout ignores the sign, it has to be placed by hand, measured from the corner of the
// face.
Image& EngineLook::AddSuggestionSign(SceneObject& face, Vector2 place) {
    constexpr float SIZE = 22;
    Image& sign = Look::AddIcon(face, SuggestionSign(), SIZE, Look::HIGHLIGHT);
    sign.Get<LayoutElement>()->SetIgnored(true);
    sign.rect().PlaceAt(TOP_LEFT, place, Vector2(SIZE));
    return sign;
}

// The object jumps to the larger scale at once and eases back to 1, not to the scale that it had
// before. Real time keeps the swelling independent of the game's speed.
Tween EngineLook::Bump(SceneObject& object, float from, Duration duration) {
    object.SetScale(from);
    return ScaleTo(object, 1, duration).Ease(OutQuad).InRealTime();
}

UIDecisionPanel* EngineLook::Explain(const std::string& header, const std::string& body, const std::string& picture,
                                     int pictureHeight) {
    UIDecisionPanelParams panel{.bodyText = body,
                                .spriteURL = picture,
                                .spriteHeight = pictureHeight,
                                .buttonParams = {{.color = Look::MAIN, .text = "w_gotit"}},
                                .pause = false,
                                .dismissOnBackgroundTouch = true};
    // Without a header the field stays unset, rather than being set to an empty text.
    if (!header.empty()) panel.headerText = header;
    return ui().ShowDecisionPanel(panel);
}

}   // namespace game
