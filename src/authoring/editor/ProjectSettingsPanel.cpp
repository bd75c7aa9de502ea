/*
 * Edits the open project's settings, exchanges its nodes with a sheet, and lists all its nodes.
 * Text fields are tied to members of the settings, and their handlers write to the bench's current
 * settings, so the panel stays valid when another project is opened. Refresh brings fields, switch
 * and buttons back in line with those settings. The list below is a panel of its own that keeps
 * one card per node, and a press on a card selects the node in the editor.
 */
#include "authoring/editor/ProjectSettingsPanel.h"

#include "authoring/editor/PaneTabs.h"

using namespace engine;

namespace game::AITreeGen {

// -- The project

void ProjectSettingsPanel::Build() {
    SceneObject& page = Kit::AddPage(object(), "Project");
    AddSetting(page, "tree-name", "Name of the tree", &ProjectSettings::treeName);
    TextField& prefix = AddSetting(page, "prepend-node-key", "Prefix of its keys", &ProjectSettings::prependNodeKey);
    Kit::AcceptKeysOnly(prefix);
    keyPreview = &Kit::AddOneLine(*prefix.object().Parent(), "prepend-node-key-preview-id", 12, Look::NOTE);
    legacy = &Kit::AddSwitch(page, "legacy-toggle", "Legacy: play the game's event of this name");
    legacy->OnChanged.Connect(this, [this](bool isOn) { bench().settings.legacy = isOn; });
    AddSheet(page);
    Look::AddLine(page);
    AddTo<AllNodesPanel>(Look::AddColumn(page, "all nodes", 6), core());
    // The last sheet message belongs to the project that was open before, so it is cleared.
    bench().projects.OnOpened.Connect(this, [this] { Kit::SetOrHide(*response, ""); });
}

TextField& ProjectSettingsPanel::AddSetting(SceneObject& page, const char* name, const char* caption,
                                            std::string ProjectSettings::* setting) {
    TextField& field = Kit::AddField(page, name, caption);
    // The member pointer is applied to the settings when the text changes, not when the field is
    // built. The pair stored below lets Refresh fill the field from the same member.
    field.OnChanged.Connect(this, [this, setting](const std::string& text) {
        bench().settings.*setting = text;
        editor().MarkChanged();
    });
    fields.emplace_back(&field, setting);
    return field;
}

void ProjectSettingsPanel::AddSheet(SceneObject& page) {
    AddSetting(page, "project-sheet-id", "Id of its sheet", &ProjectSettings::sheetId);
    SceneObject& row = Look::AddRow(page, "sync");
    pullButton = &Kit::AddButton(row, "project-sheet-sync-pull-button", "Pull", [this] {
        Sync(&TuningSheetService::StartPullRequest, "Getting node data from sheet...");
    });
    pushButton = &Kit::AddButton(row, "project-sheet-sync-push-button", "Call",
                                 [this] { Sync(&TuningSheetService::StartPushRequest, "Calling the sheet..."); });
    spinner = &Kit::AddSpinner(row, "project-sheet-sync-button-loading", 24);
    // The buttons are still there without a service, but Refresh keeps them disabled, and this
    // line tells why.
    if (!TuningSheetService::IsSetUp())
        Kit::AddWords(page, "no-service", "No sheet service is set up.", Look::HIGHLIGHT);
    response = &Kit::AddWords(page, "project-sheet-response", "");
    Kit::SetOrHide(*response, "");
}

void ProjectSettingsPanel::Sync(void (TuningSheetService::*start)(TuningSheetService::Done), const char* meanwhile) {
    // Serves twice: at once for the progress text, and later as the callback with the outcome. It
    // holds a pointer to the panel, which must therefore live until the request is done.
    auto show = [this](const TuningSheetService::Outcome& outcome) {
        Kit::SetOrHide(*response, outcome.message);
        response->SetColor(outcome.isGood ? Look::NOTE : Kit::WARNING);
        editor().MarkChanged();
    };
    // Shown before the request starts. If the request ended at once, the progress text would
    // otherwise replace its outcome.
    show({true, meanwhile});
    (bench().sheet.*start)(show);
}

void ProjectSettingsPanel::Refresh() {
    const ProjectSettings& settings = bench().settings;
    for (auto [field, setting] : fields) Kit::Follow(*field, settings.*setting);
    if (legacy->IsOn() != settings.legacy) legacy->SetOnSilently(settings.legacy);
    // The preview joins the prefix to a made-up rest: the prefix "ev" shows "ev_g_nodeName".
    keyPreview->SetText(settings.prependNodeKey + "_g_nodeName");
    bool isSyncing = bench().sheet.IsSyncing();
    spinner->SetActive(isSyncing);
    // Both buttons are off while a sync runs, so neither can start a second one on top of it.
    for (UIButtonBase* button : {pullButton, pushButton})
        Kit::Enable(*button, TuningSheetService::IsSetUp() && !settings.sheetId.empty() && !isSyncing);
}

// -- The list of nodes

class AllNodesPanel::Item final : public ToolPart, public PointerDownHandler {
public:
    // Becomes null when the node is deleted. The sweep in AllNodesPanel::Refresh and the press
    // handler go by this.
    Ref<Node> node;

    void Build(Node& shown) {
        node = shown;
        image = &NodeFace::AddTo(object(), "node-list-item-image", 34);
        SceneObject& words = Look::AddColumn(object(), "words", 0);
        title = &Kit::AddOneLine(words, "node-list-item-title");
        key = &Kit::AddOneLine(words, "node-list-item-key", 12, Look::NOTE);
        missingKey = &Kit::AddOneLine(words, "node-list-item-missing-key", 12, Kit::WARNING);
        duplicateKey = &Kit::AddOneLine(words, "node-list-item-duplicate-key", 12, Kit::WARNING);
    }

    // Needs a live node, which the sweep before it ensures. A node without a key shows only the
    // warning about that: its key line is hidden, and it isn't checked for duplicates, as empty
    // keys don't count as equal ones.
    void Show() {
        bool hasKey = !node->key.empty();
        image->Show(*node, node->isSelected);
        title->SetText(node->title);
        title->SetColor(node->type == Node::Type::Generator ? Look::TEXT : Look::NOTE);
        Kit::SetOrHide(*key, hasKey ? bench().FullKeyOf(*node) : "");
        Kit::SetOrHide(*missingKey, hasKey ? "" : "It has no key");
        Kit::SetOrHide(*duplicateKey, hasKey && editor().FoundDuplicateKey(*node) ? "Another node has this key" : "");
    }

    void OnPointerDown(PointerEvent& event) override {
        // The node can be deleted while its card waits for the next refresh.
        if (!node) return;
        // The others are deselected first, so that the pressed node ends up as the only one
        // selected. On a double click the first press has already selected it, and the second
        // repeats that and opens the Node tab.
        editor().DeselectAllNodes();
        editor().SelectNode(*node);
        if (event.clicks == 2) core().projectPaneTabs->SelectTab(ProjectPaneTabs::Tab::Node);
    }

private:
    NodeFace* image = nullptr;
    Label *title = nullptr, *key = nullptr, *missingKey = nullptr, *duplicateKey = nullptr;
};

void AllNodesPanel::Build() {
    auto addCount = [this](const char* name, const char* text) {
        Label& count = Look::AddFact(object(), text, "");
        count.object().name = name;
        return &count;
    };
    generatorCount = addCount("all-nodes-stats-generators-count", "Generators");
    researchCount = addCount("all-nodes-stats-research-count", "Research");
    list = &Look::AddColumn(object(), "all-nodes-scrollview", 4);
}

void AllNodesPanel::Refresh() {
    // Cards are found by the node's address, so those of deleted nodes go first; otherwise a new
    // node at the same address would be given a dead card.
    std::erase_if(items, [](const auto& entry) {
        if (!entry.second->node) Kit::Discard(entry.second->object());
        return !entry.second->node;
    });
    // All types are counted but two are shown, so with three generators, two research nodes and
    // one of another type the list has six cards. A type that no node has reads as 0, as the map
    // creates its entry on access.
    std::map<Node::Type, int> counts;
    for (const auto& node : editor().Nodes()) {
        ++counts[node->type];
        Item*& item = items[node.get()];
        if (!item) item = &AddTo<Item>(Kit::AddCard(*list, "node-list-item"), core(), *node);
        item->Show();
    }
    generatorCount->SetText(std::to_string(counts[Node::Type::Generator]));
    researchCount->SetText(std::to_string(counts[Node::Type::Research]));
}

}   // namespace game::AITreeGen
