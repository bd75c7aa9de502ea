#include "stores/modules/UnlockRevealStore.h"

#include "engine/canvas/Pointers.h"
#include "engine/input/Input.h"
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

// -- The page

UnlockRevealStore& UnlockRevealStore::AddPage(ParentHScrollRect& pager, ModuleShelf shelf, const std::string& term) {
    SceneObject& column = pager.AddPage(shelf.TabId, term);
    auto& store = column.Add<UnlockRevealStore>();
    store.shelf = std::move(shelf);
    // After a long time away from the shop, the player would have to wait for many cards. So they are open at once, and
    // only later ones are revealed.
    constexpr size_t MOST_REVEALED = 4;
    store.animateUnseenCards = store.shelf.Unseen().size() <= MOST_REVEALED;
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
    store.ApplyRowVisibility();
    store.Refresh();
    return store;
}

void UnlockRevealStore::ApplyRowVisibility() {
    bool showsSingular = false;
    for (size_t i = 0; i < rows.size(); ++i) {
        const StoreTable::ModuleRow& row = shelf.Rows()[i];
        rows[i]->SetActive(ModuleShelf::IsRowOpen(row));
        showsSingular |= rows[i]->IsActive() && row.modules.size() == 1;
    }
    if (singularHeader) singularHeader->SetActive(showsSingular);
}

// Whether the player is looking at this page.
bool UnlockRevealStore::IsVisited() const {
    return tabScroll->CurrentPage() == page && object().GetInParents<UIBasePanel>() == UIBasePanel::ActivePanel();
}

void UnlockRevealStore::OnFixedStep() {
    tabScroll->strip->tabs[size_t(page)]->SetCount(GetCount());
    if (std::abs(tabScroll->CurrentPage() - page) <= 1) UpdateCanAfford();
    ApplyRowVisibility();
    if (IsVisited() && !IsRevealing()) HandleTabVisit();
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
    if (badgeCountMode != ModuleShelf::BadgeCountMode::Unseen || !animateUnseenCards) {
        shelf.MarkAvailableSeen();
        animateUnseenCards = true;
        return;
    }
    std::vector<ItemInfo*> unseen = shelf.Unseen();
    if (unseen.empty() || !UIManager::IsInputEnabled) return;
    pendingSkips = 0;
    revealStartFrame = clocks().FrameCount();
    revealRoutine = StartRoutine(RevealCards({unseen.begin(), unseen.end()}));
}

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
    InputHold input = ui().HoldInput();
    PresentationHold controller{};

    ~RevealHold() {
        if (!store || store->object().IsDestroyed() || !store->IsActive() || world().IsTearingDown()) return;
        for (const auto& card : store->allItems) static_cast<ModuleCard&>(*card).RestoreRevealVisuals();
    }
};

Routine UnlockRevealStore::RevealCards(std::vector<Ref<ItemInfo>> queue) {
    constexpr float SCROLL = 0.1f, FIRST_PAUSE = 0.35f, PAUSE = 0.15f, AFTER_A_TAP = 0.3f;
    RevealHold hold{this};
    auto consumeSkip = [this] {
        if (pendingSkips == 0) return false;
        --pendingSkips;
        return revealHurried = true;
    };
    for (const auto& module : queue) CardOf(*module).UpdateView();
    co_await NextFrame();   // rows that have just opened find their places
    SceneObject* row = nullptr;
    for (const auto& module : queue) {
        if (!module || !ShouldReveal(*module)) continue;
        ModuleCard& card = CardOf(*module);
        bool isFirst = !row;
        if (std::exchange(row, card.object().Parent()) != row) co_await CenterRevealRow(row, isFirst ? 0 : SCROLL);
        if (isFirst) co_await RevealPause(FIRST_PAUSE);

        revealHurried = false;
        co_await card.RevealCover().Play(timing, consumeSkip);
        shelf.MarkSeen(module->type);
        if (!card.RevealCover().IsBursting()) card.RestoreRevealVisuals();
        if (!revealHurried) co_await RevealPause(PAUSE);
    }
    // A tap that was meant to hurry the last card must not buy it.
    co_await Until{[&] {
        auto isBursting = [this](const auto& module) { return module && CardOf(*module).RevealCover().IsBursting(); };
        return std::ranges::none_of(queue, isBursting) && clocks().RealTime() - revealLastTapTime >= AFTER_A_TAP;
    }};
}

Routine UnlockRevealStore::CenterRevealRow(Ref<SceneObject> row, float duration) {
    ChildVScrollRect& list = *object().GetInParents<ChildVScrollRect>();
    const CanvasRect& rect = RectOf(*row);
    float from = list.Offset(), to = list.OffsetOf(rect) + (rect.Height() - list.View().Height()) / 2;
    to = std::clamp(to, 0.0f, std::max(list.Content().Height() - list.View().Height(), 0.0f));
    for (float progress = 0; progress < 1 && duration > 0 && from != to;) {
        list.SetOffset(std::lerp(from, to, glm::smoothstep(0.0f, 1.0f, progress)));
        co_await NextFrame();
        progress += float(clocks().RealDeltaTime()) / duration;
    }
    list.SetOffset(to);
}

Routine UnlockRevealStore::RevealPause(float duration) {
    for (double elapsed = 0; elapsed < duration && pendingSkips == 0; elapsed += clocks().RealDeltaTime())
        co_await NextFrame();
}

}   // namespace game
