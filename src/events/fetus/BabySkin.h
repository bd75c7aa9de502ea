#pragma once

#include "engine/base/Color.h"
#include "engine/base/Ref.h"

namespace engine {
class MeshRenderer;
class SceneObject;
}   // namespace engine

namespace game {

// The child's skin: clear as glass at first, and from the fifth month on in a tone of its own.
class BabySkin {
public:
    static constexpr const char* SkinToneIndexSaveKey = "lte_fetus_skin_tone_index";   // the name of a preference
    static void PickTone();
    static std::optional<engine::Color> Tone();   // none if the preference is no place in the palette

    // Organs keep their own colours, and eyes take no tone.
    void Cover(const engine::SceneObject& baby, std::span<const engine::Ref<engine::SceneObject>> organs);
    // Shows the skin in this month, counted from 0, when so much of the month's growth is done.
    void Show(int month, float progress = 1) const;

private:
    std::vector<engine::Ref<engine::MeshRenderer>> renderers;
};

}   // namespace game
