#pragma once

#include "engine/base/Lock.h"
namespace game {

class ItemInfo;

// The terminus chamber's knowledge of glitches. Each glitch stands for an item of the tree, and most for that item's
// chapter.
class ChamberGlitches {
public:
    struct GlitchRow {
        std::string_view glitch, item;
        std::string_view factoryStat;   // "" where nothing counts the item
    };
    static std::span<const GlitchRow> glitchDict();
    // The glitches of the singularity, which float inside the sphere.
    static std::span<const GlitchRow> looseGlitchDict();
    static std::span<const std::string_view> FirstCrashNodeIds();   // in the order of the cube's corners

    // For an id that no row has, these functions return the item "item_error".
    static ItemInfo& GetItemFromGlitchID(std::string_view glitchID);
    static ItemInfo& GetGlitchFromItemID(std::string_view itemID);
    static ItemInfo& GetGlitchFromFactoryStatID(std::string_view statID);

    static int FindGlitchIndex(std::string_view key);   // the glitch's row in glitchDict; -1 if there is none
    // The numbers by which the player knows glitches, from 1; 0 if there is none.
    static int GetGlitchIndex(std::string_view glitch);
    static int GetChapterIndex(std::string_view item);

    // Before the breach the chamber holds only the glitches of the first crash, and afterwards all glitches.
    static bool IsCurrentTerminusChamberGlitch(std::string_view glitchID);
    static int GetGlitchDictSize();   // -1 outside the main simulation
    static int GetCompletedTerminusNodes();

    static bool IsChamberOpen();   // opens with the reality engine, after the fish's chapter; closed between two worlds
    inline static engine::Event<> OnChamberWanted;   // raised when the player asks for the way to the chamber
    inline static engine::Lock cutsceneInProgress;

    // --- For tests and tools

    static std::vector<std::string> CompleteGlitchList();
    static double GetTerminusCompletionProgress();   // in percent
};

}   // namespace game
