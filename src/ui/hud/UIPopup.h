#pragma once

#include "core/SoundId.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"

namespace game {

// Something small that floats over the game for a moment: a text that rises, or an icon on its way to where its
// currency is shown. Popups move on real time, and go back to their manager when they are done.
class UIPopup final : public engine::Component {
public:
    engine::Ref<engine::Label> text;
    engine::Ref<engine::Image> rewardIcon;

    struct Flight {
        engine::Duration duration = engine::Duration::Seconds(1);
        float arc = 30;                // how far the icon strays from its way
        float scale = 1;               // the size of the icon
        float bump = 2;                // what the icon arrives at jumps to this size
        bool forceOffscreen = false;   // the icon leaves at the top, also when its bank is shown
        bool isBehindPanels = false;   // for currency that the world earns by itself while a panel is open
        bool hasSound = false;
        SoundId sound = "addToBank"_sound;
    };

    // How an amount rises from where it was earned, before it flies to its bank.
    struct Rising {
        engine::Duration duration = engine::Duration::Seconds(1);
        float scale = 1;
        float drift = 30;             // how far it strays to a side
        engine::Duration fadeOut{};   // if 0, the amount stays readable all the way
    };

    void ShowText(const std::string& shown, const engine::Color& color = engine::WHITE);
    void ShowPicture(const engine::Sprite* sprite);

    void Rise(engine::Duration duration, float distance, bool isExcited);
    void ShowMovingPopup(const std::string& setText, engine::Vector2 targetPos);
    // If the destination is destroyed meanwhile, the popup flies to where that was last.
    void FlyTo(engine::CanvasRect& destination, const Flight& flight);
    void FlyTo(engine::Vector2 place, engine::Duration duration, float arc);
    // Rises first, text and icon together, and drifts aside; then only the icon flies on. The destination is asked for
    // only then, since it may appear meanwhile.
    void RiseAndFlyTo(std::function<engine::CanvasRect*()> destination, std::string icon, float height,
                      const Rising& rising);

    void Free();
    int useCounter = -1;   // for developers: how often the popup was taken again

private:
    engine::CanvasRect& Rect() const { return engine::RectOf(object()); }
    engine::CanvasGroup& Group() const { return *Get<engine::CanvasGroup>(); }
};

}   // namespace game
