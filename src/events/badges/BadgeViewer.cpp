#include "events/badges/BadgeViewer.h"

#include "events/hub/EventLook.h"
#include "events/rules/EventSchedule.h"
#include "items/ItemInfo.h"
#include "items/NamesOfEvents.h"
#include "text/LocalizedUiText.h"
#include "text/TextEdits.h"
#include "ui/UIManager.h"

using namespace engine;

namespace game {

Badge_View_UI* Badge_View_UI::Init(const ItemInfo& info) {
    std::vector<Badge_Info::Badge> won = Badge_Info::LoadedDatabase().badgeInfos;
    std::erase_if(won, [](const auto& badge) { return !ItemInfo::FindItem(badge.itemId).OwnsAnyAmountOf(); });
    auto shown = std::ranges::find(won, info.type, &Badge_Info::Badge::itemId);
    if (shown == won.end()) return nullptr;

    auto& viewer = AddPanel<Badge_View_UI>(ui().GetPanelContainer(), "Badges", 460);
    viewer.extraDarkBG = true;
    viewer.currentIndex = size_t(shown - won.begin());
    viewer.playerUnlockedBadges = std::move(won);
    SceneObject& area = AddRect(viewer.object(), "around the badge").object();
    area.Add<TouchArea>();
    area.SetSiblingIndex(viewer.backdrop->object().SiblingIndex() + 1);
    viewer.UpdateBadgeUI();
    Look::AddCloseButton(*viewer.panel, [&viewer] { viewer.ClosePanel(); });
    return &viewer;
}

void Badge_View_UI::Turn(size_t pages) {
    currentIndex = (currentIndex + pages) % playerUnlockedBadges.size();
    UpdateBadgeUI();
}

void Badge_View_UI::UpdateBadgeUI() {
    const Badge_Info::Badge& badge = currentBadge();
    const ItemInfo& item = ItemInfo::FindItem(badge.itemId);
    Ref<SceneObject> turned = page;
    page = Look::AddColumn(*panel, "page", 8);
    page->MoveToBack();
    Look::AddTitle(*page, badge.badgeSimulationName);
    EventLook::Centered(Look::AddNote(*page, Utility::CapitalizeFirstLetter(LocalizedUiText::Get(badge.eventSubject))));

    SceneObject& stage = AddRect(*page, "stage").object();
    stage.Add<LayoutElement>().SetPreferredHeight(230).SetMin({0, 230});
    if (const LTEData* event = LteServer::FindData(badge.eventID)) EventLook::AddPattern(stage, *event);
    Image& picture = Look::AddIcon(stage, item.icon(), 190);
    picture.rect().PlaceAt(CENTER, {0, 0}, {190, 190});
    Shine(picture, 0.8_s).Delay(0.2_s).InRealTime();
    if (badge.Level() > 1) EventLook::AddCorner(stage, std::to_string(badge.Level()), Look::HIGHLIGHT, BOTTOM_RIGHT);
    if (playerUnlockedBadges.size() > 1) AddArrows(stage);

    Look::AddTitle(*page, item.DisplayName()).SetColor(Look::LIFE);
    EventLook::Centered(Look::AddText(*page, badge.Description())).object().Add<LayoutElement>().SetMin({-1, 62});
    EventLook::Centered(Look::AddName(*page, LocalizedUiText::Format(NamesOfEvents::BADGE_LEVEL, badge.Level())));
    EventLook::Centered(Look::AddName(*page, badge.BoostText()));
    if (turned) turned->SetActive(false), turned->Destroy();
}

// The arrows go along from page to page, so that keys and a controller stay on theirs.
void Badge_View_UI::AddArrows(SceneObject& stage) {
    if (!previous) {
        previous = EventLook::AddArrow(stage, "previous", LEFT, [this] { ScrollLeftCheckingDrag(); });
        next = EventLook::AddArrow(stage, "next", RIGHT, [this] { ScrollRightCheckingDrag(); });
    }
    for (const auto& arrow : {previous, next}) arrow->SetParent(&stage, Place::Drop);
}

void Badge_View_UI::OnPointerClick(PointerEvent& event) {
    if (!ButtonsReact()) return;
    constexpr float EDGE = 0.1f;
    Rect window = RectOf(object()).AreaOnScreen();
    float across = (event.position.x - window.min.x) / window.Size().x;
    if (across < EDGE) ScrollLeft();
    else if (across > 1 - EDGE) ScrollRight();
    else ClosePanel();
}

void Badge_View_UI::OnDrag(PointerEvent& event) {
    constexpr float SIDEWAYS = 0.65f;
    Vector2 way = event.position - event.pressPosition;
    if (dragging || std::abs(way.x) <= SIDEWAYS * glm::length(way)) return;
    dragging = true;
    way.x > 0 ? ScrollRight() : ScrollLeft();
}

}   // namespace game
