#include "tree/nodes/LifeTile.h"

#include "economy/Calculator.h"
#include "engine/base/Clocks.h"
#include "engine/base/Random.h"
#include "engine/physics/Collider.h"
#include "engine/text/TextRenderer.h"
#include "items/ItemUnlocks.h"
#include "presentation/audio/AudioController.h"
#include "social/rules/PlayerLevel.h"
#include "stores/rules/Artifacts.h"
#include "text/LocalizedUiText.h"
#include "text/TextDef.h"
#include "tree/nodes/RequirementPopup.h"
#include "tree/nodes/TrophyMarble.h"
#include "tree/views/GameViewTechTree.h"
#include "tree/views/GeneratorPulse.h"
#include "tree/views/TreeSky.h"
#include "ui/hud/BankGroupUI.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

namespace {

constexpr int FACE_ORDER = 2;
constexpr float REFRESH_EVERY = 0.1f;   // seconds

float RadiusOf(const ItemInfo& item) {
    if (item.IsGenerator()) return 0.96f;
    if (item.type == "a_ascension") return 1.5f;
    return item.category == CategoryType::TROPHY ? 0.85f : 0.72f;
}

// From afar tiles fill the room that their words leave.
float SizeFor(TileDetail detail) {
    switch (detail) {
        case TileDetail::Words: break;
        case TileDetail::Picture: return 1.35f;
        case TileDetail::Dot: return 1.15f;
    }
    return 1;
}

// Metabits and knowledge pay for different parts of the reality engine.
Color GlassOf(const ItemInfo& item) {
    if (item.category != CategoryType::ASCENSION) return GlassAt(item.position);
    return item.baseCost.d > 0 ? Color::Hex(0x352d60) : Color::Hex(0x553519);
}

}   // namespace

void LifeTile::Init(ItemInfo& item) {
    NodeBase::Init(item);
    SceneObject& holder = object().AddChild("face");
    face = &holder.Add<TileFace>([](TileFace& added) { added.order = FACE_ORDER; });
    object().Add<CircleCollider>([&](CircleCollider& collider) { collider.radius = RadiusOf(item) * 1.1f; });
    glass = GlassOf(item);
    if (item.category == CategoryType::TROPHY) holder.Add<TrophyMarble>();
    driftPlace = float(engine::random().Range(0.0, 100.0));
    untilRefresh = float(engine::random().Range(0.0, REFRESH_EVERY));
    Refresh();
}

// -- What the player sees

NodeBase::Way LifeTile::WayHere() const {
    switch (face->GetContent().state) {
        case TileState::Hidden: return Way::Hidden;
        case TileState::ToCome: return Way::ToCome;
        case TileState::BehindLevel:
        case TileState::NotYet:
        case TileState::CanBeBought: return Way::Open;
        case TileState::Owned:
        case TileState::Complete: return Way::Alive;
    }
    return Way::Hidden;
}

void LifeTile::OnFixedStep() {
    untilRefresh -= float(Clocks::FIXED_STEP);
    if (untilRefresh <= 0) Refresh();
}

void LifeTile::Refresh() {
    if (!itemInfo) return;
    untilRefresh = REFRESH_EVERY;
    const ItemInfo& item = *itemInfo;
    TileFace::Content content{.state = TileStateOf(item),
                              .isSelected = IsCurrentInfo(),
                              .detail = detail,
                              .radius = RadiusOf(item) * SizeFor(detail),
                              .glass = glass};
    bool isOpen = IsOpen(content.state), canHaveMore = isOpen && content.state != TileState::Complete;
    content.canPay = canHaveMore && content.state != TileState::BehindLevel && Calculator::CanPlayerAffordItem(item);
    // What this run has gathered so far counts from the next one on.
    content.canPayAfterReboot = canHaveMore && item.category == CategoryType::ASCENSION && !Calculator::isAscending &&
                                Calculator::CanPlayerAffordOnlyAfterReboot(item.cost());
    if (content.state != TileState::Hidden) content.icon = item.icon();
    // A tile that is many levels ahead of the player is kept quiet.
    content.isFarOff = content.state == TileState::BehindLevel && PlayerLevel::IsFarAhead(item.GetRequiredSimScore());
    if (isOpen && detail == TileDetail::Words && (content.isSelected || !content.isFarOff)) {
        if (content.isSelected || content.state != TileState::Complete) content.name = item.DisplayName();
        bool showsPrice = canHaveMore && (content.canPay || content.isSelected || !IsOwned(content.state));
        if (content.state == TileState::BehindLevel) {
            content.canPay = item.MetSimScoreRequirement();
            content.price = LocalizedUiText::Format("tile_level", item.GetRequiredSimScore());
        } else if (showsPrice) {
            content.price = price.GetReadable({item.cost(), {.omitsZeros = true}});
        }
        if (content.state == TileState::Owned) content.owned = owned.GetReadable(item.BigOwned());
        if (item.StackSize() > 1 && item.category == CategoryType::ASCENSION)
            content.owned = fmt::format("{}/{}", item.OwnedInt(), int(item.StackSize()));
    }
    if (content.state == TileState::ToCome && detail == TileDetail::Words && Artifacts::AreLogitsUnlocked()) {
        if (const ItemInfo* artifact = Artifacts::MissingFor(item)) {
            content.price = Artifacts::PriceText(*artifact);
            content.canPay = !Artifacts::IsLocked(*artifact) && Artifacts::CanAfford(*artifact);
        }
    }
    TileState before = face->GetContent().state;
    bool isNew = content.state != before;
    Get<Collider>()->SetEnabled(content.state != TileState::Hidden);
    bool hasMeansChanged = content.canPay != face->GetContent().canPay;
    face->SetContent(std::move(content));
    if (isNew) {
        UpdateConnections();
        OnStateChanged.Raise(*itemInfo);
    }
    if (isNew && before == TileState::Hidden && object().IsActiveInScene()) {
        // Somebody watches as it is discovered.
        face->object().SetScale(0);
        breathing = ScaleTo(face->object(), 1, 0.6_s).Ease(OutBack).Delay(0.35_s).Then([this] { Breathe(); });
    } else if (hasMeansChanged) {
        Breathe();
    }
}

// What can be bought breathes, once in four seconds.
void LifeTile::Breathe() {
    if (face->GetContent().canPay) {
        breathing = ScaleTo(face->object(), 1.045f, 2_s).Ease(InOutSine).PingPong();
    } else {
        breathing = ScaleTo(face->object(), 1, 0.3_s).Ease(OutQuad);
    }
}

void LifeTile::SetDetail(TileDetail seen) {
    if (std::exchange(detail, seen) != seen) Refresh();
}

void LifeTile::OnFrame() {
    Drift();
    if (!isHeld) return;
    untilNextBuy -= float(clocks().RealDeltaTime());
    if (untilNextBuy > 0) return;
    untilNextBuy = autoBuyRate;
    bool isFirst = !std::exchange(hasBoughtWhileHeld, true);
    if (TileClick(false))
        AudioController::getSingleton().PlayOneOfMany(isFirst ? "buy" : "holdbuy", isFirst ? 0.4f : 1);
}

// Life that isn't there yet drifts a little, as if under water.
void LifeTile::Drift() {
    constexpr float WAY = 0.16f;
    if (IsOwned(face->GetContent().state) || face->GetContent().state == TileState::Hidden) return;
    float time = float(clocks().Time()) * 0.4f;
    Vector2 drift(PerlinNoise(time + driftPlace, driftPlace) - 0.5f, PerlinNoise(driftPlace, time - driftPlace) - 0.5f);
    face->object().SetPosition({drift * 2.f * WAY, 0});
}

void LifeTile::ShowIncome(double seconds) {
    if (!itemInfo || detail != TileDetail::Words || face->GetContent().state != TileState::Owned) return;
    Cry earned = itemInfo->incomeRate() * seconds;
    if (earned.IsZero()) return;
    SceneObject& popup = object().AddChild("income");
    auto& text = popup.Add<TextRenderer>([&](TextRenderer& renderer) {
        renderer.order = FACE_ORDER - 1;   // prices of neighbours stay readable
        renderer.SetStyle({.size = 0.32f,
                           .glow = Color::Hex(0x05090f, 0.8f),
                           .glowWidth = 0.07f,
                           .bold = true,
                           .anchor = TextAnchor::Middle,
                           .wraps = false});
        renderer.SetText("+" + MakeReadableCry(earned, {.showIcons = false}) + TextDef::getBoostStatus());
        renderer.Reveal(0);
    });
    // Out of the count on the rim; above it there is the name, and below it the price. Not all at once, so that it
    // looks like life and not like a clock.
    Vector2 start(1.3f * RadiusOf(*itemInfo), -0.72f * RadiusOf(*itemInfo));
    Drive(popup, 1.2_s,
          [&popup, &text, start, color = BankGroupUI::ColorOf(earned)](float t) {
              popup.SetPosition({start + Vector2(0.3f, 0.1f) * OutCubic(t), 0});
              Color now = color * *GeneratorPulse::genCalcStartColor;
              text.SetColor(now.Faded(std::min(1.f, (1 - t) * 1.5f) * std::min(1.f, t * 12)));
          })
        .Delay(Duration::Seconds(engine::random().Range(0.0, 0.4)))
        .OnStart([&text] { text.Reveal(TextLayout::ALL); })
        .Then([&popup] { popup.Destroy(); });
}

// -- Taps

void LifeTile::OnPointerDown(PointerEvent& event) {
    if (!event.IsPrimary()) return;
    isHeld = true;
    hasBoughtWhileHeld = false;
    untilNextBuy = HOLD_BEFORE_BUYING + autoBuyRate;
    pressing = ScaleTo(object(), 0.92f, 0.06_s).Ease(OutQuad).InRealTime();
}

void LifeTile::LetGo() {
    if (std::exchange(isHeld, false)) Rest();
}

void LifeTile::Hover(bool isOver) {
    isHovered = isOver;
    isHeld = isHeld && isOver;
    if (!isHeld) Rest();
}

void LifeTile::OnDisable() {
    // Nobody tells a tile that is away when the hand lets go.
    if (isHeld || isHovered) Hover(false);
}

void LifeTile::Rest() { pressing = ScaleTo(object(), isHovered ? 1.05f : 1, 0.22_s).Ease(OutBack).InRealTime(); }

// It shakes its head.
void LifeTile::Refuse() {
    refusing = Drive(face->object(), 0.35_s, [this](float t) {
                   face->object().SetRotation(glm::angleAxis(0.16f * std::sin(t * 18.85f) * (1 - t), Vector3(0, 0, 1)));
               }).InRealTime();
}

void LifeTile::OnPointerClick(PointerEvent& event) {
    // A hold that has bought something doesn't buy once more at the release.
    if (event.IsPrimary() && !hasBoughtWhileHeld) TileClick();
}

bool LifeTile::TryTriggerItem(int verb, bool) {
    if (!Accepts(verb)) return false;
    TileClick();
    return true;
}

bool LifeTile::TileClick(bool isLoud) {
    if (!itemInfo) return false;
    ItemInfo& item = *itemInfo;
    TileState state = TileStateOf(item);
    bool wasSelected = IsCurrentInfo();
    // Some living things have a voice of their own.
    if (!wasSelected && AudioController::getSingleton().HasSfx(item.type)) {
        AudioController::getSingleton().PlaySfx(item.type, 0.5f);
    }
    SetAsActiveNode();
    if (isLoud && AnswerLockedTap(item, wasSelected)) return false;

    bool hasBought = false;
    if (state == TileState::BehindLevel) {
        hasBought = isLoud && TrySimScoreUnlock(item);
        if (isLoud && !hasBought) ExplainLevel(item);
    } else if (wasSelected && !IsOpen(state)) {
        if (isLoud) ShowRequirement(item);
    } else if (wasSelected && CanHaveMore(item)) {
        hasBought = Calculator::BuyItem({.item = &item, .sound = isLoud});
    }
    if (hasBought) OnBuySuccess();
    if (!hasBought && wasSelected && IsOpen(state) && state != TileState::Complete && isLoud) Refuse();
    Refresh();
    return hasBought;
}

void LifeTile::OnBuySuccess() {
    // The tile swells for a moment.
    pressing = Drive(object(), 0.3_s, [this, rest = isHovered ? 1.05f : 1](float t) {
                   object().SetScale(rest + 0.16f * std::sin(t * 3.14159f) * (1 - t));
               }).InRealTime();
    SendWave(Look::LIFE, 1.1f);
}

void LifeTile::TriggerSonarParticleEffect() {
    for (int i = 0; i < 4; ++i) SendWave(Look::HIGHLIGHT, 1.8f, 0.3_s + 0.55_s * i);
}

// A ring of light that runs outwards, by so many radii of the tile.
void LifeTile::SendWave(const Color& color, float reach, Duration delay) {
    SceneObject& wave = object().Parent()->AddChild("wave");
    wave.SetPosition(object().Position());
    auto& ring = wave.Add<ShapeRenderer>([](ShapeRenderer& renderer) { renderer.order = FACE_ORDER; });
    Drive(wave, 0.6_s,
          [&ring, color, reach, radius = RadiusOf(*itemInfo)](float t) {
              float size = radius * (1 + reach * t);
              ring.SetShapes({{.rect = Rect::Around({0, 0}, Vector2(size * 2)),
                               .color = CLEAR,
                               .border = color.WithAlpha(0.8f * (1 - t)),
                               .glow = color.WithAlpha(0.35f * (1 - t)),
                               .radius = 99,
                               .borderWidth = 0.08f * (1 - t),
                               .glowWidth = 0.5f}});
          })
        .Ease(OutCubic)
        .Delay(delay)
        .InRealTime()
        .Then([&wave] { wave.Destroy(); });
}

}   // namespace game
