#pragma once

// Classes call the chamber the map room.

#include "engine/scene/Component.h"

namespace engine {
class Label;
}

namespace game {

// A panel that names the chamber, with the metabits and a word on the research. The panel is hidden at first.
class UIMaproom final : public engine::Component {
public:
    static UIMaproom& AddTo(engine::SceneObject& parent);
    bool IsLoaded() const { return object().IsActive(); }
    void Load();
    void Unload() { object().SetActive(false); }
    static void OnCloseClicked();

    void OnFixedStep() override;

private:
    engine::Ref<engine::Label> txtBank, txtNotice;
};

}   // namespace game
