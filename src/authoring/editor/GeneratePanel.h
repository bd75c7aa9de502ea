#pragma once

#include "authoring/editor/Core.h"
#include "authoring/editor/ToolKit.h"

namespace game::AITreeGen {

// Collects what the author wants of the generation service: new generators or, while nodes are selected, texts,
// pictures and research for them.
class GeneratePanel final : public ToolPart {
public:
    void Build();

private:
    engine::Toggle& AddSwitch(engine::SceneObject& page, const std::string& name, const char* text, bool& isWanted);
    engine::SceneObject& AddOption(engine::SceneObject& page, const std::string& name, const char* text,
                                   bool& isWanted);
    engine::TextField& AddPrompt(engine::SceneObject& parent, const char* name, const char* caption, std::string& text);
    engine::SceneObject& AddCount(engine::SceneObject& parent, const char* name, const char* text, int& count);
    void Refresh() override;
    void CheckCanGenerate();

    Generate::Wishes wishes{.generatorNodesCount = 4, .researchNodesCount = 3, .doDescriptions = true};
    engine::TextField *topic = nullptr, *researchPrompt = nullptr, *imagesPrompt = nullptr;
    engine::SceneObject* generatorCount = nullptr;
    UIButtonBase *generateNew = nullptr, *generateSelected = nullptr;
};

// The requests that run, and below them those that wait.
class TasksQueuePanel final : public ToolPart {
public:
    void Build();

private:
    void Add(const WebRequestTask& task);
    void Run(int id);
    void Remove(int id);

    UIButtonBase* cancelButton = nullptr;
    engine::SceneObject* list = nullptr;
    std::map<int, engine::SceneObject*> items;
};

// Has one button, for editing the currencies' pictures. Nothing listens to it yet.
class AssetsPanel final : public ToolPart {
public:
    inline static engine::Event<> OnCurrencyFolderButton;

    void Build();
};

}   // namespace game::AITreeGen
