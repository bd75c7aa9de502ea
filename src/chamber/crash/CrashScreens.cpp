/*
 * Builds the warning card, the failure screen and the recover button of the crash, and takes over
 * the HUD for as long as a scope object lives. The templates build their objects when their
 * lambdas run. HudScope records the canvas groups it has to hide, hides them again and again, and
 * gives the recorded values back at its end. BankSlide puts such a scope around the HUD, leaves
 * out the banks and drives their position itself until it is destroyed.
 */
#include "chamber/crash/CrashScreens.h"

#include "engine/pictures/Sprite.h"
#include "engine/scene/Scene.h"
#include "presentation/effects/light/Pulses.h"
#include "text/LocalizedCase.h"
#include "text/LocalizedUiText.h"
#include "tree/hud/BankGroupUI.h"
#include "tree/hud/Hud.h"
#include "ui/UIManager.h"
#include "ui/hud/HudBar.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game::FirstCrashVisuals {

namespace {

constexpr Color ALARM = Color::Hex(0xff5a64);

Label& AddHeadline(SceneObject& parent, const char* term, float size) {
    Label& headline = Look::AddTitle(parent, term);
    TextStyle style = headline.Style();
    style.size = size;
    style.color = ALARM;
    headline.SetStyle(style);
    return headline;
}

const RegisterTemplate overload("ui/UINewLifeSingularity", [](SceneObject& layer) -> SceneObject& {
    Image& card = Look::AddGlass(layer, "overload");
    RectOf(card.object()).PlaceAt(TOP, {0, -48}, {440, 84});
    ImageStyle style = Look::Glass();
    style.border = ALARM;
    style.borderWidth = 2;
    card.SetStyle(style);
    SceneObject& row = Look::AddRow(card.object(), "words", 16);
    row.Get<HorizontalLayout>()->SetAlignment(CENTER);
    Look::AddIcon(row, FindSprite("sprites/ui/warning"), 44, ALARM).object().Add<PulseUIImage>();
    Look::KeepToOneLine(AddHeadline(row, "t_system_overload", 30));
    return card.object();
});

// The parts of the holder are placed by hand and have to fit its height of 280: the icon takes 0
// to 96, the headline 116 to 172, and the restart text 196 to 276.
const RegisterTemplate failure("ui/UINewLifeSingularityCrash", [](SceneObject& layer) -> SceneObject& {
    SceneObject& screen = AddRect(layer, "crash screen").object();
    screen.Add<CanvasGroup>();
    screen.Add<Image>().SetStyle({.top = Color::Hex(0x12040a), .bottom = BLACK});
    SceneObject& holder = AddRect(screen, "Crash Holder").PlaceAt(CENTER, {0, 0}, {460, 280}).object();
    RectOf(Look::AddIcon(holder, FindSprite("sprites/ui/warning"), 96, ALARM).object()).PlaceAt(TOP, {0, 0}, {96, 96});
    Label& headline = AddHeadline(holder, "k_broken_tc_text_1", 40);
    Look::KeepToOneLine(headline);
    RectOf(headline.object()).PlaceAt(TOP, {0, -116}, {460, 56});
    SceneObject& restart = Look::AddColumn(holder, "restart text", 6);
    RectOf(restart).PlaceAt(TOP, {0, -196}, {460, 80});
    for (const char* term : {"k_new_tc_rebooting", "k_new_tc_rebooting_2"})
        Look::Align(Look::AddText(restart, term), TextAlign::Center);
    return screen;
});

}   // namespace

CanvasRect& CreateRecoverButton(SceneObject& layer, std::function<void()> pressed) {
    SceneObject& blocker = AddRect(layer, "Recover input blocker").object();
    // The image is clear but still takes the pointer, which keeps presses from what lies behind
    // it.
    blocker.Add<Image>().SetColor(CLEAR);
    std::string text = LocalizedCase::ToUpperLocalized(LocalizedUiText::Get("k_broken_tc_text_2"));
    SceneObject& button = Look::AddButton(blocker, text, Color::Hex(0xfeae0a), std::move(pressed)).object();
    button.name = "Recover";
    Label& label = *button.GetInChildren<Label>();
    TextStyle style = label.Style();
    style.size = Look::TITLE_SIZE;
    style.color = Look::NIGHT;
    label.SetStyle(style);
    // The icon takes the label's place among its siblings, which puts it in front of the text.
    Look::AddIcon(*label.object().Parent(), FindSprite("ui/icons/nanobots"), 52, Look::NIGHT)
        .object()
        .SetSiblingIndex(label.object().SiblingIndex());
    // At 90 below the edge, a button 75 high is out of sight. The caller gets its rectangle to
    // move it in.
    return RectOf(button).PlaceAt(BOTTOM, {0, -90}, {320, 75}).SetPivot(CENTER);
}

// -- Parts of the HUD

HudScope::HudScope(SceneObject& root, const std::vector<SceneObject*>& allowed) {
    // The groups have to be recorded before the first Hide, or the destructor would give back
    // hidden values.
    HideBelow(root, allowed);
    Hide();
    hiding = Drive(root, 1_s, [this](float) { Hide(); }).Loops().InRealTime();   // in every frame
}

// An allowed child is left alone with all below it. A child that merely contains an allowed one
// can't be hidden itself, so the search goes on among its children. Other children are hidden
// whole. Null entries in the list match nothing.
void HudScope::HideBelow(SceneObject& parent, const std::vector<SceneObject*>& allowed) {
    for (const auto& child : parent.Children()) {
        if (std::ranges::count(allowed, child.get()) > 0) continue;
        if (std::ranges::any_of(allowed, [&](SceneObject* kept) { return kept && kept->IsChildOf(*child); })) {
            HideBelow(*child, allowed);
            continue;
        }
        const CanvasGroup* added = child->Get<CanvasGroup>() ? nullptr : &child->Add<CanvasGroup>();
        for (CanvasGroup* group : child->GetAllInChildren<CanvasGroup>(Inactive::Include)) {
            // Groups further down fade with the child's own group. Those that ignore their parents
            // would stay visible, so they are recorded and hidden one by one, the inactive ones
            // too.
            if (&group->object() != child.get() && !group->IgnoresParents()) continue;
            groups.push_back({group, group == added, group->Alpha(), group->IsInteractable(), group->BlocksPointer(),
                              group->IgnoresParents()});
        }
    }
}

void HudScope::Hide() const {
    for (const Group& hidden : groups) {
        if (!hidden.group) continue;
        hidden.group->SetAlpha(0);
        hidden.group->SetInteractable(false);
        hidden.group->SetBlocksPointer(false);
        hidden.group->SetIgnoresParents(false);
    }
}

HudScope::~HudScope() {
    // The tween calls Hide through `this`, so it has to stop before the values go back.
    hiding.Cancel();
    for (const Group& hidden : groups) {
        if (!hidden.group) continue;
        hidden.group->SetAlpha(hidden.alpha);
        hidden.group->SetInteractable(hidden.isInteractable);
        hidden.group->SetBlocksPointer(hidden.blocksPointer);
        hidden.group->SetIgnoresParents(hidden.ignoresParents);
        if (hidden.isAdded) Destroy(*hidden.group);
    }
}

// The scope is built from `banks`, so `banks` has to stay declared before it. The scope hides what
// is below the canvas group and not the group itself, which is why that can be shown here with
// just the banks in it.
BankSlide::BankSlide()
    : banks(ui().Find<Hud>()->Banks->Get<HudBar>()), scope(ui().hudCanvasGroup->object(), {&banks->object()}) {
    banks->ShowAt(0);
    ui().hudCanvasGroup->Show();
}

BankSlide::~BankSlide() {
    sliding.Cancel();
    if (!banks || world().IsTearingDown()) return;
    // The scope ends after this body, so the HUD is already told to hide when its parts get their
    // values back.
    ui().hudCanvasGroup->Hide();
    banks->ShowAt({});
}

// The way starts at 0 or 1, not at where the banks stand. A quarter of the way in they are at
// 0.16, and a quarter of the way out at 0.84.
Tween BankSlide::Slide(bool isIn) {
    sliding =
        Drive(*banks, 0.5_s, [this, isIn](float t) { banks->ShowAt(glm::smoothstep(0.f, 1.f, isIn ? t : 1 - t)); });
    return sliding.InRealTime();
}

}   // namespace game::FirstCrashVisuals
