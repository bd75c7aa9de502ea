#pragma once

#include "prestige/rules/AscensionCanisters.h"
#include "stores/lists/ListStore.h"

namespace game {

class BitList;
class UIAscensionCanister;

// The tab of metabits, or of knowledge: the canister that earns them, and below it what they buy. Until the compiler of
// knowledge is bought, the tab of knowledge only says that it is missing.
class BitStore final : public DashboardPanel, public Quill::Util::IInit {
public:
    static engine::SceneObject& Build(engine::SceneObject& parent, AscensionCanisters::Type type);

    engine::Ref<UIAscensionCanister> canister;
    engine::Ref<ListStore> rows;

    void Init() override;
    void Cleanup() override { rows->Cleanup(); }
    void Refresh() override;
    void UpdateCanAfford() override;
    int GetCount() override;
    bool IsLocked() const override;

    void OnEnable() override { CallSort(); }

private:
    void CallSort();
    // Sorts the rows once the player has stopped buying and the mouse has left them, so that no other row slides under
    // the next click.
    void SortSoon();

    AscensionCanisters::Type type{};
    BitList* list = nullptr;
    engine::Tween delayedSort;
};

}   // namespace game
