/*
 * Builds the editor's widgets by calling the Look helpers and then changing the names, sizes and
 * styles of what they return. Several functions reach into children or parents of these widgets by
 * position, so they depend on how Look nests them. Hints travel from a component on the tab
 * through OnHint to whoever listens, and spinners turn themselves frame by frame.
 */
#include "authoring/editor/ToolKit.h"

#include "authoring/rules/tree/Node.h"

using namespace engine;

namespace game::AITreeGen::Kit {

namespace {

constexpr float ROW_HEIGHT = 34;

class Hint final : public Component, public PointerEnterHandler, public PointerExitHandler {
public:
    std::string text;

    void OnPointerEnter(PointerEvent&) override { OnHint.Raise(text); }
    void OnPointerExit(PointerEvent&) override { OnHint.Raise(""); }
};

class Spinner final : public Component {
public:
    void OnFrame() override {
        constexpr double DEGREES_A_SECOND = 60;
        // The angle comes from the clock and not from a sum of frames, so spinners turn in step
        // and a slow frame costs no speed. Taking the remainder as a double, before the cast to
        // float, keeps the motion smooth after a long run: 61 seconds make 3660 degrees, hence 60.
        auto angle = float(std::fmod(clocks().RealTime() * DEGREES_A_SECOND, 360));
        object().SetRotation(glm::angleAxis(glm::radians(-angle), Vector3(0, 0, 1)));
    }
};

// Changes a copy and hands the whole style back, so the values that the caller leaves alone stay
// as Look set them.
void Restyle(Label& label, const std::function<void(TextStyle&)>& change) {
    TextStyle style = label.Style();
    change(style);
    label.SetStyle(style);
}

}   // namespace

const Sprite* Icon(std::string_view name) {
    const Sprite* sprite = FindSprite(fmt::format("ui/authoring/{}", name));
    return sprite ? sprite : MissingSprite(name);
}

// -- Surfaces

SceneObject& AddPane(SceneObject& parent, std::string name) {
    parent.Add<Image>().SetColor(Look::NIGHT);   // the canvas lies below, and would show around the glass
    Image& glass = Look::AddGlass(parent, std::move(name), Look::BUTTON_RADIUS);
    glass.rect().Fill(Margins::All(6));
    return glass.object();
}

SceneObject& AddPage(SceneObject& panel, const std::string& title) {
    SceneObject& content = Look::AddList(panel, "page", 10);
    RectOf(*content.Parent()).Fill({.left = 14, .right = 18, .bottom = 10});
    content.Get<VerticalLayout>()->SetPadding({.top = 4, .bottom = 6});
    Look::Align(Look::AddTitle(content, title), TextAlign::Left);
    return content;
}

SceneObject& AddCard(SceneObject& parent, std::string name) {
    SceneObject& row = Look::AddRow(parent, std::move(name), 10);
    row.Add<Image>().SetStyle(Look::RowGlass());
    row.Get<HorizontalLayout>()->SetPadding({.left = 10, .right = 10, .top = 8, .bottom = 8});
    return row;
}

// -- Words

Label& AddWords(SceneObject& parent, std::string name, std::string_view text, const Color& color) {
    Label& label = Look::AddNote(parent, "");
    label.object().name = std::move(name);
    // Tags go off before the text comes in, so that brackets in it aren't read as markup. That is
    // why AddNote gets an empty text first.
    Restyle(label, [&](TextStyle& style) { style.tags = false, style.color = color; });
    label.SetText(text);
    return label;
}

Label& AddOneLine(SceneObject& parent, std::string name, float size, const Color& color) {
    Label& label = Look::AddPlain(parent, size, color);
    label.object().name = std::move(name);
    // With no preferred width and a flexible one of 1, the line takes what its neighbours leave.
    // The height follows the letters: a size of 20 gives 28.
    label.object().Add<LayoutElement>().SetPreferred({0, size * 1.4f}).SetFlexible({1, -1});
    Restyle(label, [](TextStyle& style) { style.tags = false; });
    return label;
}

void SetOrHide(Label& label, std::string_view text) {
    label.SetText(text);
    label.object().SetActive(!text.empty());
}

// -- Fields and switches

TextField& AddField(SceneObject& parent, std::string name, const std::string& caption, int lines) {
    constexpr float LINE = 18, MARGIN = 8;
    BuildScope building;   // the field reads `hasLines` when it is switched on
    SceneObject& column = Look::AddColumn(parent, name + " field", 4);
    if (!caption.empty()) AddWords(column, "caption", caption);
    TextField& field = Look::AddTextField(column, std::move(name), "");
    // The first line is part of ROW_HEIGHT and further ones add LINE: four lines make 34 + 3 * 18
    // = 88.
    float height = ROW_HEIGHT + LINE * float(lines - 1);
    field.Get<LayoutElement>()->SetMin({60, height}).SetPreferred({60, height});
    if (lines == 1) return field;
    field.hasLines = true;
    field.maxLength = 4000;
    RectOf(*field.label->object().Parent()).Fill({.left = 14, .right = 14, .top = MARGIN, .bottom = MARGIN - 2});
    Restyle(*field.label, [](TextStyle& style) { style.anchor = TextAnchor::Top; });
    return field;
}

void AcceptKeysOnly(TextField& field) {
    field.accepts = IsKeyCharacter;
    field.maxLength = LONGEST_KEY;
}

void Follow(TextField& field, const std::string& text) {
    // Typing in a field can lead back here through its own event, as it does in
    // TreeFilesView::Select. The texts are equal then, and setting nothing keeps the caret where
    // it is.
    if (field.Text() != text) field.SetTextSilently(text);
}

Toggle& AddSwitch(SceneObject& parent, std::string name, const std::string& text) {
    Toggle& toggle = Look::AddToggle(parent, text);
    toggle.object().name = std::move(name);
    toggle.object().Child(0).Get<LayoutElement>()->SetPreferredWidth(0);
    return toggle;
}

DropDown& AddChoice(SceneObject& parent, std::string name, const std::string& text) {
    DropDown& choice = Look::AddDropDown(parent, text);
    choice.object().name = std::move(name);
    choice.Get<LayoutElement>()->SetMin({100, ROW_HEIGHT}).SetPreferred({100, ROW_HEIGHT}).SetFlexible({1, -1});
    // The caption is the first child of the row that AddDropDown makes around the choice. It gives
    // up its flexible width, so the choice gets the room that is left.
    Label& words = *choice.object().Parent()->Child(0).Get<Label>();
    words.Get<LayoutElement>()->SetFlexible({0, -1});
    words.SetColor(Look::NOTE);
    return choice;
}

// -- Buttons and tabs

UIButtonBase& AddButton(SceneObject& parent, std::string name, const std::string& text, Action action,
                        const Color& color) {
    UIButtonBase& button = Look::AddPushInButton(parent, text, color, std::move(action));
    button.object().name = std::move(name);
    button.object().Child(0).Get<HorizontalLayout>()->SetPadding({.left = 14, .right = 14});
    button.Get<LayoutElement>()->SetPreferredHeight(ROW_HEIGHT + 2).SetFlexible({1, -1});
    return button;
}

UIToggleButton& AddTab(SceneObject& parent, const std::string& name, std::string hint, Action action) {
    UIToggleButton& tab = Look::AddTab(parent, name, Icon(name), std::move(action));
    tab.object().Add<Hint>().text = std::move(hint);
    return tab;
}

UIToggleButton& AddTool(SceneObject& parent, const std::string& name, std::string hint, Action action) {
    UIToggleButton& tool = AddTab(parent, name, std::move(hint), std::move(action));
    tool.Get<LayoutElement>()->SetPreferred({38, 38});
    tool.sign->SetColor(Look::LIFE);
    tool.sign->rect().SetSizeDelta({20, 20});
    return tool;
}

void Enable(UIButtonBase& button, bool isEnabled) { button.Button()->SetInteractable(isEnabled); }

// -- Things that come and go

SceneObject& AddSpinner(SceneObject& parent, std::string name, float size) {
    SceneObject& spinner = Look::AddIcon(parent, Icon("loading"), size, Look::IDEAS).object();
    spinner.name = std::move(name);
    spinner.SetActive(false);
    spinner.Add<Spinner>();
    return spinner;
}

// Switching off comes first, so the object is out of sight and out of its layout even if its
// destruction takes until later, and new children can be added right after Empty.
void Discard(SceneObject& object) {
    object.SetActive(false);
    object.Destroy();
}

void Empty(SceneObject& list) {
    for (const auto& child : list.Children()) Discard(*child);
}

}   // namespace game::AITreeGen::Kit
