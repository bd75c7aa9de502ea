#include "debug/tools/RuntimeDebugTools.h"

#include "debug/menu/DebugWidgets.h"
#include "engine/base/ClassName.h"
#include "engine/base/Digits.h"
#include "engine/system/Application.h"
#include "engine/system/Files.h"
#include "engine/system/ProcessMemory.h"
#include "items/ItemLiterals.h"
#include "save/SaveTexts.h"
#include "save/tools/SaveKeys.h"
#include "stores/rows/UIItem.h"
#include "tree/nodes/LifeTile.h"

using namespace engine;

namespace game {

namespace {

std::string WithLine(const std::string& text, const std::string& line) {
    return text.empty() ? line : text + "\r\n" + line;
}

std::map<std::string, int64_t> MemoryFigures() {
    std::map<std::string, int64_t> figures = MeasureProcess();
    HeapSize heap = MeasureHeap();
    figures.insert({{"HeapAllocated", heap.allocated}, {"HeapReserved", heap.reserved}});
    return figures;
}

std::string CountComponents() {
    std::map<std::string, int> counts;
    auto count = [&](const Scene& scene) {
        for (const auto& object : scene.Objects()) {
            for (const Component* component : object->GetAllInChildren<Component>(Inactive::Include))
                ++counts[ClassName(typeid(*component))];
        }
    };
    for (const auto& scene : world().Scenes()) count(*scene);
    count(world().Persistent());
    std::string text = "\nComponents:\n";
    for (auto& [name, number] : counts) text += fmt::format("{:8}  {}\n", number, name);
    return text;
}

// A tile can't be copied, so it is made anew. The item stays with its first tile.
SceneObject& CopyNode(ItemInfo& item) {
    Ref<NodeBase> first = item.lifeTile;
    SceneObject& parent = *first->object().Parent();
    if (!first->Get<LifeTile>()) return first->object().CopyLook(&parent);
    SceneObject& copy = parent.AddChild(first->object().name);
    copy.Add<LifeTile>().Init(item);
    item.lifeTile = first;
    return copy;
}

}   // namespace

// -- What all tools share

std::string RuntimeDebugTool::GetToolCaption() const {
    std::string caption = ClassName(typeid(*this));
    for (const char* word : {"Runtime", "Debug", "Tools", "Tool"}) caption = ReplaceAll(caption, word, "");
    return caption;
}

void RuntimeDebugTool::ClearDebugCaption() {
    if (ShouldAutoUpdateStatusMessage()) statusString.clear();
    debugLabel ? debugLabel->ClearDebugMessage() : LogWarning("ClearDebugCaption: tool not selected.");
}

void RuntimeDebugTool::SetDebugCaption(const std::string& message) {
    if (ShouldAutoUpdateStatusMessage()) statusString = message;
    debugLabel ? debugLabel->SetDebugMessage(message)
               : LogWarning("SetDebugCaption: tool not selected. message={}", message);
}

void RuntimeDebugTool::AppendDebugCaption(const std::string& message) {
    if (ShouldAutoUpdateStatusMessage()) statusString = WithLine(statusString, message);
    debugLabel ? debugLabel->AppendDebugMessage(message)
               : LogWarning("AppendDebugCaption: tool not selected. message={}", message);
}

// -- The three tools

void RuntimeMemoryProfilingTool::TriggerTool(const std::string& textArg) {
    std::string snapshot;
    for (auto& [name, bytes] : MemoryFigures()) snapshot += fmt::format("{:14} {:12} bytes\n", name, bytes);
    if (textArg.find("simple") == textArg.npos) snapshot += CountComponents();
    std::filesystem::path file = application().dataFolder /
                                 fmt::format("memory-{}.txt", SaveFileParserUtil::ComputeFilenameFriendlyDateTimeNow());
    SetDebugCaption(fmt::format("Post Snapshot: str='{}', val={}", file.string(), SaveText(WriteFile(file, snapshot))));
}

void RuntimeItemSpawner::TriggerTool(const std::string& textArg) {
    job = {};
    std::optional<int> count = 100;
    std::string_view id = "item_earth"_id, text = textArg;
    if (size_t comma = text.find(','); comma != text.npos) {
        count = ReadInteger<int>(Trim(text.substr(0, comma)));
        if (!count) LogWarning("failed to parse count: '{}'", text.substr(0, comma));
        id = Trim(text.substr(comma + 1));
    }
    ItemInfo* item = ItemInfo::FindItemOrNull(id);
    if (!item) return SetDebugCaption(fmt::format("item not found: '{}'!", id));
    if (count < 1) return SetDebugCaption(fmt::format("Spawning {}x {}: bad amount", count.value_or(0), id));
    SetDebugCaption(fmt::format("Spawning {}x {} in progress...", *count, id));
    job = {.spawnItem = item, .totalToSpawn = *count};
}

void RuntimeItemSpawner::OnUpdate() {
    constexpr double COOLDOWN = 0.125;
    if (!job.spawnItem || job.numSpawned >= job.totalToSpawn) return;
    job.timer += clocks().RealDeltaTime();
    if (job.timer >= COOLDOWN) SpawnSingle();
}

void RuntimeItemSpawner::SpawnSingle() {
    job.timer = 0;
    ++job.numSpawned;
    auto place = [&](SceneObject& copy, const SceneObject& original) {
        copy.name += "[MEMORY TEST COPY]";
        copy.SetWorldPosition(original.WorldPosition() + Vector3(job.numSpawned, 0, 0));
        ++job.actuallySpawned;
    };
    ItemInfo& item = *job.spawnItem;
    if (item.lifeTile) place(CopyNode(item), item.lifeTile->object());
    if (SceneObject* row = item.uiView ? &item.uiView->object() : nullptr) place(row->CopyLook(row->Parent()), *row);
    SetDebugCaption(fmt::format("spawned {} / {}: {}", job.numSpawned, job.totalToSpawn, job.actuallySpawned));
}

void RuntimeMemoryTrackerTool::TriggerTool(const std::string&) {
    if (!std::exchange(haveInit, true)) {
        std::string list = "Available stats:\n";
        for (auto& [name, bytes] : MemoryFigures()) list += fmt::format("Memory\t - {}\t - Bytes\n", name);
        LogInfo("{}", list);
        if (std::string fault; !WriteFile(application().dataFolder / "avail_stats.txt", list, &fault))
            LogError("error writing available stat names!: {}", fault);
    }
    SetDebugCaption("Memory Tracking enabled!");
}

void RuntimeMemoryTrackerTool::OnUpdate() {
    if (!HasDebugCaption()) return;
    SetDebugCaption(fmt::format("Heap Memory: {} MB", MeasureHeap().reserved >> 20));
    AppendDebugCaption(fmt::format("System Memory: {} MB", MeasureProcess()["VmRSS"] >> 20));
}

// -- Running one tool at a time

DebugCustomFunctionality::DebugCustomFunctionality()
    : tools{std::make_unique<RuntimeMemoryProfilingTool>(), std::make_unique<RuntimeItemSpawner>(),
            std::make_unique<RuntimeMemoryTrackerTool>()} {
    for (const auto& tool : tools) tool->OnCreate();
}

DebugCustomFunctionality::~DebugCustomFunctionality() {
    CloseLastTool();
    for (const auto& tool : tools) tool->OnToolDestroyed();
}

std::string DebugCustomFunctionality::CalcDebugCaption(const RuntimeDebugTool& tool) {
    return (tool.WillShowInBuild() ? "" : "[Editor]") + tool.GetToolCaption();
}

std::string DebugCustomFunctionality::TryTriggerTool(RuntimeDebugTool& tool, const std::string& arg,
                                                     IDebugLabel& outputLabel) {
    CloseLastTool();
    lastTool = &tool;
    tool.ActivateDebugLabel(&outputLabel);
    tool.TriggerTool(arg);
    return tool.GetStatusString();
}

std::string DebugCustomFunctionality::DebugFunctionA(const std::string& arg, IDebugLabel& outputLabel) {
    return TryTriggerTool(*tools[0], arg, outputLabel);
}

std::string DebugCustomFunctionality::DebugFunctionB(const std::string& arg, IDebugLabel& outputLabel) {
    return TryTriggerTool(*tools[1], arg, outputLabel);
}

std::string DebugCustomFunctionality::DebugFunctionC(const std::string& arg, IDebugLabel& outputLabel) {
    return TryTriggerTool(*tools[2], arg, outputLabel);
}

void DebugCustomFunctionality::CloseLastTool() {
    if (!lastTool) return;
    lastTool->OnToolDeselected();
    std::exchange(lastTool, nullptr)->ActivateDebugLabel(nullptr);
}

void DebugCustomFunctionality::OnUpdate() {
    if (lastTool) lastTool->OnUpdate();
}

void DebugMenuCustomFunctionHandler::AddTo(SceneObject& flow) {
    auto& widget = flow.Add<DebugMenuCustomFunctionHandler>();
    widget.txtArgument = DebugLook::AddField(flow, "Argument", 200);
    using Hub = DebugCustomFunctionality;
    DebugLook::AddButton(flow, widget.hub.GetDebugCaptionA(), [&widget] { widget.Run(&Hub::DebugFunctionA); });
    DebugLook::AddButton(flow, widget.hub.GetDebugCaptionB(), [&widget] { widget.Run(&Hub::DebugFunctionB); });
    DebugLook::AddButton(flow, widget.hub.GetDebugCaptionC(), [&widget] { widget.Run(&Hub::DebugFunctionC); });
    widget.lblOutput = DebugLook::AddVerbatimLine(*flow.Parent());
}

void DebugMenuCustomFunctionHandler::Run(DebugFunction function) {
    std::string result = (hub.*function)(txtArgument->Text(), *this);
    LogInfo("output: {}\n\ninput: {}", result, txtArgument->Text());
    SetDebugMessage(result);
}

void DebugMenuCustomFunctionHandler::SetDebugMessage(const std::string& text) { lblOutput->SetText(text); }

void DebugMenuCustomFunctionHandler::AppendDebugMessage(const std::string& text) {
    SetDebugMessage(WithLine(lblOutput->Text(), text));
}

}   // namespace game
