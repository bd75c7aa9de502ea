#pragma once

// What the debug menu does to the currencies of the stores. Each change is saved at once.
namespace game {

// Both take an amount as it was typed, to be added or to take the place of the player's. An empty text sets 0. They
// answer false, and change nothing, for what is no finite number or would make none.

struct VaradodizDebugMenuController {
    static double GetVaradodizCount();
    static void SetVaradodizCount(double count);   // rounded up
    static bool ModifyVaradodizHelper(std::string_view typed, bool bSet);
    static std::string Label();
};

struct DurireAndLogitsDebugMenuController {
    static double GetLogitsCount();
    static void SetLogitsCount(double count);
    static bool ModifyLogitsHelper(std::string_view typed, bool bSet);
    static std::string Label();

    // Of all that the stores sell.
    static void DoResetDurires();
    static void OnPrintDurires();
};

struct CubeSynthesizerDebugMenuController {
    static void DepleteCubeTimer();
    static void FillCubeTimer();
    static void Skip2Hours();
};

}   // namespace game
