/*
 * Keeps debug switches as preferences, and flips them when a row of gestures is complete.
 * InputDetected collects gestures and compares them with the passwords that the setting and the
 * mode allow. A completed one goes to ModifyCodeState, which writes the preference and raises the
 * one event that all registered callbacks share.
 */
#include "debug/rules/DebuggerCodes.h"

#include "core/Constants.h"
#include "core/PlayerPrefsUtil.h"
#include "core/Settings.h"
#include "engine/base/EnumNames.h"

using namespace engine;

namespace game {

namespace {

using DebugCode = DebuggerCode::DebugCode;
using DebugInput = DebuggerCode::DebugInput;

Event<DebugCode, bool> OnChanged;

// Each code but ShowPlayerDebug gets the frame rate key, even None, so callers rule out None
// first. A new code needs its own branch here.
const char* KeyOf(DebugCode code) {
    return code == DebugCode::ShowPlayerDebug ? DebuggerCode::PrefKey_debugger
                                              : DebuggerCode::PrefKey_UseTargetFrameRateMode;
}

// Reads a list such as "tap, swipe, tap". None if it has any other word.
std::vector<DebugInput> ReadGestures(std::string_view setting) {
    std::vector<DebugInput> gestures;
    if (Trim(setting).empty()) return gestures;
    for (const std::string& piece : Split(setting, ',')) {
        std::string_view word = Trim(piece);
        // One unknown word drops the whole list, because skipping it would leave a shorter row
        // that is easier to hit by chance.
        if (word != "tap" && word != "swipe") {
            LogWarning("The setting \"debug_gestures\" has a word other than \"tap\" and \"swipe\", and opens nothing");
            return {};
        }
        gestures.push_back(word == "tap" ? DebugInput::MOUSETAP : DebugInput::CREDITSWIPEDOWN);
    }
    return gestures;
}

}   // namespace

bool DebuggerCode::ReadCodeState(DebugCode code) {
    if (code == DebugCode::None) return false;
    return PlayerPrefsUtil::GetInt(KeyOf(code), CheckBuiltinFlags(code)) != 0;
}

void DebuggerCode::WriteCodeState(DebugCode code, bool isOn) {
    if (code != DebugCode::None) PlayerPrefsUtil::SetInt(KeyOf(code), isOn);
}

bool DebuggerCode::CheckBuiltinFlags(DebugCode code) {
    return code == DebugCode::ShowPlayerDebug && Constants::DEBUG_CONSOLE_ON;
}

bool DebuggerCode::CheckIsAnyMode(const std::vector<APPLICATION_MODE>& modes) {
    return std::ranges::count(modes, Constants::mode()) > 0;
}

void DebuggerCode::ModifyCodeState(DebugCode code, bool isOn) {
    // The comparison includes the builtin default: if that is already on and no preference exists,
    // switching on writes nothing and calls nobody.
    if (code == DebugCode::None || isOn == ReadCodeState(code)) return;
    WriteCodeState(code, isOn);
    OnChanged.Raise(code, isOn);
}

Connection DebuggerCode::RegisterSpecificCallback(DebugCode code, const Mortal* owner,
                                                  std::function<void(bool)> callback) {
    if (code == DebugCode::None) return {};
    // The event carries changes of all codes, so each callback is wrapped in a filter for its own.
    Connection connection = OnChanged.Connect(owner, [code, callback](DebugCode changed, bool isOn) {
        if (changed == code) callback(isOn);
    });
    callback(ReadCodeState(code));   // may switch the code itself, and then hears of that, too
    return connection;
}

std::vector<DebuggerCode::Password> DebuggerCode::Passwords() {
    using enum APPLICATION_MODE;
    std::vector<Password> passwords = {
        {DebugCode::ShowPlayerDebug, {DEBUG, ALPHA, BETA, PRODUCTION}, ReadGestures(Setting("debug_gestures"))},
    };
    // An empty sequence has to go, because InputDetected would find it complete at every gesture.
    std::erase_if(passwords, [](const Password& password) {
        return password.sequence.empty() || !CheckIsAnyMode(password.modes);
    });
    return passwords;
}

DebugCode DebuggerCode::InputDetected(DebugInput input) {
    passwordInput.push_back(input);
    bool isPartial = false;
    for (const Password& password : Passwords()) {
        // With "tap, swipe, tap" wanted, an entry of tap, swipe runs out first and is partial; the
        // third gesture brings `wanted` to its end, which completes the code. Entering tap, tap
        // stops both before their ends, so the entry is cleared below.
        auto [entered, wanted] = std::ranges::mismatch(passwordInput, password.sequence);
        isPartial |= entered == passwordInput.end();
        if (wanted != password.sequence.end()) continue;
        passwordInput.clear();
        ModifyCodeState(password.code, !ReadCodeState(password.code));
        return password.code;
    }
    if (!isPartial) passwordInput.clear();
    return DebugCode::None;
}

void DebuggerCode::PrintInputPassword() const {
    std::vector<std::string_view> names;
    for (DebugInput input : passwordInput) names.push_back(NameOf(input));
    LogInfo("PASS INPUT: {}", fmt::join(names, ", "));
}

}   // namespace game
