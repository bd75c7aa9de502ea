/*
 * Dresses the tiles around the reality engine in live decoration: a tesseract with sparks and the
 * level in the middle, a filling ring with a caption on each compiler, and marks that hover at
 * suggested items. DressEngineTiles attaches it all to tiles that exist already and connects the
 * second tap to the dashboard's tabs. Texts and locks are polled every quarter of a second, while
 * rings and marks follow on each frame. The middle tile also reacts at once to purchases and taps.
 */
#include "prestige/engine/RealityEngineTile.h"

#include "chamber/semblance/rules/SemblanceSuggestion.h"
#include "core/GameController.h"
#include "economy/Calculator.h"
#include "economy/TimeChambers.h"
#include "engine/render/Particles.h"
#include "engine/text/Font.h"
#include "engine/text/TextRenderer.h"
#include "items/ItemLiterals.h"
#include "level/rules/PlayerLevel.h"
#include "presentation/effects/FrameTime.h"
#include "presentation/effects/light/RimSparks.h"
#include "presentation/figures/Tesseract.h"
#include "prestige/engine/AscensionUI.h"
#include "prestige/engine/NeutrinoRelic.h"
#include "prestige/engine/UIAscensionCanister.h"
#include "text/LocalizedUiText.h"
#include "tree/nodes/ItemTree.h"
#include "tree/nodes/LifeTile.h"
#include "tree/views/GameView.h"
#include "ui/UIManager.h"
#include "ui/kit/Refresher.h"

using namespace engine;

namespace game {

using namespace EngineLook;

namespace {

constexpr int ABOVE_TILES = 4;
constexpr float IDLE_SPARKS = 10;

TextRenderer& AddCaption(SceneObject& parent, float y, float size, const Color& color) {
    SceneObject& object = parent.AddChild("caption");
    object.SetPosition({0, y, 0});
    return object.Add<TextRenderer>([&](TextRenderer& text) {
        text.order = ABOVE_TILES;
        text.SetStyle({.size = size,
                       .color = color,
                       .glow = Look::NIGHT,
                       .glowWidth = 0.08f,
                       .bold = true,
                       .align = TextAlign::Center,
                       .anchor = TextAnchor::Middle,
                       .wraps = false});
    });
}

// A compiler's tile: a ring that fills with its canister, and below it how far the next fill is and what it earns.
class AscensionCanisterNode final : public Component {
public:
    // OnCreate reads this, so it must be set in the callback of Add. It points into the static
    // table of Canisters() and stays valid.
    const Canister* canister = nullptr;

    void OnCreate() override {
        ring = object().AddChild("fill").Add<ShapeRenderer>([](ShapeRenderer& shapes) { shapes.order = ABOVE_TILES; });
        constexpr float BELOW = -1.45f;
        TextRenderer& nextFillText = AddCaption(object(), BELOW, 0.35f, canister->color);
        // The text grows away from the middle of the engine, however long it is in a language.
        bool isLeft = ItemInfo::FindItem(canister->compiler).position.x < "a_ascension"_item->position.x;
        TextStyle style = nextFillText.Style();
        style.align = isLeft ? TextAlign::Right : TextAlign::Left;
        nextFillText.SetStyle(style);
        RefreshEvery(object(), 0.25_s, [this, &nextFillText, isLeft] {
            // The caption is left empty while the canister is locked, or while the tree isn't
            // showing its tiles in the detail of words.
            bool isRead = AscensionCanisters::IsUnlocked(canister->type) && ItemTree::SeenDetail() == TileDetail::Words;
            nextFillText.SetText(
                isRead ? WayToNextFill(*canister, AscensionCanisters::FillAmount(canister->type)) + "\n" +
                             LocalizedUiText::Format("canister_next", canister->signOut, PayOfNextFill(canister->type))
                       : "");
            // A tall window has less room beside the engine.
            bool isTall = UIManager::Orientation() == GameOrientation::Portrait;
            // How far the anchor is shifted towards the engine: in a tall window a left tile has
            // its caption at x 1.5 and a right one at -1.5. The text is also scaled to 0.8 there.
            float towardsMiddle = isTall ? 1.5f : 1.1f;
            nextFillText.object().SetPosition({isLeft ? towardsMiddle : -towardsMiddle, BELOW, 0});
            nextFillText.object().SetScale(isTall ? 0.8f : 1);
        });
    }

    void OnFrame() override {
        // The ring is switched on and off apart from its shape, so it can appear even on frames
        // where the fill stands still.
        ring->SetEnabled(AscensionCanisters::IsUnlocked(canister->type));
        float before = fill;
        FollowFill(fill, fills, canister->type);
        // FollowFill updates both fill and fills; the shape is built anew only if the visible part
        // has moved.
        if (fill == before) return;
        // The arc's last effect value is its sweep in degrees: a fill of 0.25 gives 90, a quarter
        // of the ring.
        ring->SetShapes({{.rect = Rect::Around({0, 0}, Vector2(2.0f)),
                          .color = CLEAR,
                          .border = canister->color,
                          .radius = 99,
                          .borderWidth = 0.09f,
                          .light = 1.3f,
                          .effectValues = {0.5f, 0.5f, 0, 360 * fill},
                          .effect = ShapeEffect::Arc}});
    }

private:
    Ref<ShapeRenderer> ring;
    float fill = 0;
    double fills = 0;
};

// Hovers at the tile of a suggestion: pale while the player has to save up for it.
class SuggestionMark final : public Component {
public:
    // Set by whoever adds the mark; it decides whose suggestion is followed.
    CurrencyType currency{};

    void OnCreate() override {
        sign = object().Add<SpriteRenderer>([](SpriteRenderer& sprite) {
            sprite.order = ABOVE_TILES;
            sprite.SetSprite(SuggestionSign());
            sprite.SetSize(Vector2(0.62f));
        });
    }

    void OnFrame() override {
        const ItemInfo* item = SemblenceSuggestion::For(currency);
        // An item without a tile in the tree has no place to point at, so the sign is hidden for
        // it as well as when there is no suggestion.
        sign->SetEnabled(item && item->lifeTile);
        if (!item) return;
        sign->SetColor(Look::HIGHLIGHT.Times(Calculator::CanPlayerAffordItem(*item) ? 1.3f : 0.5f));
        // The item's place in the tree is used as it is, which works because the mark is a child
        // of the view and not of the tile.
        object().SetPosition(item->position + Vector3(-0.95f, 0.5f + 0.07f * FrameTime::Wave(2.4f), 0));
    }

private:
    Ref<SpriteRenderer> sign;
};

// A second tap on a compiler or a time chamber that the player has opens its tab. The first only selects: a panel that
// came then would take the stick from a player who is just passing.
void OpenPanelOf(const ItemInfo& item) {
    using enum AbstractDashboard::PanelState;
    // Owning the item isn't enough: the dashboard must exist and be loaded before a tab can be
    // opened, otherwise the tap does nothing more.
    if (!item.OwnsAnyAmountOf() || !AscensionUI::instance || !AscensionUI::instance->IsLoaded()) return;
    if (TimeChamber::Find(item.type)) AscensionUI::instance->OpenTab(Chronos);
    // The currency that the canister pays picks the tab: the one that pays idea bits opens
    // IdeaMetabit, the other ZezMetabit.
    for (const Canister& canister : Canisters())
        if (item.type == canister.compiler)
            AscensionUI::instance->OpenTab(canister.pays == CurrencyType::IDEABIT ? IdeaMetabit : ZezMetabit);
}

}   // namespace

void RealityEngineTile::OnCreate() {
    instance = this;
    unlockedContainer = object().AddChild("running");
    tess = unlockedContainer->AddChild("tesseract").Add<Tesseract>([](Tesseract& added) { added.order = ABOVE_TILES; });
    numText = AddCaption(*unlockedContainer, -1.87f, 0.34f, CHIPS);
    particles = unlockedContainer->AddChild("sparks").Add<ParticleSystem>([](ParticleSystem& sparks) {
        static_cast<ParticleStyle&>(sparks) = RimSparks(Look::METABITS, 1);
        sparks.order = 1;
    });
    // Puts everything to rest first. During an ascension it stays that way, and StartupEffect has
    // to be called later to set the engine going; otherwise it starts right here.
    AscendingMode();
    if (!Calculator::isAscending) StartupEffect();
    RefreshEvery(object(), 0.25_s, [this] { UpdateLockedStatus(); });
    // Any purchase in the ascension tree refreshes the lock at once, without waiting for the next
    // poll, and bumps the tesseract.
    Calculator::OnItemBought.Connect(this, [this](ItemInfo& item) {
        if (item.category != CategoryType::ASCENSION) return;
        UpdateLockedStatus();
        tess->Bump();
    });
    Get<LifeTile>()->OnTapped.Connect(this, [this] { tess->Bump(); });
}

void RealityEngineTile::UpdateLockedStatus() {
    bool isOpen = "a_ascension"_item->OwnsAnyAmountOf();
    unlockedContainer->SetActive(isOpen);
    // The tesseract takes the place of the tile's icon, so only one of the two is shown.
    Get<LifeTile>()->hidesIcon = isOpen;
    // At level 0 the caption is left empty, so a new player doesn't see a level of zero.
    numText->SetText(PlayerLevel::currentLevel() > 0
                         ? LocalizedUiText::Format("level_reached", PlayerLevel::GetCurrentLevelString())
                         : "");
}

void RealityEngineTile::AscendingMode() {
    tess->Reset();
    // Stops only new sparks; this call doesn't remove those already in flight.
    particles->rate = 0;
}

// A burst of 60 sparks marks the start, and then a steady rate of 10 goes on until StopEffect or
// AscendingMode sets it to 0.
void RealityEngineTile::StartupEffect() {
    tess->StartSimRotation();
    particles->rate = IDLE_SPARKS;
    particles->Emit(60);
}

// Unlike AscendingMode, this ends the rotation through StopSimRotation and doesn't reset the
// tesseract.
void RealityEngineTile::StopEffect() {
    tess->StopSimRotation();
    particles->rate = 0;
}

// Must run after the tree has made its tiles, since it finds them through each item's lifeTile.
// Without the view or the middle tile it does nothing at all. It doesn't check for earlier
// decoration, so a second run on the same tiles would add everything twice.
void DressEngineTiles() {
    GameView* view = GameController::GetView(GameViewID::ASCENSION);
    auto* middle = dynamic_cast<LifeTile*>("a_ascension"_item->lifeTile.Get());
    if (!view || !middle) return;
    middle->object().Add<RealityEngineTile>();
    for (const Canister& canister : Canisters()) {
        // A compiler without a tile goes without its ring, but the mark for its currency is still
        // added, because that one follows the suggestion and not the compiler.
        if (NodeBase* tile = ItemInfo::FindItem(canister.compiler).lifeTile.Get())
            tile->object().Add<AscensionCanisterNode>([&](AscensionCanisterNode& node) { node.canister = &canister; });
        view->object().AddChild("suggestion").Add<SuggestionMark>([&](SuggestionMark& mark) {
            mark.currency = canister.pays;
        });
    }
    NeutrinoRelic::AddTo(view->object());
    LifeTile::OnPressedAgain.Connect(view, OpenPanelOf);
}

}   // namespace game
