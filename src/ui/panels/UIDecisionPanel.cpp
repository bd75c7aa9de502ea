/*
 * Builds a question panel from a request: MakeDecisionPanel adds the empty parts, then Init fills
 * them with texts, picture, colours and buttons. Each button gets one handler that runs the
 * request's action and then, as the request says, closes the panel or holds the buttons back.
 * CloseAfter puts an animation before the closing; while it runs, actionInProgress makes
 * ClosePanel do nothing, and its callback waits until OnDestroy. Whether the buttons fit side by
 * side is measured only in OnStart.
 */
#include "ui/panels/UIDecisionPanel.h"

#include "engine/base/Clocks.h"
#include "engine/base/Text.h"
#include "presentation/SceneBehaviours.h"
#include "ui/kit/Look.h"
#include "ui/kit/UISpriteResolver.h"

using namespace engine;

namespace game {

namespace {

constexpr float PANEL_WIDTH = 460;
constexpr float LINE_WIDTH = 520;    // longer lines are hard to read
constexpr float USUAL_HEIGHT = 60;   // the height of a button, as requests count it

constexpr Color LIGHT_PANEL = Color::Hex(0xd0d0d0), LIGHT_BODY = Color::Hex(0xeeeeee),
                LIGHT_TEXT = Color::Hex(0x474747), ON_LIGHT_BUTTON = Color::Hex(0x333333),
                LIGHT_DISMISS = Color::Hex(0xbac4c9);

void SetImageColor(Image& image, const Color& color) {
    ImageStyle style = image.Style();
    // Both ends of the gradient get the same colour, which makes the face plain; radius and border
    // stay.
    style.top = style.bottom = color;
    image.SetStyle(style);
}

void CallAtSteps(SceneObject& object, const std::function<void(SceneObject&)>& callback) {
    if (!callback) return;
    object.Add<FixedUpdateCallback>([&](FixedUpdateCallback& steps) {
        // The callback is copied, because the request may be gone when the steps run.
        steps.updateCallback = [callback](FixedUpdateCallback& step) { callback(step.object()); };
    });
}

UIButtonBase* MakeButton(SceneObject& parent, const UIDecisionPanelButtonParams& request) {
    // A template may hold no button at all. Then this returns null, and AddButton leaves the
    // request out.
    if (request.overrideButton)
        return request.overrideButton.Make(parent).GetInChildren<UIButtonBase>(Inactive::Include);
    auto add = request.pushInButton ? Look::AddPushInButton : Look::AddButton;
    return &add(parent, request.text.value_or("w_ok"), request.color, nullptr);
}

void PaintButton(UIButtonBase& button, const UIDecisionPanelButtonParams& request, const Color& tint, bool isOnLight) {
    if (tint != CLEAR) button.SetTint(tint);
    Label* label = button.object().GetInChildren<Label>(Inactive::Include);
    if (!label) return;
    if (request.textColor != CLEAR) label->SetColor(request.textColor);
    else if (isOnLight) label->SetColor(tint.Grey() >= 0.6f ? ON_LIGHT_BUTTON : WHITE);
    if (request.text) Look::SetTerm(*label, *request.text);
}

void SizeButton(SceneObject& button, const UIDecisionPanelButtonParams& request) {
    auto& element = button.GetOrAdd<LayoutElement>();
    element.SetMin({request.placeInRow ? 110.0f : 200.0f, LayoutElement::UNSET});
    // A request's height is a proportion, not a size: 90 makes a button that prefers 48 units 48 *
    // 90 / 60 = 72 high. Without a preferred height the rect's own is scaled.
    float height = element.Preferred().y > 0 ? element.Preferred().y : RectOf(button).SizeDelta().y;
    // A usual button is as high as its text needs.
    if (float(request.height) != USUAL_HEIGHT)
        element.SetPreferredHeight(height * float(request.height) / USUAL_HEIGHT);
}

// Adds the parts of all decision panels, before a request fills them.
void BuildParts(UIDecisionPanel& panel) {
    SceneObject& body = *panel.panel;
    // The order of these calls is the order of the lines on the panel, so picture and header come
    // first and the buttons stand below the content.
    SceneObject& content = Look::AddColumn(body, "content", 15);
    panel.content = content;
    panel.bodyBG = content.Add<Image>();
    panel.bodyBG->SetStyle({.top = CLEAR, .bottom = CLEAR, .radius = Look::BUTTON_RADIUS});
    panel.bodyBG->takesPointer = false;
    panel.image = Look::AddIcon(content, nullptr, 64);
    panel.headerText = Look::AddTitle(content, "header");
    panel.subheaderText = Look::AddName(content, "subheader");
    panel.bodyText = Look::AddText(content, "text");
    panel.footerText = Look::AddNote(content, "footer");
    for (auto& label : {panel.subheaderText, panel.bodyText, panel.footerText}) Look::Align(*label, TextAlign::Center);

    panel.horizontalButtonContainer = Look::AddRow(body, "row", 14);
    panel.horizontalButtonContainer->Get<HorizontalLayout>()->SetAlignment(CENTER);
    panel.horizontalButtonContainer->Get<HorizontalLayout>()->SetPadding({.top = 8});
    panel.verticalButtonContainer = Look::AddColumn(body, "column", 10);
    auto* column = panel.verticalButtonContainer->Get<VerticalLayout>();
    column->SetSizes(StackLayout::Sizes::Preferred, StackLayout::Sizes::Preferred);
    column->SetAlignment(TOP);
    column->SetPadding({.top = 8});

    panel.closeButton = Look::AddCloseButton(body, nullptr);
}

}   // namespace

// A button with an action leaves the panel open unless it is told to close it, hence the flag.
UIDecisionPanelButtonParams AnswerButton(const Color& color, std::string text, std::function<void()> action) {
    return {.color = color,
            .text = std::move(text),
            .onButtonDown = std::move(action),
            .closePanelOnButtonDown = true,
            .placeInRow = true};
}

// Needs no flag: without an action, a press closes the panel.
UIDecisionPanelButtonParams DismissButton(std::string text) {
    return {.color = Look::DISMISS, .text = std::move(text), .placeInRow = true};
}

UIDecisionPanel& MakeDecisionPanel(SceneObject& layer, const UIDecisionPanelParams& param) {
    BuildScope building;
    UIDecisionPanel& panel = AddPanel<UIDecisionPanel>(layer, "UIDecisionPanel", PANEL_WIDTH);
    BuildParts(panel);
    panel.Init(param);
    return panel;
}

UIDecisionPanel& MakeFullScreenPanel(SceneObject& layer, const UIDecisionPanelParams& param) {
    UIDecisionPanel& panel = MakeDecisionPanel(layer, param);
    RectOf(*panel.panel).Fill();
    // Otherwise the fitter would size the body by its contents again and undo the Fill.
    panel.panel->Get<SizeFitter>()->SetFits(false, false);
    auto* layout = panel.panel->Get<VerticalLayout>();
    layout->SetAlignment(CENTER);
    layout->SetSizes(StackLayout::Sizes::Preferred, StackLayout::Sizes::Preferred);
    LayoutElement& lines = panel.content->GetOrAdd<LayoutElement>();
    // A negative share of the width becomes 0, so that the lines don't grow past LINE_WIDTH unless
    // the request asked for a share. The height keeps its share.
    lines.SetPreferredWidth(LINE_WIDTH).SetFlexible({std::max(lines.Flexible().x, 0.0f), lines.Flexible().y});
    return panel;
}

void UIDecisionPanel::Init(const UIDecisionPanelParams& param) {
    OKOptionIndex = param.OKOptionIndex;
    // Comes before Arrange, so that colours given in the request replace those of the light mode.
    if (param.lightMode) ApplyLightMode();
    ShowTexts(param);
    ShowPicture(param);
    Arrange(param);

    closeButton->object().SetActive(param.showCloseButton);
    // The action runs before the panel begins to close. It is captured by value, since the handler
    // outlives the request.
    closeButton->onButtonDown = [this, onCancel = param.onCancel] {
        if (onCancel) onCancel();
        ClosePanel();
    };
    CallAtSteps(object(), param.updateTextCallback);

    pause = param.pause && !param.preserveTimeScale && !param.showRuzizudedPopup;
    // Reads `pause`, so it must follow the line above; OnEnable may have asked with the old value.
    HoldTime();

    enableButtonDelay = param.enableButtonDelay;
    dismissOnBackgroundTouch = param.dismissOnBackgroundTouch;
    if (param.onDismiss) onDismiss.Connect(this, param.onDismiss);
    startPoint = param.startPoint;
    endPoint = param.endPoint;

    for (auto& request : param.buttonParams) AddButton(param, request);
    for (auto& request : param.objParams) AddObject(request);
    // Added after the other objects and put at index 0, so it stands above the picture and the
    // header.
    if (param.showRuzizudedPopup) AddObject({.made = Template::Find("ui/UIRuzizudedPopup"), .siblingOrder = 0});
    // Only now is it known which container got buttons. An empty one is hidden, or its padding
    // would still take room.
    for (auto& container : {horizontalButtonContainer, verticalButtonContainer}) {
        container->SetActive(!container->Children().empty());
    }
}

void UIDecisionPanel::ShowTexts(const UIDecisionPanelParams& param) {
    auto show = [](Label& label, const std::optional<std::string>& text) {
        // A missing text hides its label, while an empty one leaves it active and blank.
        label.object().SetActive(text.has_value());
        Look::SetTerm(label, text.value_or(""));
    };
    show(*headerText, param.headerText);
    show(*subheaderText, param.subheaderText);
    show(*bodyText, param.bodyText);
    show(*footerText, param.footerText);
    // Here -1 stands for "not given". If only one of the two is given, the other is passed on as
    // -1.
    if (param.bodyTextPreferredHeight != -1 || param.bodyTextPreferredWidth != -1) {
        bodyText->object().GetOrAdd<LayoutElement>().SetPreferred(
            {param.bodyTextPreferredWidth, param.bodyTextPreferredHeight});
    }
}

void UIDecisionPanel::ShowPicture(const UIDecisionPanelParams& param) {
    const Sprite* sprite = param.sprite;
    // The address is only tried when the request brings no sprite. If nothing loads, the picture
    // is hidden.
    if (!sprite && !param.spriteURL.empty()) sprite = UISpriteResolver::Load(param.spriteURL);
    image->object().SetActive(sprite != nullptr);
    image->SetSprite(sprite);
    // Painted pictures get round corners. Icons, which have one colour of their own, have no corners to round.
    bool isPainted = sprite && sprite->color == WHITE;
    image->SetStyle({.radius = isPainted ? Look::BUTTON_RADIUS : 0});
    image->SetColor(param.spriteColor);
    if (param.spriteHeight > 0) image->object().Get<LayoutElement>()->SetPreferredHeight(float(param.spriteHeight));
}

void UIDecisionPanel::Arrange(const UIDecisionPanelParams& param) {
    auto* layout = panel->Get<VerticalLayout>();
    auto pad = [&param](VerticalLayout& group, Margins padding) {
        // Takes away the sides that the request doesn't want: margins of 14 without hPadding keep
        // 14 above and below and 0 at the sides.
        if (!param.vPadding) padding.top = padding.bottom = 0;
        if (!param.hPadding) padding.left = padding.right = 0;
        group.SetPadding(padding);
    };
    pad(*layout, layout->Padding());
    content->Get<VerticalLayout>()->SetSpacing(float(param.layoutSpacing));
    if (param.bodyFlexibleWidth > 0 || param.bodyFlexibleHeight > 0) {
        // A share of 0 is passed on as unset, so that giving only one of the two doesn't fix the
        // other at 0.
        auto share = [](int flexible) { return flexible > 0 ? float(flexible) : LayoutElement::UNSET; };
        content->GetOrAdd<LayoutElement>().SetFlexible(
            {share(param.bodyFlexibleWidth), share(param.bodyFlexibleHeight)});
    }
    if (param.colorBodyBackground != CLEAR) SetImageColor(*bodyBG, param.colorBodyBackground);
    // Asked after the colours are set, since either the light mode or the request may have given
    // the body a background. A visible background needs space around the text; without one, only
    // the sides are kept free when there is a cross.
    if (bodyBG->Style().top != CLEAR) {
        pad(*content->Get<VerticalLayout>(), Margins::All(14));
    } else if (param.showCloseButton) {
        pad(*content->Get<VerticalLayout>(), {.left = 18, .right = 18});
    }
    if (param.colorPanelBackground != CLEAR) SetImageColor(*panel->Get<Image>(), param.colorPanelBackground);
    if (param.hideBodyBG) {
        bodyBG->SetEnabled(false);
        // A header of nothing but spaces counts as empty here, but a subheader of spaces doesn't.
        if (Trim(param.headerText.value_or("")).empty() && param.subheaderText.value_or("").empty()) {
            headerText->object().SetActive(false);
        }
    }
}

void UIDecisionPanel::AddButton(const UIDecisionPanelParams& param, const UIDecisionPanelButtonParams& request) {
    UIButtonBase* made =
        MakeButton(request.placeInRow ? *horizontalButtonContainer : *verticalButtonContainer, request);
    if (!made) return;
    UIButtonBase& button = *made;
    // MainControl looks up OKOptionIndex in this list, so the order of the requests must be kept.
    buttons.push_back(button);

    bool isDismiss = request.color == Look::DISMISS;
    // Which button says no: rather one that only closes the panel. A single button that destroys nothing says no, too,
    // since it is the only way out.
    bool isOnlyWay = param.buttonParams.size() == 1 && request.color != Look::BAD && request.adType == AdType::NONE;
    // Of two dismiss buttons, the one without an action wins: it replaces an earlier one that has
    // an action and isn't replaced by a later one that has. If neither has an action, the last
    // wins.
    if ((isDismiss && (!decliningButton || !request.onButtonDown)) || isOnlyWay) decliningButton = button;
    Color tint = !isDismiss        ? request.color
                 : param.lightMode ? LIGHT_DISMISS
                 : isOnlyWay       ? Look::MAIN   // a single button refuses nothing
                                   : Look::DISMISS;
    PaintButton(button, request, tint, param.lightMode);
    SizeButton(button.object(), request);
    CallAtSteps(button.object(), request.updateButtonCallback);
    button.timeBetweenClicks = request.timeBetweenClicks;
    button.takesDoubleClickAsOne = request.takesDoubleClickAsOne;

    // A handler that the button brought along still runs first. If the action calls CloseAfter,
    // the ClosePanel below does nothing, and the panel closes after the animation instead.
    button.onButtonDown = [this, before = button.onButtonDown, request] {
        if (before) before();
        if (request.onButtonDown) request.onButtonDown();
        if (!request.onButtonDown || request.closePanelOnButtonDown) ClosePanel();
        if (request.disableOnButtonDown) DisableAllButtons();
        if (request.adType != AdType::NONE) ButtonTimeOut();
    };
    OnButtonAdded.Raise(*this, button, request);
}

void UIDecisionPanel::AddObject(const UIDecisionPanelObjectParams& request) {
    if (!request.obj && !request.made) return;
    // A template wins over a ready object, which is moved into the content instead of being made
    // there.
    SceneObject& placed = request.made ? request.made.Make(*content) : *request.obj;
    if (!request.made) placed.SetParent(content.Get(), Place::Drop);
    if (request.onInstantiated) request.onInstantiated(placed);
    // A negative order leaves the object where it was added.
    if (request.siblingOrder >= 0) placed.SetSiblingIndex(size_t(request.siblingOrder));
}

void UIDecisionPanel::ApplyLightMode() {
    Image& face = *panel->Get<Image>();
    SetImageColor(face, LIGHT_PANEL);
    ImageStyle style = face.Style();
    style.border = CLEAR;
    face.SetStyle(style);
    SetImageColor(*bodyBG, LIGHT_BODY);
    for (auto& label : {headerText, subheaderText, bodyText, footerText}) label->SetColor(LIGHT_TEXT);
    for (Graphic* part : closeButton->object().GetAllInChildren<Graphic>(Inactive::Include)) {
        // Each part keeps its own alpha, so that what was see-through on the cross stays so.
        part->SetColor(LIGHT_TEXT.WithAlpha(part->GetColor().a));
    }
}

void UIDecisionPanel::DisableAllButtons() {
    for (auto& button : buttons) {
        // A button may have been destroyed since it was added, so both the reference and its
        // control are checked.
        if (button && button->Button()) button->Button()->SetInteractable(false);
    }
}

// -- Closing

void UIDecisionPanel::ClosePanel() {
    // Every way of closing comes through here, so a tap or a button can't cut the animation of
    // CloseAfter short.
    if (!actionInProgress) UIBasePanel::ClosePanel();
}

// A panel that a tap beside it doesn't close may have a cross.
void UIDecisionPanel::Leave() {
    // The base closes the panel if a tap may do so, and does nothing if there is no cross either.
    // Pressing the cross, rather than closing, lets onCancel run.
    if (dismissOnBackgroundTouch || !closeButton->IsActive()) return UIBasePanel::Leave();
    closeButton->TryPressButton();
}

void UIDecisionPanel::CloseAfter(std::optional<Routine> animation, std::function<void()> onClosed) {
    // The first call wins: a later one is dropped together with its animation and its callback.
    if (actionInProgress || IsClosing()) return;
    actionInProgress = true;
    afterClose = std::move(onClosed);
    DisableAllButtons();
    StartRoutine(CloseAfterCR(this, std::move(animation)));
}

Routine UIDecisionPanel::CloseAfterCR(Ref<UIDecisionPanel> panel, std::optional<Routine> animation) {
    if (animation) co_await std::move(*animation);
    // Must be cleared first, or ClosePanel would refuse.
    panel->actionInProgress = false;
    panel->ClosePanel();
}

void UIDecisionPanel::OnStart() {
    UIBasePanel::OnStart();
    // In some languages, words are too long to stand side by side.
    SceneObject& row = *horizontalButtonContainer;
    // What the body leaves for the row: with a width of 460 and 20 of padding on each side that is
    // 420, so a row that prefers 450 is turned into a column.
    float room = RectOf(*panel).Width() - panel->Get<VerticalLayout>()->Padding().Size().x;
    if (!row.IsActive() || RectOf(row).PreferredWidth() <= room) return;
    // Init has hidden the column if it had no buttons. Taking the first child each time keeps the
    // buttons in order.
    verticalButtonContainer->SetActive(true);
    while (!row.Children().empty()) row.Child(0).SetParent(verticalButtonContainer.Get(), Place::Drop);
    row.SetActive(false);
}

Control* UIDecisionPanel::MainControl() const {
    // If the player can only close the panel, Enter closes it.
    if (buttons.empty() && closeButton->IsActive() && !content->GetInChildren<Control>()) return closeButton->Button();
    // A negative index turns into a huge one and fails the check below, so Enter then has no
    // button to press.
    size_t index = size_t(OKOptionIndex);
    return index < buttons.size() && buttons[index] ? buttons[index]->Button() : nullptr;
}

void UIDecisionPanel::OnDestroy() {
    // Runs once the panel is really gone, not when its fading begins. A panel destroyed without
    // being closed, as with its scene, doesn't call it.
    if (IsClosing() && afterClose) std::exchange(afterClose, nullptr)();
}

}   // namespace game
