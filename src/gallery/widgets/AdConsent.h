#pragma once

#include "gallery/widgets/SmallButtons.h"

namespace game {

// Allows targeted ads or forbids them, with a single button.
class AdConsent final : public BaseSimpleButton {
public:
    void ButtonPress() override;
    void SetGraphic() override;
};

}   // namespace game
