// The tab of the engine's modules: a panel for each, the cheapest first, and how many are activated.

#include "items/ItemInfo.h"
#include "prestige/engine/EngineLook.h"
#include "prestige/engine/ModulePanel.h"
#include "prestige/rules/EngineModules.h"
#include "stores/lists/BaseStore.h"
#include "ui/UIManager.h"

using namespace engine;

namespace game {

namespace {

class ModuleStore final : public InitableStore {
public:
    Ref<Image> slider;
    Ref<Label> progressTM;

    bool IsTabShown() const override { return !allItems.empty(); }
    int GetCount() override { return 0; }

    void Init() override {
        upgradeTemplate = Template::Find(TerminusNodePanel::TEMPLATE);
        std::vector<ItemInfo*> modules;
        for (auto& [id, item] : ItemInfo::items())
            if (EngineModules::IsEngineModule(*item)) modules.push_back(item);
        std::ranges::stable_sort(modules, {}, [](const ItemInfo* module) { return module->cost().d; });
        for (ItemInfo* module : modules) AddRow(*module);
    }

    void UpdateCanAfford() override {
        // Also hidden panels: a respec brings back those of activated modules.
        for (const auto& node : allItems) node->UpdateCanAfford();
        bool isWide = UIManager::Orientation() == GameOrientation::Landscape;
        GridLayout& grid = *upgradeContainer->Get<GridLayout>();
        grid.SetCellSize({isWide ? 140 : 200, 245});
        grid.SetSpacing(isWide ? 5 : 10);
        // A module is owned once when it is unlocked, and twice when it is activated.
        auto count =
            std::ranges::count_if(allItems, [](const Ref<UIItem>& node) { return node->itemInfo->owned() > 1; });
        if (std::exchange(activated, count) == count) return;
        slider->SetFillAmount(allItems.empty() ? 0 : float(count) / float(allItems.size()));
        progressTM->SetText(fmt::format("<sprite=87> {} / {}", count, allItems.size()));
    }

private:
    std::ptrdiff_t activated = -1;
};

const RegisterTemplate terminus("ui/engine/Terminus", [](SceneObject& parent) -> SceneObject& {
    SceneObject& panel = AddRect(parent, "module store").object();
    SceneObject& list = Look::AddList(panel, "modules");
    panel.Add<ModuleStore>([&](ModuleStore& store) {
        store.progressTM = Look::AddName(list, "");
        store.slider = Look::AddBar(list, EngineLook::CHIPS);
        store.upgradeContainer = AddRect(list, "nodes").object();
        store.upgradeContainer->Add<GridLayout>();
    });
    return panel;
});

}   // namespace

}   // namespace game
