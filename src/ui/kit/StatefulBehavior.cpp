/*
 * Carries one number from a screen to its widgets. SetState stores the number, lets the subclass
 * answer through HandleStateChange, and then tells the listeners. A forwarder answers by calling
 * SetState on its targets, so a change runs down a tree of widgets.
 */
#include "ui/kit/StatefulBehavior.h"

#include "engine/base/Log.h"

namespace Quill::UI::Stateful {

void StatefulBehavior::TryInitOnce() {
    // The flag is set before Init runs, so a call that comes back here, as in a ring of
    // forwarders, ends at once.
    if (!std::exchange(hasInitOnce, true)) Init();
}

void StatefulBehavior::Init() {
    if (autoDefault) SetState(defaultState, "defaultState");
}

bool StatefulBehavior::SetState(int state, const std::string& stateFriendly, bool bForce) {
    // A new widget holds -1 with setStateOnce set, so even SetState(-1) goes through the first
    // time.
    if (state == currentState && !bForce && !setStateOnce) return true;
    int oldState = std::exchange(currentState, state);
    setStateOnce = false;
    friendlyStateName = stateFriendly;
    bool stateWasOK = HandleStateChange(oldState, state, friendlyStateName, bForce);
    listeners.Raise(oldState, currentState, friendlyStateName, stateWasOK);
    if (!stateWasOK) {
        engine::LogError("Stateful: failed to perform state transition {} -> {}; name={}", oldState, state,
                         object().name);
    }
    return stateWasOK;
}

void StatefulBehavior::FailInit(const std::string& message) {
    SetEnabled(false);
    LogError("Failed Init: " + message);
}

void StatefulBehavior::LogError(const std::string& message) const {
    engine::LogError("Stateful: {} {}", object().name, message);
}

void StateForwarder::Init() {
    std::erase_if(targets, [](const engine::Ref<StatefulBehavior>& target) { return !target; });
    if (targets.empty()) return FailInit("no valid targets");
    // The base hands the default state to the targets before their own Init. A target with
    // autoDefault that is set up below then takes its own default.
    StatefulBehavior::Init();
    if (!initRecursively) return;
    for (const engine::Ref<StatefulBehavior>& target : targets) target->TryInitOnce();
}

bool StateForwarder::HandleStateChange(int oldState, int newState, const std::string& stateFriendly, bool bForce) {
    auto [state, name] = TransformState(oldState, newState, stateFriendly);
    int successes = 0, failures = 0;
    for (const engine::Ref<StatefulBehavior>& target : targets) {
        if (target) ++(target->SetState(state, name, bForce) ? successes : failures);
    }
    // One failure among several targets is enough for false. With no live target left, the change
    // counts as done only if someone listens.
    return failures == 0 && (successes > 0 || HasStateListeners());
}

void StateForwarder::AssignTextConverter(StatefulTextConverter converter) {
    for (const engine::Ref<StatefulBehavior>& target : targets) {
        if (target) target->AssignTextConverter(converter);
    }
}

}   // namespace Quill::UI::Stateful
