#pragma once

#include "engine/base/Event.h"

namespace game {

// Settings that the service may change without a new version of the game, most of them the groups of experiments. They
// are fetched once in a run.
class RemoteConfigManager {
public:
    static constexpr const char* ONBOARD_MISSIONS = "onboard_missions";
    static constexpr const char* TUTORIAL = "tutorial_group";
    static constexpr const char* FTUE_GROUP = "ftue_test_group";

    static void Fetch();
    static bool IsFetching();
    // True once the fetch has ended, with or without success.
    static bool VariablesRetrieved();
    inline static engine::Event<> OnVariablesRetrieved;

    // An override, else what the service said, else the game's own default, else "".
    static std::string GetValue(std::string_view key);
    static std::string GetServiceValue(std::string_view key);   // without overrides, and without SetDefault
    static void ApplyOverride(std::string key, std::string value);

    // To be called when the main simulation has begun: the values take effect now, or when they arrive.
    static void ApplyRemoteVariablesFromMain();
    static void ApplyRemoteVariables();
    inline static engine::Event<> OnNotificationsSwitchedOff;

    // Once a save names a group of the experiment on the first minutes, its player stays in that group.
    static void ProcessFTUEState(std::string_view savedValue);
    static std::string GetFTUEValue();   // what the save is to keep of that

    // --- For tests and tools

    // For a key that the service doesn't know.
    static void SetDefault(std::string key, std::string value);
};

}   // namespace game
