#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

// One number changes the look of many elements: a screen works out its state and hands it to its widgets, and each
// widget knows what that means for the button, the picture or the text beside it.
namespace Quill::UI::Stateful {

// Fills values that only the screen knows into the texts of its widgets.
using StatefulTextConverter = std::function<std::string(const std::string&)>;

// The behaviour of a widget in one state.
struct StateMappingBase {
    int stateId = 0;
    bool ignoreState = false;   // the widget stays as it is
};

class StatefulBehavior : public engine::Component {
public:
    int defaultState = 0;   // the state at the start, if `autoDefault` is set
    bool autoDefault = true;
    bool debugMe = false;   // for developers: texts log when they are written anew

    // Raised after every change, with the old state, the new state, its name, and whether the widget knew what to do.
    engine::Event<int, int, const std::string&, bool> listeners;

    // Sets the state. A widget that is in this state already does nothing, unless it is forced. False if the widget has
    // no answer to the state, which is the current one all the same.
    bool SetState(int state, const std::string& stateFriendly = "", bool bForce = false);
    bool HasStateListeners() const { return listeners.HasListeners(); }

    // Sets the widget up for a caller that needs it before its first frame.
    void TryInitOnce();
    virtual void AssignTextConverter(StatefulTextConverter) {}

    void OnStart() override { TryInitOnce(); }

    // --- For tests and tools

    int GetCurrentState() const { return currentState; }

protected:
    virtual void Init();
    virtual bool HandleStateChange(int oldState, int newState, const std::string& stateFriendly, bool bForce) = 0;

    void Reapply() { SetState(currentState, friendlyStateName, true); }
    void FailInit(const std::string& message);   // reports that the widget can't do its work, and switches it off
    void LogError(const std::string& message) const;

    // Finds the neighbour on the same object, where the widget was given none.
    template <class T>
    void FindLocalComponentIfNeeded(engine::Ref<T>& component) const {
        if (!component) component = Get<T>();
    }
    template <class T>
    bool FindLocalComponentIfNeeded(std::vector<engine::Ref<T>>& components) const {
        std::erase_if(components, [](const engine::Ref<T>& component) { return !component; });
        if (T* own = components.empty() ? Get<T>() : nullptr) components.push_back(own);
        return !components.empty();
    }

    template <class Mapping>
    static const Mapping* FindState(int stateId, const std::vector<Mapping>& states) {
        auto found = std::ranges::find(states, stateId, [](const Mapping& mapping) { return mapping.stateId; });
        return found == states.end() ? nullptr : &*found;
    }
    // The fault in a list of states; "" if there is none.
    template <class Mapping>
    static std::string ValidateStates(const std::vector<Mapping>& states) {
        for (size_t i = 0; i < states.size(); ++i) {
            int id = states[i].stateId;
            if (FindState(id, states) != &states[i]) return fmt::format("Duplicate stateId: {}, in element {}", id, i);
        }
        return "";
    }
    template <class Mapping>
    void CheckStates(const std::vector<Mapping>& states) const {
        if (std::string fault = ValidateStates(states); !fault.empty()) LogError(fault);
    }

private:
    int currentState = -1;
    std::string friendlyStateName;
    bool setStateOnce = true;   // the first state counts as a change, whatever it is
    bool hasInitOnce = false;
};

// Passes its state on to other widgets.
class StateForwarder : public StatefulBehavior {
public:
    std::vector<engine::Ref<StatefulBehavior>> targets;
    bool initRecursively = true;

    void AssignTextConverter(StatefulTextConverter converter) override;

protected:
    void Init() override;
    bool HandleStateChange(int oldState, int newState, const std::string& stateFriendly, bool bForce) override;
    // The state that the others take, and its name.
    virtual std::pair<int, std::string> TransformState(int /*oldStateId*/, int stateId, std::string friendlyName) {
        return {stateId, std::move(friendlyName)};
    }
};

}   // namespace Quill::UI::Stateful
