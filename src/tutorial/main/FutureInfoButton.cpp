#include "tutorial/main/FutureInfoButton.h"

#include "economy/Calculator.h"
#include "engine/system/Resources.h"
#include "items/ItemLiterals.h"
#include "save/SaveSystem.h"
#include "text/LocalizedUiText.h"
#include "ui/UIManager.h"
#include "ui/hud/HudMeter.h"

using namespace engine;

namespace game {

namespace {

struct Page {
    const char *term, *picture;
};
constexpr std::array PAGES = {Page{"f_welcome_info1", "FutureOverview"}, Page{"f_welcome_info4", "NewGenerators"},
                              Page{"f_welcome_info2", "Knowledge"}, Page{"f_welcome_info3", "PredictionMatrix"}};

}   // namespace

// The component lives on the column, so that it hears of the purchase while its button is hidden.
void FutureInfoButton::AddTo(SceneObject& column) {
    column.Add<FutureInfoButton>([&](FutureInfoButton& info) {
        info.button = &Look::AddRowButton(column, "future info", [&info] { info.OnPressed(); }).object();
        FitBelowBanks(*info.button);
        SceneObject& face = info.button->Child(0);
        Look::AddIcon(face, FindSprite("ui/icons/info"), 22, Look::IDEAS);
        Label& name = Look::AddName(face, "f_welcome_button");
        name.object().Add<LayoutElement>().SetPreferredWidth(0).SetFlexible({1, -1});
        Look::KeepToOneLine(name);
    });
}

int FutureInfoButton::PressCount() {
    const int32_t* count = SaveSystem::statesDictionary().Find(SeenStateKey);
    return count ? *count : 0;
}

bool FutureInfoButton::IsUnlocked() { return "tech_emergent_technoligy"_item->TimesBought() > 0; }

void FutureInfoButton::OnCreate() {
    Calculator::OnPurchase.Connect(this, [this](const Purchase& purchase) {
        if (purchase.item->type == "tech_emergent_technoligy"_id) UpdateVisibility();
    });
    UpdateVisibility();
}

void FutureInfoButton::UpdateVisibility() { button->SetActive(PressCount() < PressCountToHide && IsUnlocked()); }

void FutureInfoButton::OnPressed() {
    if (PressCount() >= PressCountToHide || !IsUnlocked()) return;
    SaveSystem::statesDictionary().Set(SeenStateKey, PressCount() + 1);
    SaveSystem::QueueSave();
    UpdateVisibility();
    ShowPage(0);
}

void FutureInfoButton::ShowPage(size_t page) {
    bool isFirst = page == 0, isLast = page + 1 == PAGES.size();
    auto advance = [this, page, isLast] {
        isAdvancing = !isLast;
        if (isAdvancing) ShowPage(page + 1);
    };
    const std::string& title = LocalizedUiText::Get(fmt::format("{}_title", PAGES[page].term));
    ui().ShowDecisionPanel({.headerText = fmt::format("<b><color=#AAAAAA>{}</color></b>", title),
                            .bodyText = PAGES[page].term,
                            .spriteURL = fmt::format("ui/FutureInfoImages/{}", PAGES[page].picture),
                            .spriteHeight = 189,
                            .buttonParams = {{.color = Look::MAIN,
                                              .text = isLast ? "w_close" : "w_next",
                                              .onButtonDown = advance,
                                              .closePanelOnButtonDown = true,
                                              .pushInButton = true}},
                            .pause = false,
                            .showCloseButton = true,
                            .onDismiss = [this] { HandlePanelDismissed(); },
                            .layoutSpacing = 10,
                            .startPoint = isFirst ? ScreenEdge::Bottom : ScreenEdge::Right,
                            .endPoint = isLast ? ScreenEdge::Bottom : ScreenEdge::Left});
}

void FutureInfoButton::HandlePanelDismissed() {
    if (!std::exchange(isAdvancing, false)) CallLater(*this, 1_s, [] { resources().UnloadUnused(); }).InRealTime();
}

}   // namespace game
