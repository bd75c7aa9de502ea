/*
 * Builds the form for one node and keeps it filled from whichever node the editor names as the
 * panel's. The fields are made once, and their handlers ask the editor for that node at the moment
 * of the edit, so nothing is rebuilt when the selection changes. Refresh carries values the other
 * way, setting them silently. Only the effect rows are made anew, as their number and their choice
 * of targets vary; each row is an EffectItem that finds its effect by node and index.
 */
#include "authoring/editor/NodePanel.h"

#include "text/TextEdits.h"

using namespace engine;

namespace game::AITreeGen {

// -- The node

void NodePanel::Build() {
    SceneObject& page = Kit::AddPage(object(), "Node");
    noNode = &Kit::AddWords(page, "no-node", "Select a node on the canvas.").object();
    editGroup = &Look::AddColumn(page, "edit-group");
    AddTypeAndTexts();
    AddAmounts("cost", "Cost", &Node::cost);
    // The foldout's parent is kept, here and in AddEffects, because Refresh shows or hides the
    // whole section by the node's type.
    production = AddAmounts("prod", "Production, a second", &Node::production).object().Parent();
    AddEffects();
}

void NodePanel::AddTypeAndTexts() {
    type = &Kit::AddChoice(*editGroup, "node-type", "Type");
    type->SetOptions({TYPE_GENERATOR, TYPE_RESEARCH});
    // The chosen index is cast straight to the type, so the options must stand in the order of the
    // enum's values.
    type->OnChanged.Connect(this, [this](int chosen) {
        if (Node* node = editor().PanelNode()) editor().EditType(*node, Node::Type(chosen));
    });

    TextField& key = Kit::AddField(*editGroup, "node-key", "Key");
    Kit::AcceptKeysOnly(key);
    keyHead = key.object().Parent()->GetInChildren<Label>(Inactive::Include);
    keyHead->object().name = "node-key-prepend";
    constexpr auto SHOWN = &NodeEditor::PanelNode;
    // A new key stays open for undo: it is one step with the title that usually follows.
    texts = {{key, editor(), SHOWN, &Node::key, false},
             {Kit::AddField(*editGroup, "node-title", "Title"), editor(), SHOWN, &Node::title},
             {Kit::AddField(*editGroup, "node-description", "Description", 3), editor(), SHOWN, &Node::description}};
}

// The fields stand in the order of an event's banks. Slot D has none: no event has metabits.
Foldout& NodePanel::AddAmounts(const std::string& name, const char* text, NodeCost NodeRecord::* amount) {
    constexpr std::tuple<const char*, const char*, double NodeCost::*> CURRENCIES[] = {
        {"-a", "First", &NodeCost::a},
        {"-b", "Second", &NodeCost::b},
        {"-f", "Third", &NodeCost::f},
        {"-e", "Fourth", &NodeCost::e},
        {"-c", "Varadodiz", &NodeCost::c}};
    Foldout& foldout = Look::AddFoldout(*editGroup, name + "-foldout", text);
    foldout.content->Get<VerticalLayout>()->SetSpacing(3);
    // A name and a pair of member pointers make one field: "cost" with "-a" gives the field
    // "cost-a", which reads and writes node->cost.a. The same triple goes into the slots, from
    // which Refresh fills the field.
    for (auto [letter, currency, slot] : CURRENCIES) {
        NumberField& field = Look::AddNumberField(*foldout.content, name + letter, currency);
        field.OnChanged.Connect(this, [this, amount, slot](double value) {
            if (Node* node = editor().PanelNode()) node->*amount.*slot = value;
        });
        slots.push_back({&field, amount, slot});
    }
    return foldout;
}

void NodePanel::AddEffects() {
    Foldout& foldout = Look::AddFoldout(*editGroup, "effect-foldout", "Effects");
    effects = foldout.object().Parent();
    effectGroup = &Look::AddColumn(*foldout.content, "effect-group", 6);
    Kit::AddButton(*foldout.content, "new-effect", "New effect", [this] {
        // The new row isn't made here. RefreshEffects sees that the number of effects differs from
        // its row count and rebuilds the rows.
        if (Node* node = editor().PanelNode()) node->effects.emplace_back();
        editor().MarkChanged();
    });
}

void NodePanel::Refresh() {
    Node* node = editor().PanelNode();
    noNode->SetActive(!node);
    editGroup->SetActive(node);
    if (!node) return;
    // Set silently, as a refresh would otherwise come back through OnChanged as an edit of the
    // node.
    type->SetValueSilently(node->type == Node::Type::Research);
    std::string head = node->GetKeyHead(bench().settings.prependNodeKey);
    keyHead->SetText(head.empty() ? "Key" : "Key, after " + head);
    for (const NodeTextField& text : texts) text.Show(*node);
    for (auto [field, amount, slot] : slots) field->SetValueSilently(node->*amount.*slot);
    production->SetActive(node->type == Node::Type::Generator);
    effects->SetActive(node->type != Node::Type::Generator);
    if (effects->IsActive()) RefreshEffects(*node);
}

void NodePanel::RefreshEffects(Node& node) {
    std::vector<std::string> titles;
    for (const auto& other : editor().Nodes()) {
        if (other->type == Node::Type::Generator) titles.push_back(other->title);
    }
    // Rows are kept while the node, the number of effects and the generators' titles stay the
    // same. Rebuilding them on every refresh would destroy the field in which someone is typing.
    if (rowsNode == &node && rowCount == node.effects.size() && nodeTitles == titles) return;
    rowsNode = node;
    rowCount = node.effects.size();
    nodeTitles = std::move(titles);
    Kit::Empty(*effectGroup);
    for (size_t i = 0; i < rowCount; ++i)
        AddTo<EffectItem>(Kit::AddCard(*effectGroup, "effect-item"), core(), node, i, nodeTitles);
}

// -- An effect

void EffectItem::Build(Node& owner, size_t place, std::vector<std::string> titles) {
    // The row keeps the node and an index instead of a pointer to the effect, since adding or
    // erasing effects can move the others in memory. The index must be valid now, because the
    // effect is read unchecked further down.
    node = owner;
    index = place;
    SceneObject& column = Look::AddColumn(object(), "fields", 4);
    SceneObject& head = Look::AddRow(column, "head");
    Kit::AddOneLine(head, "effect-title").SetText(fmt::format("Effect {}", index + 1));
    Kit::AddTool(head, "eff-delete", "Delete this effect",
                 [this] {
                     // Erasing shifts the later effects down by one, so the indices of the rows
                     // after this one are out of date until the next refresh rebuilds them all.
                     if (Effect()) node->effects.erase(node->effects.begin() + ptrdiff_t(index));
                     editor().MarkChanged();
                 })
        .Get<LayoutElement>()
        ->SetPreferred({28, 28});

    // A target that is no generator any more is still shown.
    const Node* target = editor().FindNode(Effect()->targetUid);
    if (target && !std::ranges::count(titles, target->title)) titles.push_back(target->title);
    std::vector<std::string> options{"None"};
    // A title with "<" could be read as a text tag, so the option shows it verbatim. The titles
    // themselves stay raw, because the handler below looks nodes up by them.
    for (const std::string& title : titles)
        options.push_back(title.find('<') == title.npos ? title : Utility::Verbatim(title));
    DropDown& choice = Kit::AddChoice(column, "eff-target", "Boosts");
    choice.SetOptions(std::move(options));
    // Option 0 is "None", so a title's option is its index plus one. With the titles Farm and
    // Mill, the target Mill is found at 1 and shown as option 2; choosing option 2 reads titles[1]
    // again.
    if (target) choice.SetValueSilently(int(std::ranges::find(titles, target->title) - titles.begin()) + 1);
    choice.OnChanged.Connect(this, [this, titles](int chosen) {
        const Node* boosted = chosen > 0 ? editor().GetNodeByTitle(titles[size_t(chosen) - 1]) : nullptr;
        if (Effect()) Effect()->targetUid = boosted ? boosted->uid : NodeEffect::NO_TARGET;
    });

    NumberField& strength = Look::AddNumberField(column, "eff-strength", "By");
    strength.SetValueSilently(Effect()->prodBoost);
    strength.OnChanged.Connect(this, [this](double value) {
        if (Effect()) Effect()->prodBoost = value;
    });
}

NodeEffect* EffectItem::Effect() const {
    // Looked up afresh on each call. It is null when the node has gone or has fewer effects than
    // this row's index needs, and the handlers then leave the data alone.
    return node && index < node->effects.size() ? &node->effects[index] : nullptr;
}

}   // namespace game::AITreeGen
