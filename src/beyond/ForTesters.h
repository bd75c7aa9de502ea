#pragma once

#include "engine/base/Lasting.h"
#include "engine/canvas/Pointers.h"
#include "engine/scene/Component.h"

// What the Beyond has for those who test it. Players of the finished game see none of it.

namespace game {

// Notes which test version of the Beyond this machine has seen, and shows messages to testers.
class BeyondBetaTest final : public engine::Component {
public:
    static constexpr const char* MARKER = "BeyondBeta_1.0";
    static constexpr int GIFT = 50;                           // in Varadodiz
    inline static engine::Lasting<bool> giveReward = false;   // the Beyond was wiped, and the gift isn't collected

    static void GiveRiduvi();   // offers the testers' gift, if one is due
    static void ShowStartMessage();
    static void ShowTheNews();
    static std::string GetNews();

    void OnStart() override;

    // --- For tests and tools

    static void PurgeAndThank();   // does what the start of a new test version does
};

class ResetBeyondTree {
public:
    static void Offer();
    // Keeps a copy of the save, wipes the Beyond and loads it anew. False if the copy can't be written.
    static bool PurgeSaveData(bool clearFactory = false);
};

// A control that wipes the Beyond with its achievements, after two questions. Hidden until somebody shows it.
class UIFileMaintenance final : public engine::Component, public engine::PointerClickHandler {
public:
    void OnCreate() override { object().SetActive(false); }
    void OnPointerClick(engine::PointerEvent& event) override;

    // --- For tests and tools

    static void CleanSaveFile();   // limits amounts that have grown out of bounds, and goes to the main simulation
};

void AddButtonsForTesters(engine::SceneObject& settings);

}   // namespace game
