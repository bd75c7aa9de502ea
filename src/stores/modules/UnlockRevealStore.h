#pragma once

#include "stores/lists/BaseStore.h"
#include "stores/modules/UnlockRevealCover.h"
#include "stores/rules/ModuleShelf.h"

namespace game {

class ModuleCard;
class ParentHScrollRect;

// A page of modules in the shop. Each module that has opened since the player last looked is revealed once. Meanwhile
// the player can only hurry the reveal, by taps.
class UnlockRevealStore final : public BaseStore {
public:
    static UnlockRevealStore& AddPage(ParentHScrollRect& pager, ModuleShelf shelf, const std::string& term);

    ModuleShelf shelf;
    ModuleShelf::BadgeCountMode badgeCountMode = ModuleShelf::BadgeCountMode::Unseen;
    bool animateUnseenCards = true;   // if not, the next visit finds all of them open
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
    engine::Routine CenterRevealRow(engine::Ref<engine::SceneObject> row, float duration);
    engine::Routine RevealPause(float duration);

    engine::Ref<ParentHScrollRect> tabScroll;
    int page = 0;
    std::vector<engine::Ref<engine::SceneObject>> rows;
    engine::Ref<engine::SceneObject> singularHeader;   // the heading above the modules that have a row to themselves

    engine::RoutineHandle revealRoutine;
    int pendingSkips = 0;
    bool revealHurried = false;
    int64_t revealStartFrame = 0;
    double revealLastTapTime = -1;
};

}   // namespace game
