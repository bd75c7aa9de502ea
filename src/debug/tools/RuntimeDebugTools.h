#pragma once

#include "engine/scene/Component.h"

namespace engine {
class Label;
class TextField;
}   // namespace engine

namespace game {

class ItemInfo;

class IDebugLabel {
public:
    virtual ~IDebugLabel() = default;
    virtual void ClearDebugMessage() { SetDebugMessage(""); }
    virtual void SetDebugMessage(const std::string& text) = 0;
    virtual void AppendDebugMessage(const std::string& text) = 0;
};

// A tool that is started with a text, and tells on a label how it is doing for as long as it is the selected one.
class RuntimeDebugTool {
public:
    virtual ~RuntimeDebugTool() = default;

    virtual bool ShouldAutoUpdateStatusMessage() const { return true; }
    virtual void OnCreate() {}
    virtual void OnToolDeselected() {}
    virtual void OnToolDestroyed() {}
    virtual std::string GetToolCaption() const;   // from the name of its class
    virtual void TriggerTool(const std::string& /*textArg*/) {}
    virtual void OnUpdate() {}
    virtual bool WillShowInBuild() const { return false; }
    virtual std::string GetStatusString() const { return statusString; }

    void ActivateDebugLabel(IDebugLabel* setLabel) { debugLabel = setLabel; }
    bool HasDebugCaption() const { return debugLabel; }
    void ClearDebugCaption();
    void SetDebugCaption(const std::string& message);
    void AppendDebugCaption(const std::string& message);

private:
    IDebugLabel* debugLabel = nullptr;
    std::string statusString;
};

// Writes what the program's memory holds to a text file. With "simple" that is the figures alone, without the objects.
class RuntimeMemoryProfilingTool final : public RuntimeDebugTool {
public:
    void TriggerTool(const std::string& textArg) override;
    bool WillShowInBuild() const override { return true; }
};

// Fills the scene with copies of an item's node and row, eight a second: "5, item_earth".
class RuntimeItemSpawner final : public RuntimeDebugTool {
public:
    void TriggerTool(const std::string& textArg) override;
    void OnUpdate() override;
    void OnToolDeselected() override { job = {}; }
    bool WillShowInBuild() const override { return true; }

private:
    void SpawnSingle();

    struct Job {
        engine::Ref<ItemInfo> spawnItem;
        int totalToSpawn = 0, numSpawned = 0, actuallySpawned = 0;
        double timer = 0;
    } job;
};

// Shows the memory as it grows and shrinks. At first it lists what the system counts, also in "avail_stats.txt".
class RuntimeMemoryTrackerTool final : public RuntimeDebugTool {
public:
    void TriggerTool(const std::string& textArg) override;
    void OnUpdate() override;
    void OnToolDestroyed() override { haveInit = false; }
    bool WillShowInBuild() const override { return true; }

private:
    bool haveInit = false;
};

// Has the three tools, and runs one at a time.
class DebugCustomFunctionality {
public:
    DebugCustomFunctionality();
    ~DebugCustomFunctionality();

    const std::array<std::unique_ptr<RuntimeDebugTool>, 3> tools;

    static constexpr const char* DefaultCaptionDebugWidget = "Custom Debug Widget";
    static std::string CalcDebugCaption(const RuntimeDebugTool& tool);
    std::string GetDebugCaptionA() const { return CalcDebugCaption(*tools[0]); }
    std::string GetDebugCaptionB() const { return CalcDebugCaption(*tools[1]); }
    std::string GetDebugCaptionC() const { return CalcDebugCaption(*tools[2]); }

    // Each starts its tool, and answers the tool's status.
    std::string DebugFunctionA(const std::string& arg, IDebugLabel& outputLabel);
    std::string DebugFunctionB(const std::string& arg, IDebugLabel& outputLabel);
    std::string DebugFunctionC(const std::string& arg, IDebugLabel& outputLabel);
    std::string TryTriggerTool(RuntimeDebugTool& tool, const std::string& arg, IDebugLabel& outputLabel);
    void CloseLastTool();
    void OnUpdate();

    // --- Called by nobody today

    static std::string GetDebugWidgetTitle() { return DefaultCaptionDebugWidget; }

private:
    RuntimeDebugTool* lastTool = nullptr;
};

// The tools on the debug menu: a field for the text, a button for each tool, and the label.
class DebugMenuCustomFunctionHandler final : public engine::Component, public IDebugLabel {
public:
    static void AddTo(engine::SceneObject& flow);

    void SetDebugMessage(const std::string& text) override;
    void AppendDebugMessage(const std::string& text) override;

    void OnFrame() override { hub.OnUpdate(); }

private:
    using DebugFunction = std::string (DebugCustomFunctionality::*)(const std::string& arg, IDebugLabel& outputLabel);
    void Run(DebugFunction function);

    DebugCustomFunctionality hub;
    engine::Ref<engine::TextField> txtArgument;
    engine::Ref<engine::Label> lblOutput;
};

}   // namespace game
