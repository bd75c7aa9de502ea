#include "simulations/nodes/NodeBuyable.h"

#include "core/ConstantColors.h"
#include "core/Constants.h"
#include "economy/Calculator.h"
#include "engine/pictures/Sprite.h"
#include "engine/render/Shape.h"
#include "engine/render/Texture.h"
#include "engine/scene/Template.h"
#include "items/ItemCards.h"
#include "items/ItemLiterals.h"
#include "simulations/nodes/NodeButtons.h"
#include "stores/cards/CardFace.h"
#include "text/CurrencyTexts.h"
#include "text/LocalizedUiText.h"
#include "text/TextEdits.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

using namespace Constants;

static const RegisterTemplate node("nodes/NodeManager", [](SceneObject& tree) -> SceneObject& {
    return tree.AddChild("card").Add<NodeBuyable>().object();
});

static bool IsAtTop(const ItemInfo& card) { return CardLevel(card) >= MAX_CARD_RANK; }

void NodeBuyable::Build() {
    card = &body->Add<ShapeRenderer>([](ShapeRenderer& shapes) { shapes.order = 2; });
    buyBtn->ShowUpgradeIcon();
}

bool NodeBuyable::IsBarFilledUp() const { return IsReadyToRankUp(*itemInfo); }

TileState NodeBuyable::StateOfItem() const {
    if (itemInfo->locked()) return SideNode::StateOfItem();
    return itemInfo->OwnsAnyAmountOf() ? TileState::Owned : TileState::NotYet;
}

void NodeBuyable::Show() {
    const ItemInfo& item = *itemInfo;
    bool isFull = IsAtTop(item) || IsPrestigeMetatype(item);
    Face face{.state = state,
              .isFound = IsDiscovered(item),   // also while the animal that the card is for is lost
              .isKnown = IsOpen(state) && IsDiscovered(item),
              .isSelected = IsCurrentInfo(),
              .fill = isFull ? 1 : std::min(float(CardCopies(item)) / float(CopiesNeeded(item)), 1.f)};
    face.canRaise =
        face.isKnown && IsBarFilledUp() && Calculator::CanPlayerAffordPrice(Calculator::CardUpgradePrice(item));
    if (std::exchange(shown, face) != face) Draw();

    std::vector<NodeLabels::Pill> pills;
    if (HasWords() && face.isKnown) AddWords(pills);
    labels->SetPills(std::move(pills));
    ShowButtons(face.isKnown && !isFull, face.canRaise, face.isKnown && !IsAtTop(item));
}

void NodeBuyable::Draw() {
    const ItemInfo& item = *itemInfo;
    CardFace::Rarity rarity = shown.isKnown ? CardFace::RarityOf(item) : CardFace::Rarity::Common;
    Color frame = shown.isSelected ? Look::HIGHLIGHT : shown.isKnown ? CardFace::ColorOf(rarity) : Color::Hex(0x33424f);
    Color glow = shown.isSelected ? frame.WithAlpha(0.6f) : shown.canRaise ? COLOR_SCIENCE.WithAlpha(0.8f) : CLEAR;
    Vector2 size = Vector2(1.7f, 2.1f) * radius * (IsOpen(state) ? 1 : 0.75f);
    std::vector<Shape> shapes = CardFace::FrameShapes(rarity, size);
    Shape& ground = shapes.front();
    if (!shown.isKnown) ground.color = Look::GLASS;
    ground.border = frame;
    ground.glow = glow;
    ground.glowWidth = 0.5f;
    if (const Sprite* icon = shown.isFound ? item.icon() : CardFace::LockedArt()) {
        bool isBright = IsOwned(state) || !shown.isFound;   // the sign of what nobody has found is grey by itself
        Color ink = !IsOpen(state) ? Look::NOTE.Times(0.7f) : isBright ? WHITE : Look::NOTE;
        shapes.push_back(
            {.rect = Rect::Around({0, shown.isKnown ? 0.12f : 0}, Vector2(size.x * (shown.isFound ? 0.72f : 0.5f))),
             .uv = icon->uv,
             .color = ink * icon->color,
             .texture = icon->texture ? icon->texture->Id() : 0,
             .layer = uint8_t(icon->page)});
    }
    if (shown.isKnown) {
        Rect track = Rect::Around({0, 0.2f - size.y / 2}, {size.x - 0.3f, 0.12f}), filled = track;
        filled.max.x = glm::mix(track.min.x, track.max.x, shown.fill);
        Color color = !IsBarFilledUp() ? COLOR_BAR_ACTIVE : shown.canRaise ? COLOR_SCIENCE : COLOR_SCIENCE_DISABLED;
        shapes.push_back({.rect = track, .color = BLACK.WithAlpha(0.5f), .radius = 9});
        if (shown.fill > 0) shapes.push_back({.rect = filled, .color = color, .radius = 9});
    }
    card->SetShapes(std::move(shapes));
}

std::string NodeBuyable::Title() const { return NameWithSign(*itemInfo); }

void NodeBuyable::AddWords(std::vector<NodeLabels::Pill>& pills) const {
    constexpr Vector2 TITLE(0, 1.12f), LEVEL(-0.58f, 0.66f), BELOW(0, -1.08f);
    constexpr float SIZE = 0.28f;
    const ItemInfo& item = *itemInfo;
    Color night = Look::NIGHT.WithAlpha(0.9f);
    if (shown.isSelected) pills.push_back({TITLE, Title(), Look::LIFE, night, CLEAR, 0.3f});
    bool isReady = IsBarFilledUp();
    pills.push_back({LEVEL, std::to_string(CardLevel(item)), WHITE, isReady ? COLOR_SCIENCE.Times(0.45f) : Look::NIGHT,
                     isReady ? COLOR_SCIENCE_HIGHLIGHT : Look::NOTE, SIZE});

    if (isReady) {
        std::string price = MakeReadableCry(Calculator::CardUpgradePrice(item));
        pills.push_back({BELOW, shown.isSelected ? LocalizedUiText::Get("d_rankUp") + " " + price : price,
                         shown.canRaise ? COLOR_SCIENCE_HIGHLIGHT : COLOR_SCIENCE_DISABLED_TEXT,
                         shown.canRaise ? COLOR_SCIENCE.Times(0.45f) : night, CLEAR, SIZE});
        return;
    }
    std::string copies =
        IsPrestigeMetatype(item)
            ? fmt::format("{} {}", Utility::CapitalizeFirstLetter(LocalizedUiText::Get("d_prestige")), CardLevel(item))
        : IsAtTop(item) ? LocalizedUiText::Get("d_cardMax")
                        : fmt::format("{} / {}", CardCopies(item), CopiesNeeded(item));
    pills.push_back({BELOW, copies, Look::NOTE, night, CLEAR, SIZE});
}

bool NodeBuyable::TileClick(bool, bool) {
    if (itemInfo->locked()) return false;
    bool hasRisen = IsCurrentInfo() && Calculator::UpgradeCard(*itemInfo);
    SetAsActiveNode();
    Refresh();
    return hasRisen;
}

void NodeBuyable::UpgradeEffect() {
    Refresh();
    if (!IsActive()) return;
    SendLight();
    BurstAt(object(), COLOR_SCIENCE, 30, radius);
}

}   // namespace game
