#pragma once

// What the debug menu does to the currencies of the stores. Each change is saved at once.
namespace game {

class ItemInfo;

// Both helpers take an amount as it was typed. They add it to the player's amount, or replace that with `bSet`;
// then an empty text stands for 0. They answer false, and change nothing, if the result would be no finite number.

struct VaradodizDebugMenuController {
    static double GetVaradodizCount();
    static void SetVaradodizCount(double count);   // rounded up
    static void ModifyVaradodizAmount(double value, bool bSet);
    static bool ModifyVaradodizHelper(std::string_view typed, bool bSet);
    static std::string GetVaradodizIcon();
    static std::string Label();
};

struct DurireAndLogitsDebugMenuController {
    static ItemInfo& GetLogitsItemInfo();
    static double GetLogitsCount();
    static void SetLogitsCount(double count);
    static void ModifyLogits(double value, bool bSet);
    static bool ModifyLogitsHelper(std::string_view typed, bool bSet);
    static std::string GetLogitsIcon();
    static std::string Label();

    // Both functions are about all items that the stores sell.
    static void DoResetDurires();
    static void OnPrintDurires();
};

struct CubeSynthesizerDebugMenuController {
    static void DepleteCubeTimer();
    static void FillCubeTimer();
    static void Skip2Hours();
};

}   // namespace game
