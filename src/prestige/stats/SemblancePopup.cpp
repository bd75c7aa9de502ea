// The semblance above the words of a panel in which it speaks.

#include "engine/figures/Figure.h"
#include "engine/scene/Template.h"
#include "presentation/figures/UIModelPreview.h"

using namespace engine;

namespace game {

static const RegisterTemplate popup("ui/UIRuzizudedPopup", [](SceneObject& panel) -> SceneObject& {
    return AddModelPreview(panel, {200, 120}, FindModel("model/engine/semblance")).object();
});

}   // namespace game
