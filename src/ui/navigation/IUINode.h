#pragma once

namespace game {

// The things that a player can do to a node with a tap, also by a controller, a tutorial or a robot in the player's
// place.
namespace Trigger {

constexpr int PRIMARY = 0;   // does what a tap does
constexpr int SECONDARY = 1;
constexpr int SELECT = 2;   // goes there without acting
constexpr int TERTIARY = 3;
constexpr int NO_VERB = -1;

constexpr int MaskOf(int verb) { return verb >= PRIMARY && verb <= TERTIARY ? 1 << verb : 0; }
constexpr int TAPS = MaskOf(PRIMARY);
constexpr int ALL_BUT_SELECT = MaskOf(PRIMARY) | MaskOf(SECONDARY) | MaskOf(TERTIARY);
constexpr bool IsAllowed(int verb, int mask) { return MaskOf(verb) & mask; }

// The mask of the verbs that the predicate accepts.
template <class Predicate>
constexpr int CalcTriggerMaskHelper(Predicate accepts) {
    int mask = 0;
    for (int verb = PRIMARY; verb <= TERTIARY; ++verb) mask |= accepts(verb) ? MaskOf(verb) : 0;
    return mask;
}

}   // namespace Trigger

// Something on the screen that stands for an item and can be tapped.
class IUINode {
public:
    virtual ~IUINode() = default;
    virtual bool TryTriggerItem(int verb, bool byGamepad) = 0;   // false if the node doesn't do that
    virtual int GetTriggerMask() const = 0;
    virtual bool IsNodeEnabled() const { return true; }   // false while the node is hidden or locked away

protected:
    bool Accepts(int verb) const { return IsNodeEnabled() && Trigger::IsAllowed(verb, GetTriggerMask()); }
};

}   // namespace game
