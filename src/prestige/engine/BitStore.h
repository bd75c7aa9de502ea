#pragma once

#include "prestige/rules/AscensionCanisters.h"
#include "stores/lists/ListStore.h"

namespace game {

class BitList;
class UIAscensionCanister;

// The tab of metabits, or of knowledge: the canister that earns them, and below it what they buy. Until the compiler of
// knowledge is bought, the tab of knowledge only says that it is missing.
class BitStore final : public InitableStore {
public:
    static engine::SceneObject& Build(engine::SceneObject& parent, AscensionCanisters::Type type);

    engine::Ref<UIAscensionCanister> canister;
    engine::Ref<ListStore> rows;

    void Init() override;
    void Refresh() override;
    void UpdateCanAfford() override;
    int GetCount() override;
    bool IsLocked() const override;
    UIItem* GetItem(std::string_view type) const override { return rows->GetItem(type); }
    Tarn::Quill::NavNodes GetNavFilteredItems() override;

    void OnEnable() override { CallSort(); }

private:
    void CallSort();
    // Sorts the rows once the player has stopped buying and the mouse has left them, so that no other row slides under
    // the next click. A controller is on the rows for as long as one of them can be paid.
    void SortSoon();

    AscensionCanisters::Type type{};
    BitList* list = nullptr;
    int64_t navigatedVersion = -1;
    engine::Tween delayedSort;
};

}   // namespace game
