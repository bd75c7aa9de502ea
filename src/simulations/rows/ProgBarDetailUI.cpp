#include "simulations/rows/ProgBarDetailUI.h"

#include "core/ConstantColors.h"
#include "core/GameScene.h"
#include "economy/Calculator.h"
#include "engine/canvas/Label.h"
#include "input/gamepad/GamepadNavExperiment.h"
#include "items/ItemCards.h"
#include "items/ItemKindTexts.h"
#include "items/ItemUnlocks.h"
#include "presentation/audio/AudioController.h"
#include "simulations/rules/Bars.h"
#include "text/LocalizedCase.h"
#include "text/LocalizedUiText.h"
#include "tree/nodes/RequirementPopup.h"
#include "tree/views/GameViewTechTree.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"
#include "ui/panels/UIDecisionPanel.h"

using namespace engine;

namespace game {

using LocalizedUiText::Get;

namespace {

std::string Capitals(std::string_view term) { return LocalizedCase::ToUpperLocalized(Get(term)); }

std::optional<std::string> SubtitleOf(const ItemInfo& bar) {
    auto colored = [](const Color& color, const char* term) {
        return fmt::format("<color={}>{}</color>", color.Name(), Capitals(term));
    };
    if (!GameScene::IsBeyond()) return colored(Constants::COLOR_DINO_GEN_SUBHEADER, "d_dino");
    if (bar.maxLevelReached < 1) return {};
    bool isInterstellar = bar.ContainsMetaTag(MetaTag::BEYOND_SENTIENCE);
    return colored(Constants::COLOR_BEYOND_GEN_SUBHEADER,
                   isInterstellar ? "stype_interstellar" : "stype_celestial_body");
}

UIDecisionPanelButtonParams LockButton(ItemInfo& bar) {
    bool isReady = IsReadyForMissionUnlock(bar);
    auto press = [isReady, bar = Ref(bar)] {
        if (isReady && bar) AnswerMissionLock(*bar);
        else AudioController::getSingleton().PlaySfx("locked");
    };
    return {.color = isReady ? Look::MAIN : Look::DISMISS,
            .text = isReady ? "w_unlock" : "d_locked",
            .onButtonDown = press,
            .closePanelOnButtonDown = true};
}

Label& AddCentered(Label& label) {
    Look::Align(label, TextAlign::Center);
    return label;
}

}   // namespace

void ProgBarDetailUI::ShowPopup(ItemInfo& bar, bool bGamepadTriggered) {
    TryCloseView();
    Template body("ui/ProgBarDetailUI", [&bar](SceneObject& parent) -> SceneObject& {
        SceneObject& column = Look::AddColumn(parent, "bar details", 10);
        Current = column.Add<ProgBarDetailUI>([&](ProgBarDetailUI& made) { made.info = bar; });
        return column;
    });
    bool isVeiled = Bars::IsBehindMissions(bar);
    UIDecisionPanelParams panel{.headerText = isVeiled ? "s_unknown" : bar.DisplayName(),
                                .subheaderText = SubtitleOf(bar),
                                .sprite = bar.icon(),
                                .spriteColor = isVeiled ? BLACK : WHITE,
                                .spriteHeight = 72,
                                .objParams = {{.made = body}},
                                .pause = false,
                                .showCloseButton = true,
                                .dismissOnBackgroundTouch = true,
                                .layoutSpacing = 8,
                                .hideBodyBG = true};
    if (isVeiled) panel.buttonParams = {LockButton(bar)};
    ui().ShowDecisionPanel(panel);

    if (!bGamepadTriggered || !Tarn::Quill::Gamepad::GamepadNavExperiment::TrySelectPan(bar))
        GameViewTechTree::SetCurrentInfo(&bar);
}

void ProgBarDetailUI::TryCloseView() {
    auto* panel = Current ? Current->object().GetInParents<UIDecisionPanel>(Inactive::Include) : nullptr;
    if (panel) panel->ClosePanel();
    Current = nullptr;
}

void ProgBarDetailUI::OnCreate() {
    AddCentered(Look::AddText(object(), GetTagText(*info)));
    AddCentered(Look::AddNote(object(), info->Description()));
    Look::AddLine(object());

    std::string heading = Capitals("d_its_cards");
    if (GameScene::IsBeyond()) heading += "   " + LocalizedUiText::Format("rank_number", info->currentLevelReached);
    AddCentered(Look::AddNote(object(), heading));
    cardContainer = Look::AddColumn(object(), "cards");
    effectContainer = Look::AddColumn(object(), "effects", 4);

    Calculator::OnPurchase.Connect(this, [this](const Purchase& purchase) {
        if (purchase.isCardLevel) Refresh();
    });
    Refresh();
}

void ProgBarDetailUI::Refresh() {
    if (!info) return;
    for (const auto& row : effectContainer->Children()) {
        row->SetActive(false);
        row->Destroy();
    }
    for (const CardEffectDisplay& effect : GetProgBarDisplayInfo(*info)) Look::AddText(*effectContainer, effect.text);
}

}   // namespace game
