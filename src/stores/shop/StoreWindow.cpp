/*
 * Builds the frame that stores share and lets it slide in from the right edge if it is docked. The
 * window is put together first, with header, pager and an empty footer, and docking then uses its
 * panel, width and pager, so it has to come second. Opening and closing go through the base panel,
 * with sounds and sliding added for a docked window. Balance and width are refreshed in every
 * frame.
 */
#include "stores/shop/StoreWindow.h"

#include "presentation/audio/AudioController.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

StoreWindow& StoreWindow::Add(SceneObject& layer, std::string name, const char* titleTerm, float width) {
    StoreWindow& window = AddPanel<StoreWindow>(layer, std::move(name), width);
    window.width = width;
    SceneObject& body = *window.panel;
    // The panel must not shrink to its content, because the anchors below stretch it from the
    // bottom to the top of its parent.
    body.Get<SizeFitter>()->SetFits(false, false);
    body.Get<VerticalLayout>()->SetPadding({.left = 20, .right = 20, .top = 14, .bottom = 16});
    body.Get<VerticalLayout>()->SetSpacing(8);
    RectOf(body).SetAnchors(BOTTOM, TOP).SetSizeDelta({width, 0});

    window.header = Look::AddRow(body, "header", 10);
    window.header->Get<HorizontalLayout>()->SetPadding({.left = 4, .right = 34});
    Label& title = Look::AddTitle(*window.header, titleTerm);
    Look::Align(title, TextAlign::Left);
    // The title takes the spare width and so pushes the balance to the end of the row.
    title.object().Add<LayoutElement>().SetFlexible({1, -1});
    window.balance = Look::AddPlain(*window.header, 18, Look::HIGHLIGHT, true);
    Look::RunAsRead(*window.header);

    SceneObject& room = AddRect(body, "pages place").object();
    room.Add<LayoutElement>().SetFlexible({1, 1});
    window.pager = AddPager(room, "pager");
    window.pager->disableAutohideTabs = true;
    window.footer = Look::AddColumn(body, "footer");
    Look::AddCloseButton(body, [&window] { window.ClosePanel(); });
    return window;
}

void StoreWindow::DockRight() {
    RectOf(*panel).SetAnchors(BOTTOM_RIGHT, TOP_RIGHT).SetPivot(RIGHT);
    startPoint = endPoint = ScreenEdge::Right;
    slider = object().Add<SliderRect>([this](SliderRect& made) {
        made.panel = RectOf(*panel->Parent());
        made.distance = width;
    });
    // Pushing the window away closes it, and closing it slides it out, so the two ways of leaving
    // end alike.
    slider->OnSlideOut.Connect(this, [this] { ClosePanel(); });
    pager->hSliderRect = slider;
    openSfx = closeSfx = {};   // a quiet sound takes their place
}

void StoreWindow::OnStart() {
    UIBasePanel::OnStart();
    if (!slider) return;
    slider->SlideIn();
    AudioController::getSingleton().PlaySfx("buyLogit"_sound, 0.35f);
}

void StoreWindow::ClosePanel() {
    // Asked before the base class closes the panel. A window that is already closing, for instance
    // after being pushed away, doesn't sound twice.
    if (slider && !IsClosing()) AudioController::getSingleton().PlaySfx("buyLogit"_sound, 0.32f, 0.8f);
    UIBasePanel::ClosePanel();
    if (slider) slider->SlideOut();
}

void StoreWindow::OnFrame() {
    if (balanceText) balance->SetText(balanceText());
    // A narrow screen caps the width: of 660 wanted, a parent 500 wide leaves 500.
    RectOf(*panel).SetSizeDelta({std::min(width, RectOf(*panel->Parent()).Width()), 0});
}

}   // namespace game
