#include "missions/glitches/GlitchNode.h"

#include "core/ConstantColors.h"
#include "core/GameController.h"
#include "economy/Calculator.h"
#include "engine/physics/Collider.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Template.h"
#include "items/ItemUnlocks.h"
#include "level/rules/PlayerLevel.h"
#include "missions/glitches/GlitchPopups.h"
#include "missions/rules/Glitches.h"
#include "missions/rules/PrimaryMissionController.h"
#include "nanobots/rules/AutomationManager.h"
#include "presentation/audio/AudioController.h"
#include "presentation/effects/FrameTime.h"
#include "text/CurrencyTexts.h"
#include "text/LocalizedUiText.h"
#include "tree/nodes/TileFigure.h"
#include "tree/photo/PhotoManager.h"
#include "tree/views/GameViewTechTree.h"
#include "ui/UIManager.h"
#include "ui/hud/HudShade.h"
#include "ui/kit/Look.h"
#include "ui/kit/TextEffects.h"
#include "ui/panels/UIBasePanel.h"

namespace game {

using namespace engine;
using Kind = Glitches::Requirement::Kind;

namespace {

constexpr float REFRESH_EVERY = 0.16f;   // seconds between two looks at the glitch; its name never rests

// The colour tells what the glitch waits for.
Color ColorOf(Kind kind) {
    switch (kind) {
        case Kind::SimLevel: return Constants::COLOR_COMPLEXITY_BRIGHT;
        case Kind::DinoRank: return Look::DINOSAURS;
        case Kind::BeyondRank: return Look::BEYOND;
        case Kind::None: break;
    }
    return Look::METABITS;   // a reboot
}

// The cracks run from the point where the lens was struck to its rim.
void AddCracks(std::vector<Shape>& shapes, float radius, const Color& color) {
    constexpr Vector2 STRUCK(0.42f, 0.4f);
    constexpr Vector2 CRACKS[][2] = {{{0.1f, 0.62f}, {-0.2f, 0.97f}},
                                     {{0.6f, -0.05f}, {0.62f, -0.77f}},
                                     {{-0.25f, 0.2f}, {-0.96f, -0.22f}},
                                     {{0.62f, 0.5f}, {0.78f, 0.6f}},
                                     {{0.12f, -0.3f}, {-0.32f, -0.93f}}};
    for (const auto& [bend, end] : CRACKS) {
        const LinePoint points[] = {{{STRUCK * radius, 0}, 0.05f, color},
                                    {{bend * radius, 0}, 0.032f, color.Faded(0.8f)},
                                    {{end * radius, 0}, 0.015f, color.Faded(0.6f)}};
        AddLine(shapes, points, {});
    }
}

template <class Node>
SceneObject& MakeNode(SceneObject& tree) {
    return tree.AddChild("glitch").Add<Node>().object();
}

const RegisterTemplate byLevel("nodes/glitchNode", MakeNode<Glitch_Node>),
    byDinosaurs("nodes/glitchNodeDino", MakeNode<Glitch_Node>),
    byBeyond("nodes/glitchNodeBeyond", MakeNode<Glitch_Node>), byReboot("nodes/glitchNodeTetra", MakeNode<GlitchNodeB>);

}   // namespace

void Glitch_Node::Init(ItemInfo& item) {
    NodeBase::Init(item);
    home = object().Position();
    face = &TileFace::AddTo(object(), {.radius = RADIUS * 1.1f});
    figure = TileFigure::AddTo(object(), item);
    cracks = &object().AddChild("cracks").Add<ShapeRenderer>([](ShapeRenderer& renderer) { renderer.order = 3; });
    Refresh();
}

bool Glitch_Node::IsNodeEnabled() const {
    return itemInfo && Glitches::IsShown(*itemInfo) && !AutomationManager::isAutomationBuyModeOn;
}

// --- What the player sees

void Glitch_Node::OnFixedStep() {
    untilRefresh -= float(Clocks::FIXED_STEP);
    if (untilRefresh <= 0) Refresh();
    else ScrambleName();
}

void Glitch_Node::OnFrame() {
    if (itemInfo) Drift(object(), home, IsNodeEnabled());
}

void Glitch_Node::ScrambleName() {
    if (!face || detail != TileDetail::Words || face->GetContent().name.empty()) return;
    TileFace::Content content = face->GetContent();
    content.name = TextGlitcher::GlitchText(itemInfo->DisplayName());
    face->SetContent(std::move(content));
}

void Glitch_Node::Refresh() {
    if (!itemInfo || !face) return;
    untilRefresh = REFRESH_EVERY;
    const ItemInfo& glitch = *itemInfo;
    TileFace::Content content;
    if (glitch.OwnsAnyAmountOf()) {
        content = {.state = TileState::Complete, .detail = TileDetail::Dot, .radius = 0.14f};
    } else if (IsNodeEnabled()) {
        content = {.state = TileState::BehindLevel,
                   .isSelected = IsCurrentInfo(),
                   .detail = detail,
                   .isFarOff = ItemInfo::IsFarAhead(glitch.GetRequiredSimScore()),
                   .radius = RADIUS,
                   .icon = figure ? nullptr : Glitches::ItemBehind(glitch).icon(),
                   .showsFigure = figure != nullptr,
                   .glass = Color::Hex(0x2c2148)};
        content.clay = Mix(ColorOf(Glitches::RequirementOf(glitch).kind), Look::NIGHT, content.isFarOff ? 0.6f : 0.3f);
        ShowPrice(content);
        // The words are themselves again after 0.3 s, the cracks after 0.5 s.
        if (float red = 1 - (1 - alarm) / 0.6f; red > 0) content.priceColor = Mix(Look::NIGHT, Look::DANGER, red);
        if (detail == TileDetail::Words && (content.isSelected || !content.isFarOff))
            content.name = TextGlitcher::GlitchText(glitch.DisplayName());
        else content.price.clear();
    }
    face->SetContent(content);
    Get<Collider>()->SetEnabled(IsNodeEnabled());
    cracks->object().SetActive(IsNodeEnabled() && detail != TileDetail::Dot);
    if (cracks->object().IsActive()) DrawCracks(content.canPay);

    Way now = glitch.OwnsAnyAmountOf() ? Way::Alive : Glitches::IsShown(glitch) ? Way::Open : Way::Hidden;
    if (std::exchange(way, now) == now) return;
    UpdateConnections();
    OnStateChanged.Raise(*itemInfo);
}

void Glitch_Node::ShowPrice(TileFace::Content& content) const {
    content.canPay = Glitches::CanBeRepaired(*itemInfo);
    content.price = content.canPay ? LocalizedUiText::Get("glitch_repair") : RequirementText(*itemInfo);
}

std::string Glitch_Node::RequirementText(const ItemInfo& glitch) {
    Glitches::Requirement requirement = Glitches::RequirementOf(glitch);
    if (requirement.isMet && WaitsForChapter(glitch)) return LocalizedUiText::Get("glitch_later_chapter");
    switch (requirement.kind) {
        case Kind::SimLevel: return LocalizedUiText::Format("tile_level", requirement.needed);
        case Kind::DinoRank: return LocalizedUiText::Format("glitch_dino_rank", requirement.needed);
        case Kind::BeyondRank: return LocalizedUiText::Format("glitch_beyond_rank", requirement.needed);
        case Kind::None: break;
    }
    return "!";
}

// Now and then slivers of the picture also slip sideways.
void Glitch_Node::DrawCracks(bool isReady) {
    Color color = ColorOf(Glitches::RequirementOf(*itemInfo).kind).WithAlpha(isReady ? 0.95f : 0.55f);
    if (face->GetContent().isFarOff) color = color.WithAlpha(0.25f);
    color = Mix(color, Look::DANGER, alarm);
    std::vector<Shape> shapes;
    AddCracks(shapes, RADIUS, color);
    for (int i = 0; i < 3; ++i) {
        float time = FrameTime::WayInNoise(0.7) + itemInfo->position.x;
        Vector2 place(PerlinNoise(time * 3, float(i) * 7.3f) - 0.5f, PerlinNoise(float(i) * 3.1f, time) - 0.5f);
        shapes.push_back({.rect = Rect::Around(place * RADIUS * 2.6f, {0.7f - 0.15f * float(i), 0.05f}),
                          .color = (i == 1 ? Look::IDEAS : color).WithAlpha(color.a * 0.5f)});
    }
    if (alarm > 0)
        shapes.push_back({.rect = Rect::Around({0, 0}, Vector2(RADIUS * 2)),
                          .color = Look::DANGER.WithAlpha(0.55f * alarm),
                          .radius = 9});
    cracks->SetShapes(std::move(shapes));
}

void Glitch_Node::TriggerSonarParticleEffect() {
    alarm = 0;   // the flash of a refusal ends here
    flashing = Drive(*this, 1.6_s,
                     [this](float t) { object().SetScale(1 + 0.18f * std::abs(std::sin(t * 9.42f)) * (1 - t)); });
}

// --- Taps

void Glitch_Node::OnPointerClick(PointerEvent& event) {
    if (event.IsPrimary() && !HudShade::Covers(event.position) && !PhotoManager::IsLoaded())
        TryTriggerItem(Trigger::PRIMARY, false);
}

bool Glitch_Node::TryTriggerItem(int verb, bool) {
    if (!Accepts(verb)) return false;
    OnPressed();
    Refresh();
    return true;
}

void Glitch_Node::OnPressed() {
    GameViewTechTree::SetCurrentInfo(itemInfo.Get());   // silently: what comes of it is heard
    if (Repair(*itemInfo) || Glitches::RequirementOf(*itemInfo).isMet) return;
    object().SetScale(1);
    flashing = DriveValue(*this, 1, 0, 0.5_s, [this](float now) {
        alarm = now;
        Refresh();
    });
}

bool Glitch_Node::Repair(ItemInfo& glitch) {
    Glitches::Outcome outcome = Glitches::TryRepair(glitch);
    if (outcome == Glitches::Outcome::Opened) {
        AudioController::getSingleton().PlaySfx("glitchNode"_sound);
        return true;
    }
    if (outcome == Glitches::Outcome::WaitsForChapter) UnlockGlitchDetail::ShowUnglitchDetailPopup(glitch);

    const PrimaryMissionController* missions = primaryMissions();
    bool hasChapter = missions && !missions->GetChapterOfGlitch(glitch.type).empty();
    if (outcome == Glitches::Outcome::Refused && hasChapter &&
        Glitches::RequirementOf(glitch).kind != Kind::BeyondRank) {
        // The panel follows the flash, unless the player has gone elsewhere meanwhile.
        CallLater(ui(), 0.5_s, [glitch = Ref(glitch), view = *GameController::currentViewID] {
            bool isStillThere = GameController::currentViewID == view && !UIBasePanel::HasActivePanels();
            if (glitch && isStillThere) UnlockGlitchDetail::ShowUnglitchDetailPopup(*glitch);
        });
    }
    return false;
}

void Glitch_Node::ShowUnlockedPanel(const ItemInfo& glitch) {
    ui().ShowDecisionPanel(
        {.headerText = "w_simulation_expanded",
         .bodyText = glitch.type == "glitch_ideas"    ? "w_simulation_expanded_ideas"
                     : Glitches::OpensABranch(glitch) ? "w_simulation_expanded_new_branch"
                                                      : "w_simulation_expanded_new_nodes",
         .spriteURL = "sprites/ach/dino/ach_newbranch_square",
         .spriteHeight = 180,
         .buttonParams = {{.color = Look::MAIN, .text = "w_excellent", .placeInRow = true, .pushInButton = true}},
         .pause = false,
         .dismissOnBackgroundTouch = true});
}

// --- A glitch that a reboot repairs

void GlitchNodeB::ShowPrice(TileFace::Content& content) const {
    content.canPay = Calculator::CanPlayerAffordItem(*itemInfo);
    content.price = MakeReadableCry(itemInfo->cost(), {.omitsZeros = true});
}

void GlitchNodeB::OnPressed() {
    if (IsCurrentInfo() && Calculator::CanPlayerAffordItem(*itemInfo)) OnRebootWanted.Raise(*itemInfo);
    else SetAsActiveNode();
}

}   // namespace game
