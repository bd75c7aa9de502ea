#pragma once

#include "stores/lists/BaseStore.h"
#include "stores/modules/UnlockRevealCover.h"
#include "stores/rules/ModuleShelf.h"

namespace game {

class ChildVScrollRect;
class ModuleCard;
class ParentHScrollRect;

// A page of modules in the shop. Each module that has opened since the player last looked is revealed once. A tap
// hurries the reveal, and until that is over no card can be bought.
class UnlockRevealStore final : public BaseStore {
public:
    static UnlockRevealStore& AddPage(ParentHScrollRect& pager, ModuleShelf shelf, const std::string& term);

    ModuleShelf shelf;
    ModuleShelf::BadgeCountMode badgeCountMode = ModuleShelf::BadgeCountMode::Unseen;
    bool animateUnseenCards = true;
    RevealTiming timing;

    bool ShouldReveal(const ItemInfo& module) const;
    bool IsRevealing() const { return revealRoutine.IsRunning(); }
    void CancelReveal() { revealRoutine.Stop(); }

    int GetCount() override { return shelf.GetCount(badgeCountMode); }

    void OnFixedStep() override;
    void OnFrame() override;

private:
    struct RevealHold;

    bool IsVisited() const;
    void ApplyRowVisibility();
    void HandleTabVisit();
    ModuleCard& CardOf(const ItemInfo& module) const;
    engine::Routine RevealCards(std::vector<engine::Ref<ItemInfo>> queue);
    engine::Routine CenterRevealRow(const ModuleCard& card, float duration);
    engine::Routine RevealPause(float duration);
    ChildVScrollRect& List() const;
    bool IsInView(const ModuleCard& card) const;
    bool MayScroll() const;
    void ScrollForReveal(float offset);

    engine::Ref<ParentHScrollRect> tabScroll;
    int page = 0;
    std::vector<engine::Ref<engine::SceneObject>> rows;
    engine::Ref<engine::SceneObject> singularHeader;   // the heading above the modules that have a row to themselves
    engine::Ref<engine::SceneObject> laterNote;        // shown in the first world instead of the locked modules

    engine::RoutineHandle revealRoutine;
    int pendingSkips = 0;
    bool revealHurried = false;
    int64_t revealStartFrame = 0;
    double revealLastTapTime = -1;
    float revealOffset = 0;             // how far the list was scrolled last, other than by the player
    engine::Vector2 handBefore{0, 0};   // the mouse's place when the player came to the page, or new modules did
    size_t availableBefore = 0;
};

}   // namespace game
