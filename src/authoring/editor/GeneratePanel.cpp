#include "authoring/editor/GeneratePanel.h"

using namespace engine;

namespace game::AITreeGen {

namespace {

// Marks a field that is needed and blank, and answers whether it is.
bool MarkRequired(TextField& field, bool isNeeded) {
    bool isMissing = isNeeded && Trim(field.Text()).empty();
    Image& face = *field.Get<Image>();
    ImageStyle style = face.Style();
    style.border = isMissing ? Kit::WARNING.WithAlpha(0.6f) : Look::RowGlass().border;
    face.SetStyle(style);
    return isMissing;
}

}   // namespace

// -- The wishes of the author

void GeneratePanel::Build() {
    SceneObject& page = Kit::AddPage(object(), "Generate");
    if (!Endpoint::IsSetUp()) Kit::AddWords(page, "no-service", "No generation service is set up.", Look::HIGHLIGHT);
    SceneObject& generators = Look::AddColumn(page, "generator-inputs");
    topic = &AddPrompt(generators, "topic-prompt-input", "Topic", wishes.topic);
    generatorCount = &AddCount(generators, "generator-node-count", "Generators", wishes.generatorNodesCount);

    SceneObject& research = AddOption(page, "research-inputs", "Research", wishes.doResearchNodes);
    AddCount(research, "research-node-count", "For each generator", wishes.researchNodesCount);
    researchPrompt = &AddPrompt(research, "research-prompt-input", "What kind of research", wishes.researchPrompt);
    AddSwitch(page, "descriptions", "Descriptions", wishes.doDescriptions);
    SceneObject& images = AddOption(page, "images-inputs", "Pictures", wishes.doImages);
    imagesPrompt = &AddPrompt(images, "images-prompt-input", "In what style", wishes.imagesPrompt);

    auto start = [this] { bench().generate.StartGenerating(wishes, editor().SelectedNodes()); };
    generateNew = &Kit::AddButton(page, "generate-new-button", "Generate new nodes", start, Look::MAIN);
    generateSelected = &Kit::AddButton(page, "generate-selected-button", "", start, Look::MAIN);
    AddTo<TasksQueuePanel>(Look::AddColumn(page, "tasks"), core());
}

Toggle& GeneratePanel::AddSwitch(SceneObject& page, const std::string& name, const char* text, bool& isWanted) {
    Toggle& toggle = Kit::AddSwitch(page, name + "-toggle", text);
    toggle.SetOnSilently(isWanted);
    toggle.OnChanged.Connect(this, [this, &isWanted](bool isOn) { isWanted = isOn, CheckCanGenerate(); });
    return toggle;
}

// A switch, and below it the group of what it needs.
SceneObject& GeneratePanel::AddOption(SceneObject& page, const std::string& name, const char* text, bool& isWanted) {
    Toggle& toggle = AddSwitch(page, name, text, isWanted);
    SceneObject& group = Look::AddColumn(page, name);
    group.SetActive(isWanted);
    toggle.OnChanged.Connect(&group, [&group](bool isOn) { group.SetActive(isOn); });
    return group;
}

TextField& GeneratePanel::AddPrompt(SceneObject& parent, const char* name, const char* caption, std::string& text) {
    TextField& field = Kit::AddField(parent, name, caption);
    field.maxLength = 1000;
    Look::SetTerm(*field.placeholder, "Required");
    field.OnChanged.Connect(this, [this, &text](const std::string& typed) { text = typed, CheckCanGenerate(); });
    return field;
}

SceneObject& GeneratePanel::AddCount(SceneObject& parent, const char* name, const char* text, int& count) {
    NumberField& field = Look::AddNumberField(parent, name, text, true);
    field.SetValueSilently(count);
    field.OnChanged.Connect(this, [&count](double value) { count = int(value); });
    return *field.object().Parent();
}

void GeneratePanel::Refresh() {
    size_t selected = editor().SelectedNodes().size();
    generatorCount->SetActive(selected == 0);
    generateNew->object().SetActive(selected == 0);
    generateSelected->object().SetActive(selected > 0);
    generateSelected->SetText(fmt::format("Generate for {} {}", selected, selected == 1 ? "node" : "nodes"));
    CheckCanGenerate();
}

void GeneratePanel::CheckCanGenerate() {
    bool lacks = MarkRequired(*topic, true);
    lacks |= MarkRequired(*researchPrompt, wishes.doResearchNodes);
    lacks |= MarkRequired(*imagesPrompt, wishes.doImages);
    for (UIButtonBase* button : {generateNew, generateSelected}) Kit::Enable(*button, !lacks && Endpoint::IsSetUp());
}

// -- The requests under way

void TasksQueuePanel::Build() {
    TasksQueue& queue = bench().tasks;
    cancelButton = &Kit::AddButton(object(), "cancel-button", "Cancel all", [&queue] { queue.CancelAll(); });
    Kit::Enable(*cancelButton, false);
    list = &Look::AddColumn(object(), "queue-scrollview", 6);
    queue.onAdd.Connect(this, [this](const WebRequestTask& task) { Add(task); });
    queue.onRun.Connect(this, [this](int id) { Run(id); });
    queue.onRemove.Connect(this, [this](int id) { Remove(id); });
}

void TasksQueuePanel::Add(const WebRequestTask& task) {
    constexpr std::array DOINGS = {"Generating Generator Nodes", "Generating Research Nodes", "Generating Description",
                                   "Generating Image", "Downloading Image"};
    SceneObject& item = *(items[task.id] = &Kit::AddCard(*list, "task-item"));
    SceneObject& words = Look::AddColumn(item, "words", 0);
    Kit::AddOneLine(words, "task-node-title").SetText(task.nodeTitle.empty() ? "New Nodes" : task.nodeTitle);
    Kit::AddOneLine(words, "task-type", 12, Look::NOTE).SetText(DOINGS[size_t(task.type)]);
    Kit::AddSpinner(item, "task-loading", 22);
    Kit::Enable(*cancelButton, true);
}

void TasksQueuePanel::Run(int id) {
    items.at(id)->FindChild("task-loading")->SetActive(true);
    items.at(id)->MoveToBack();
}

void TasksQueuePanel::Remove(int id) {
    Kit::Discard(*items.at(id));
    items.erase(id);
    Kit::Enable(*cancelButton, !items.empty());
}

void AssetsPanel::Build() {
    SceneObject& page = Kit::AddPage(object(), "Assets");
    Kit::AddWords(page, "note", "A node takes its picture from the PNG in the project's folder that has its full key.");
    Kit::AddButton(page, "currency-folder-button", "Currency folder", [] { OnCurrencyFolderButton.Raise(); });
}

}   // namespace game::AITreeGen
