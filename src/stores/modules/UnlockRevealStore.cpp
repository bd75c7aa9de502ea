#include "stores/modules/UnlockRevealStore.h"

#include "economy/Calculator.h"
#include "engine/canvas/Pointers.h"
#include "engine/input/Input.h"
#include "engine/render/Screen.h"
#include "stores/modules/ModuleCard.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"
#include "ui/kit/ScrollViews.h"
#include "ui/kit/TabStrip.h"
#include "ui/navigation/GamepadNavExperiment.h"
#include "ui/panels/UIBasePanel.h"

using namespace engine;
using namespace Tarn::Quill::Gamepad;

namespace game {

static Vector2 HandPlace() {
    const PointerEvent* mouse = pointers().Last(LEFT_BUTTON);
    return mouse ? mouse->position : Vector2(0);
}

// -- The page

UnlockRevealStore& UnlockRevealStore::AddPage(ParentHScrollRect& pager, ModuleShelf shelf, const std::string& term) {
    SceneObject& column = pager.AddPage(shelf.TabId, term);
    auto& store = column.Add<UnlockRevealStore>();
    store.shelf = std::move(shelf);
    store.tabScroll = pager;
    store.page = pager.PageCount() - 1;
    if (store.shelf.Rows().empty()) Look::Align(Look::AddNote(column, "w_modules_elsewhere"), TextAlign::Center);
    for (const StoreTable::ModuleRow& entries : store.shelf.Rows()) {
        if (entries.modules.size() == 1 && !store.singularHeader)
            store.singularHeader = Look::AddName(column, "w_modules_singular").object();
        SceneObject& row = *store.rows.emplace_back(Look::AddRow(column, "modules", 8));
        row.Get<HorizontalLayout>()->SetSizes(StackLayout::Sizes::Stretched, StackLayout::Sizes::Stretched);
        for (const StoreTable::Module& entry : entries.modules) {
            ItemInfo* module = ItemInfo::FindItemOrNull(entry.id);
            if (!module) continue;
            UIItem& card = entry.letter.empty() ? static_cast<UIItem&>(UIRiduviStackableUpgrade::Add(row, *module))
                                                : UIRiduviPermanentUpgrade::Add(row, entry);
            card.Init(&store, *module);
            store.allItems.push_back(card);
        }
    }
    if (!store.shelf.Rows().empty()) store.laterNote = Look::AddNote(column, "w_modules_later").object();
    store.ApplyRowVisibility();
    store.Refresh();
    return store;
}

// In the first world a single note stands for all locked modules, so that the page stays simple.
void UnlockRevealStore::ApplyRowVisibility() {
    bool showsLocked = Calculator::HasPrestigedMainSim(), showsSingular = false;
    if (laterNote) laterNote->SetActive(!showsLocked);
    for (const auto& card : allItems) card->object().SetActive(showsLocked || !ModuleShelf::IsLocked(*card->itemInfo));
    for (size_t i = 0; i < rows.size(); ++i) {
        const StoreTable::ModuleRow& row = shelf.Rows()[i];
        rows[i]->SetActive(ModuleShelf::IsRowOpen(row) &&
                           std::ranges::any_of(rows[i]->Children(), [](const auto& card) { return card->IsActive(); }));
        showsSingular |= rows[i]->IsActive() && row.modules.size() == 1;
    }
    if (singularHeader) singularHeader->SetActive(showsSingular);
}

// Whether the player is looking at this page.
bool UnlockRevealStore::IsVisited() const {
    return tabScroll->CurrentPage() == page && object().GetInParents<UIBasePanel>() == UIBasePanel::ActivePanel();
}

void UnlockRevealStore::OnFixedStep() {
    tabScroll->strip->tabs[size_t(page)]->SetCount(shelf.GetCount(ModuleShelf::BadgeCountMode::Affordable));
    if (std::abs(tabScroll->CurrentPage() - page) <= 1) UpdateCanAfford();
    if (!IsVisited()) availableBefore = 0;
    if (!IsVisited() || IsRevealing()) return;
    ApplyRowVisibility();
    if (std::exchange(availableBefore, shelf.Available().size()) != shelf.Available().size()) {
        Refresh();
        revealOffset = List().Offset();
        handBefore = HandPlace();
    }
    HandleTabVisit();
}

// -- The reveal

bool UnlockRevealStore::ShouldReveal(const ItemInfo& module) const {
    return animateUnseenCards && badgeCountMode == ModuleShelf::BadgeCountMode::Unseen && !shelf.HasSeen(module.type) &&
           shelf.IsAvailable(module);
}

ModuleCard& UnlockRevealStore::CardOf(const ItemInfo& module) const {
    return static_cast<ModuleCard&>(*GetItem(module.type));
}

void UnlockRevealStore::HandleTabVisit() {
    if (badgeCountMode != ModuleShelf::BadgeCountMode::Unseen || !animateUnseenCards) return shelf.MarkAvailableSeen();
    std::vector<ItemInfo*> unseen = shelf.Unseen();
    if (!MayScroll()) std::erase_if(unseen, [this](const ItemInfo* module) { return !IsInView(CardOf(*module)); });
    if (unseen.empty() || !UIManager::IsInputEnabled) return;
    pendingSkips = 0;
    revealStartFrame = clocks().FrameCount();
    revealRoutine = StartRoutine(RevealCards({unseen.begin(), unseen.end()}));
}

// A tap anywhere hurries the reveal, and also does what it always does: on another tab or on the ×, it ends the reveal.
void UnlockRevealStore::OnFrame() {
    if (!IsRevealing()) return;
    if (!IsVisited()) return CancelReveal();
    bool isTapped = std::ranges::any_of(input().Events(), [](const InputEvent& event) {
        return event.kind == InputEvent::PointerDown && (event.pointer == LEFT_BUTTON || event.pointer == 0);
    });
    if (clocks().FrameCount() == revealStartFrame || !(isTapped || GamepadNavExperiment::CheckOKButtonUp())) return;
    ++pendingSkips;
    revealLastTapTime = clocks().RealTime();
}

// What a reveal holds while it runs. However the reveal ends, the cards that it hasn't come to are covered again.
struct UnlockRevealStore::RevealHold {
    Ref<UnlockRevealStore> store;
    PresentationHold controller{};

    ~RevealHold() {
        if (!store || store->object().IsDestroyed() || !store->IsActive() || world().IsTearingDown()) return;
        for (const auto& card : store->allItems) static_cast<ModuleCard&>(*card).RestoreRevealVisuals();
    }
};

Routine UnlockRevealStore::RevealCards(std::vector<Ref<ItemInfo>> queue) {
    constexpr float SCROLL = 0.12f, FIRST_PAUSE = 0.2f, PAUSE = 0.03f, AFTER_A_TAP = 0.3f, UNHURRIED = 3;
    // The player waits for all cards, so each takes less time the more there are.
    float pace = std::min(UNHURRIED / float(queue.size()), 1.f);
    RevealTiming quick{timing.brighten * pace, timing.burst * pace, timing.fade * pace, timing.fadeDelay * pace};
    float offset = List().Offset();
    RevealHold hold{this};
    auto consumeSkip = [this] {
        if (pendingSkips == 0) return false;
        --pendingSkips;
        return revealHurried = true;
    };
    co_await NextFrame();
    const SceneObject* row = nullptr;
    for (const auto& module : queue) {
        if (!module || !ShouldReveal(*module)) continue;
        ModuleCard& card = CardOf(*module);
        bool isFirst = !row;
        if (std::exchange(row, card.object().Parent()) != row)
            co_await CenterRevealRow(card, isFirst ? 0 : SCROLL * pace);
        if (isFirst) co_await RevealPause(FIRST_PAUSE);
        if (!IsInView(card)) continue;

        revealHurried = false;
        co_await card.RevealCover().Play(quick, consumeSkip);
        shelf.MarkSeen(module->type);
        if (!card.RevealCover().IsBursting()) card.RestoreRevealVisuals();
        if (!revealHurried) co_await RevealPause(PAUSE * pace);
    }
    // A tap that was meant to hurry the last card must not buy it.
    co_await Until{[&] {
        auto isBursting = [this](const auto& module) { return module && CardOf(*module).RevealCover().IsBursting(); };
        return std::ranges::none_of(queue, isBursting) && clocks().RealTime() - revealLastTapTime >= AFTER_A_TAP;
    }};
    ScrollForReveal(offset);
}

ChildVScrollRect& UnlockRevealStore::List() const { return *object().GetInParents<ChildVScrollRect>(); }

// A lock opens only where the player sees it: the list scrolls there, or the lock waits until the player does.
bool UnlockRevealStore::IsInView(const ModuleCard& card) const {
    const CanvasRect& row = RectOf(*card.object().Parent());
    float middle = List().OffsetOf(row) + row.Height() / 2 - List().Offset();
    return middle >= 0 && middle <= List().View().Height();
}

// Once the player has scrolled the list, it no longer scrolls by itself. Nor does it while the mouse is on it or has
// set out for it, so that no card slides away from a hand that aims at it. A hand that only trembles doesn't count.
bool UnlockRevealStore::MayScroll() const {
    return List().Offset() == revealOffset && !pointers().IsMouseOver(List().object()) &&
           glm::distance(HandPlace(), handBefore) < Pointers::DRAG_DISTANCE * screen().density;
}

void UnlockRevealStore::ScrollForReveal(float offset) {
    if (!MayScroll()) return;
    List().SetOffset(offset);
    revealOffset = List().Offset();
}

// Brings a row to the middle, unless all of it is in view.
Routine UnlockRevealStore::CenterRevealRow(const ModuleCard& card, float duration) {
    const ChildVScrollRect& scroll = List();
    const CanvasRect& row = RectOf(*card.object().Parent());
    float from = scroll.Offset(), top = scroll.OffsetOf(row), view = scroll.View().Height();
    if (top >= from && top + row.Height() <= from + view) co_return;
    float to = std::clamp(top + (row.Height() - view) / 2, 0.0f, std::max(scroll.Content().Height() - view, 0.0f));
    for (float progress = 0; progress < 1 && duration > 0 && from != to;) {
        ScrollForReveal(std::lerp(from, to, glm::smoothstep(0.0f, 1.0f, progress)));
        co_await NextFrame();
        progress += float(clocks().RealDeltaTime()) / duration;
    }
    ScrollForReveal(to);
}

Routine UnlockRevealStore::RevealPause(float duration) {
    for (double elapsed = 0; elapsed < duration && pendingSkips == 0; elapsed += clocks().RealDeltaTime())
        co_await NextFrame();
}

}   // namespace game
