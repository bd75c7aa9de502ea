#pragma once

#include "engine/motion/Tween.h"
#include "ui/kit/Look.h"

namespace game {

struct UIDecisionPanelParams;

// What the screens of the prediction matrix have in common.
namespace MatrixLook {

constexpr const char* REFINE_ICON = "<sprite name=\"refine_double_chevron\" tint=1>";

// A plain shape that pointers don't meet, in the middle of its parent.
engine::Image& AddPatch(engine::SceneObject& parent, std::string name, engine::Vector2 size, float radius);
// One line of text at a corner of its parent.
engine::Label& AddLine(engine::SceneObject& parent, float size, bool bold, engine::Vector2 corner,
                       engine::Vector2 place, engine::Vector2 room);

// Scales an object from `start` over `overshoot` to 1, in real time. The largest scale is reached after `peak`, a part
// of the whole time.
struct Swell {
    float start, overshoot, peak;
    float (*rise)(float);
};
engine::Tween Play(engine::SceneObject& object, const Swell& swell, engine::Duration duration,
                   engine::Duration delay = {});
engine::Tween Flash(engine::Graphic& graphic, const engine::Color& from, const engine::Color& rest,
                    engine::Duration duration);

// Lets `translate` write the texts of a question: now, after a switch of the language, and whenever `needsRefresh`
// says so.
void BindPanel(UIDecisionPanelParams& parameters, std::function<void(UIDecisionPanelParams&)> translate,
               std::function<bool()> needsRefresh = {});

}   // namespace MatrixLook

}   // namespace game
