#pragma once

#include "core/Cry.h"
#include "core/CurrencyType.h"
#include "ui/hud/UIPopup.h"

namespace game {

// The popups that float over the game: amounts from taps, currency on its way to its bank, short notices. Places are on
// the screen, in pixels.
class UIPopupManager final : public engine::Component {
public:
    engine::Ref<engine::SceneObject> front;   // a layer over the panels, for icons that come from panels

    // Prizes that have icons and goals of their own.
    enum class OverrideType : int { NONE, MUTA, DARK, LOGIT, GOLDGEODE, YELLOWDWARF, NEUTRONSTAR };

    struct FloatingText {
        engine::Duration duration = engine::Duration::Seconds(3);
        float vDist = 40;
        bool isDoubleTap = false;
        bool centerText = false;   // the text has nearly the width of the window
        bool isBelowHud = false;   // whatever the player opens meanwhile covers it
    };
    void ShowFloatingPopup(const std::string& msg, engine::Vector2 screenPos, const FloatingText& look);
    void ShowFloatingPopup(const std::string& msg, engine::Vector2 screenPos) { ShowFloatingPopup(msg, screenPos, {}); }

    // Centres the text of a popup, which wraps at the width.
    static void CenterFloatingText(UIPopup& popup, float width);

    // Shows an amount that rises from a tap and flies into its bank.
    void ShowCurrencyMessage(const std::string& customMsg, engine::Vector2 screenPos,
                             CurrencyType type = CurrencyType::ZEZ, const UIPopup::Rising& rising = {});
    // The same for what nanobots have earned, which doesn't count as the player's own deed.
    void ShowCurrencyMessage(CurrencyType type, BigNumber value, engine::Vector2 screenPos);

    struct Icons {
        engine::Duration spawnDuration = engine::Duration::Seconds(1), arcDuration = engine::Duration::Seconds(1);
        float arcStrength = 200;
        float randomRadius = 0;   // how far around their origin the icons appear
        OverrideType overrideType = OverrideType::NONE;
        bool forceOffscreen = false, isBehindPanels = false;   // the same as in UIPopup::Flight
    };
    void ShowCurrencyIcon(CurrencyType type, engine::Vector2 screenPos, OverrideType overrideType = OverrideType::NONE,
                          const UIPopup::Flight& flight = {});
    // Lets an icon fly out of a bank, towards the thing for which the player paid.
    void ShowCurrencyIconReverse(CurrencyType type, engine::Vector2 screenPos);
    void ShowRankUpParticles(engine::Vector2 screenPos);
    void ShowRewardIcon(const engine::Sprite* sprite, engine::Vector2 screenPos, engine::CanvasRect& target);
    void CurrencyExplosion(CurrencyType type, int spawnCount, engine::Vector2 startPos, const Icons& icons);
    // A burst for each currency of the amount; never more icons than there are units.
    void CryExplosion(const Cry& cry, engine::Vector2 startPos, int amount, bool showQty, const Icons& icons);
    void CryExplosion(const Cry& cry, engine::Vector2 startPos) { CryExplosion(cry, startPos, 120, false, {}); }

    void ClearAllPopups();
    size_t ActiveCount() const;

    // Makes the pool of popups visible for developers.
    void SetDebugCaptions();   // each popup shows its place in the pool
    void DebugResetPool();
    void PrintDebugPoolStatus() const;
    void RemoveDeadPoolItems();

    // Registers a widget to which a currency flies. The first widget that can be seen is the goal; a currency without
    // any leaves at the top of the screen. Widgets are forgotten when they are destroyed.
    static void SetTarget(CurrencyType type, engine::CanvasRect& target);
    static void SetTarget(OverrideType type, engine::CanvasRect& target);
    engine::CanvasRect& GetCurrencyTarget(CurrencyType type, OverrideType overrideType = OverrideType::NONE,
                                          bool forceOffscreen = false) const;

    // Raised when the player has done something in an event.
    inline static engine::Event<> PlayerEngagedWithEvent;

    // --- For tests and tools

    void ShowUIPopupAndMove(const std::string& msg, engine::Vector2 startPos, engine::Vector2 endPos);

private:
    UIPopup& Take(engine::Vector2 screenPos, bool isBehindPanels = false);
    void LetSumRise(const std::string& customMsg, engine::Vector2 screenPos, CurrencyType type,
                    const UIPopup::Rising& rising);
    static engine::Routine CurrencyExplosionCR(engine::Ref<UIPopupManager> manager, CurrencyType type, int spawnCount,
                                               engine::Vector2 startPos, Icons icons);

    std::vector<engine::Ref<UIPopup>> pool;
    mutable engine::Ref<engine::CanvasRect> offscreenTarget;
};

}   // namespace game
