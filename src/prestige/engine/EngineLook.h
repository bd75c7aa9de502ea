#pragma once

#include "core/CurrencyType.h"
#include "engine/render/Particles.h"
#include "engine/scene/Template.h"
#include "prestige/rules/AscensionCanisters.h"
#include "text/ReadableNumbers.h"
#include "ui/kit/Look.h"

namespace game {
class UIDecisionPanel;
}

namespace game {

// What the screens of the reality engine have in common.
namespace EngineLook {

constexpr engine::Color KNOWLEDGE = Constants::COLOR_KNOWLEDGE, CHIPS = engine::Color::Hex(0x67d7ff);

struct Canister {
    AscensionCanisters::Type type;
    CurrencyType pays;
    const char *compiler, *name;    // the item, and the term
    const char *signIn, *signOut;   // the signs of the currency that fills the canister, and of the one that it pays
    engine::Color color;
};
const Canister& Of(AscensionCanisters::Type type);
std::span<const Canister> Canisters();

// A column on the glass of a row.
engine::SceneObject& AddCard(engine::SceneObject& parent, std::string name, float spacing = 6);
engine::Label& Restyle(engine::Label& label, float size, const engine::Color& color);
engine::Label& Centered(engine::Label& label);
// Lets a label take the room that its row has left, and break its lines at that width.
engine::Label& Stretched(engine::Label& label);
UIButtonBase& AddInfoButton(engine::SceneObject& row, std::string name, std::function<void()> action);
// The sign by which the semblance points at something.
const engine::Sprite* SuggestionSign();
// Puts it on a button or a row, this far from the upper left corner. The layout takes no notice.
engine::Image& AddSuggestionSign(engine::SceneObject& face, engine::Vector2 place);

// Lets an object swell for a moment.
engine::Tween Bump(engine::SceneObject& object, float from = 1.25f,
                   engine::Duration duration = engine::Duration::Seconds(0.5));

// A panel with a picture, a text and a button that closes it.
UIDecisionPanel* Explain(const std::string& header, const std::string& body, const std::string& picture,
                         int pictureHeight = 128);

}   // namespace EngineLook

}   // namespace game
