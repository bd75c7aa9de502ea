#include "stores/cards/CardEffectUI.h"

#include "core/SimulationTraits.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

using Type = CardEffectDisplay::Type;

namespace {

const char* SignOf(Type type) {
    switch (type) {
        case Type::Automate: return "sprites/cards/automate";
        case Type::Speed: return "sprites/cards/speed";
        case Type::Payout: return RunningTraits().cards.payoutIcon;
        case Type::Discount: return "sprites/cards/discount";
        case Type::Click: return "sprites/cards/click";
    }
    return "";
}

Type TypeOf(EffectMetaType effect, int index) {
    using enum EffectMetaType;
    switch (effect) {
        case PAYOUT:
        case PAYOUT_EPIC:
        case PAYOUT_RARE: return Type::Payout;
        case SPEED_EPIC:
        case SPEED_RARE: return Type::Speed;
        case DISCOUNT_EPIC:
        case DISCOUNT_RARE:
        case DISPATCH_DISCOUNT: return Type::Discount;
        case CLICK_RARE: return Type::Click;
        case DINO_PRESTIGE: return RunningTraits().cards.prestigeSpeedsUp ? Type::Speed : Type::Payout;
        default: return index <= 0 ? Type::Automate : Type::Speed;
    }
}

}   // namespace

CardEffectUI& CardEffectUI::Add(SceneObject& parent) {
    SceneObject& row = Look::AddRow(parent, "effect");
    row.SetActive(false);
    return row.Add<CardEffectUI>([&](CardEffectUI& line) {
        line.icon = &Look::AddIcon(row, nullptr, 22);
        line.label = &Look::AddText(row, "");
        line.label->object().Add<LayoutElement>().SetPreferredWidth(0).SetFlexible({1, LayoutElement::UNSET});
        Look::RunAsRead(row);
    });
}

void CardEffectUI::Show(const CardEffectDisplay& info) {
    object().SetActive(true);
    label->SetText(info.text);
    icon->SetSprite(FindSprite(SignOf(info.type)));
}

void CardEffectUI::Show(const std::string& text, EffectMetaType type, int index) { Show({TypeOf(type, index), text}); }

}   // namespace game
