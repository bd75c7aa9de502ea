#pragma once

#include "engine/scene/Component.h"

namespace game {

// The page of the data log. It is written whenever it comes into view, and holds nothing while it is hidden.
class DataLogUI final : public engine::Component {
public:
    static DataLogUI& AddTo(engine::SceneObject& parent);

    void RefreshJournal();
    void ClearJournal();

    void OnCreate() override;
    void OnEnable() override { RefreshJournal(); }
    void OnDisable() override { ClearJournal(); }

private:
    engine::Ref<engine::SceneObject> contentMain;
};

}   // namespace game
