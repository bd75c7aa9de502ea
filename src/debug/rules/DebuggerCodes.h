#pragma once

#include "engine/base/Event.h"

namespace game {

enum class APPLICATION_MODE : int;

// Switches that a tester reaches without the debug menu, by a row of gestures on the credits. Each is a preference, and
// so outlasts the run.
class DebuggerCode {
public:
    enum class DebugCode { None, ShowPlayerDebug, UseTargetFrameRate30 };
    enum class DebugInput { CREDITSWIPEDOWN, MOUSETAP };

    static constexpr const char* PrefKey_debugger = "debugger3";
    static constexpr const char* PrefKey_UseTargetFrameRateMode = "debug_useTargetFrameRateMode";

    static bool ReadCodeState(DebugCode code);
    static void WriteCodeState(DebugCode code, bool isOn);    // without telling anybody
    static void ModifyCodeState(DebugCode code, bool isOn);   // tells the callbacks, if that is a change

    // The callback is called at once, and at every change until its owner goes or it is disconnected.
    static engine::Connection RegisterSpecificCallback(DebugCode code, const engine::Mortal* owner,
                                                       std::function<void(bool)> callback);

    static bool CheckBuiltinFlags(DebugCode code);   // the state until somebody switches it
    static bool CheckIsAnyMode(const std::vector<APPLICATION_MODE>& modes);

    // -- The gestures

    struct Password {
        DebugCode code;
        std::vector<APPLICATION_MODE> modes;
        std::vector<DebugInput> sequence;
    };
    // The codes that work in this mode. The frame counters have the setting "debug_gestures"; an empty one gives none.
    static std::vector<Password> Passwords();

    // Answers the code that this gesture has completed and switched over; None while there is none. A wrong gesture
    // clears the entry, and begins no new one.
    DebugCode InputDetected(DebugInput input);
    void PrintInputPassword() const;

private:
    std::vector<DebugInput> passwordInput;
};

}   // namespace game
