#pragma once

#include "stores/rows/UIItem.h"

namespace engine {
class CanvasGroup;
class Image;
class Label;
}   // namespace engine

namespace game {

class UIButtonBase;

// One objective of an engine module, which turns green and gets a tick once it is met.
class TerminusObjectiveUI final : public engine::Component {
public:
    static TerminusObjectiveUI& AddTo(engine::SceneObject& parent);
    void Refresh(const ItemInfo* info);   // null hides the objective

private:
    engine::Ref<engine::Image> icon, checkbox;
    engine::Ref<engine::Label> title;
};

// The card of an engine module in the engine's store: what the player needs to unlock the module, and then its
// objectives.
class TerminusNodePanel final : public UIItem {
public:
    static constexpr const char* TEMPLATE = "ui/engine/TerminusNodePanel";
    static engine::SceneObject& Build(engine::SceneObject& parent);

    void Init(BaseStore* setStore, ItemInfo& setItemInfo) override;
    void UpdateCanAfford() override { Refresh(); }
    void Refresh();

    bool TryTriggerItem(int verb, bool byGamepad) override;
    int GetTriggerMask() const override { return Trigger::TAPS; }

    // --- Called by nobody today

    bool IsActivated() const;

private:
    engine::Ref<engine::Label> title, description;
    engine::Ref<engine::SceneObject> objectiveContainer;
    engine::Ref<UIButtonBase> button;
};

// Stands below the banks: the objectives of the module that is being activated, and the button that activates it.
class TerminusMissionHud final : public engine::Component {
public:
    static TerminusMissionHud& AddTo(engine::SceneObject& column);
    void Refresh();

    void OnEnable() override { Refresh(); }
    void OnFixedStep() override { Refresh(); }

private:
    engine::Ref<engine::SceneObject> strip, objectiveContainer;
    engine::Ref<UIButtonBase> button;
};

}   // namespace game
