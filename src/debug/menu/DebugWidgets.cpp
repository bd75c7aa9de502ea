/*
 * Builds the small widgets of developers' tools and turns each DebugRow into one of them. AddRow
 * chooses by the row's kind: a text goes straight into the column, the other kinds into a flow
 * that neighbouring rows share. Little components on the widgets then ask the row's functions or
 * its value again, in every frame for texts and fields, on showing or choosing for lists. What is
 * typed or picked is written to the row's value first, and only then does the row's action run.
 */
#include "debug/menu/DebugWidgets.h"

#include "debug/menu/DebugMenu.h"
#include "engine/canvas/FlowLayout.h"
#include "menu/settings/UIPauseMenu.h"

using namespace engine;

namespace game::DebugLook {

namespace {

constexpr float HEIGHT = 30, TEXT_SIZE = 13;
constexpr Color FACE = Color::Hex(0x2d4a63);

void MakeSmall(Label& label) {
    TextStyle style = label.Style();
    style.size = TEXT_SIZE;
    style.wraps = false;
    label.SetStyle(style);
}

// Refreshes a widget in every frame, also while the game stands still.
class EveryFrame final : public Component {
public:
    // Must be set by the time OnEnable runs, since it is called unchecked and an empty
    // std::function throws.
    std::function<void()> refresh;
    void OnEnable() override { refresh(); }
    void OnFrame() override { refresh(); }
};

void KeepUpToDate(SceneObject& object, std::function<void()> refresh) {
    object.Add<EveryFrame>([&](EveryFrame& created) { created.refresh = std::move(refresh); });
}

Label& CaptionOf(UIButtonBase& button) { return *button.object().FindChild("Top/text")->Get<Label>(); }

// The row is copied into the click handler, as the caller's row may be gone by the time of a
// click. The menus close before the action runs, so a screen that the action opens comes after the
// closing.
void AddButtonRow(SceneObject& flow, const DebugRow& row) {
    UIButtonBase& button = AddButton(flow, row.label, [row] {
        if (row.closesMenu) {
            DebugMenu::Close();
            UIPauseMenu::ClosePauseMenu();
        }
        row.action();
    });
    if (row.words) KeepUpToDate(button.object(), [&label = CaptionOf(button), row] { label.SetText(row.words()); });
}

void AddLineRow(SceneObject& column, const DebugRow& row) {
    Label& line = AddLine(column);
    KeepUpToDate(line.object(), [&line, words = row.words] { line.SetText(words()); });
}

void AddFieldRow(SceneObject& flow, const DebugRow& row) {
    TextField& field = AddField(flow, row.label);
    field.OnChanged.Connect([row](const std::string& text) {
        *row.value = text;
        if (row.action) row.action();
    });
    KeepUpToDate(field.object(), [&field, value = row.value] {
        // Writes only on a difference, and silently, so that a value changed elsewhere shows up
        // without raising OnChanged and running the action again.
        if (field.Text() != *value) field.SetTextSilently(*value);
    });
}

// Asks for a list's options when it comes into view, and after a choice anywhere: one list may depend on another.
class ChoiceKeeper final : public Component {
public:
    // Shared by every list: one choice refills them all, the chosen one included. Fill sets its
    // index silently, so this does not start another round.
    inline static Event<> OnAnyChosen;
    DebugRow row;

    void OnCreate() override {
        OnAnyChosen.Connect(this, [this] { Fill(); });
        Get<DropDown>()->OnChanged.Connect(this, [this](int index) {
            *row.value = Get<DropDown>()->Options()[size_t(index)];
            if (row.action) row.action();
            OnAnyChosen.Raise();
        });
    }
    void OnEnable() override { Fill(); }

private:
    // Makes the list and the value agree. With the options a, b, c a value of b gives index 1; a
    // value that is no longer among them gives index 0 and is itself overwritten with a. Without
    // options the value becomes empty.
    void Fill() {
        std::vector<std::string> options = row.options();
        auto chosen = std::ranges::find(options, *row.value);
        int index = chosen == options.end() ? 0 : int(chosen - options.begin());
        *row.value = options.empty() ? "" : options[size_t(index)];
        DropDown& list = *Get<DropDown>();
        // Comes after the value is taken, because the options are moved away here.
        if (options != list.Options()) list.SetOptions(std::move(options));
        list.SetValueSilently(index);
    }
};

void AddChoiceRow(SceneObject& flow, const DebugRow& row) {
    DropDown& list = Look::AddDropDown(flow, row.label);
    // Only the list is wanted, not the row of a setting around it.
    SceneObject& setting = *list.object().Parent();
    // The list must leave its row before that row is destroyed, or it would go with it.
    list.object().SetParent(&flow, Place::Drop);
    setting.SetActive(false);
    setting.Destroy();
    list.object().name = row.label;
    list.Get<LayoutElement>()->SetMin({120, HEIGHT}).SetPreferred({250, HEIGHT});
    MakeSmall(*list.caption);
    list.object().Add<ChoiceKeeper>([&](ChoiceKeeper& keeper) { keeper.row = row; });
}

// Keeps the spot where the panel was pressed below the pointer.
class Draggable final : public Component, public BeginDragHandler, public DragHandler {
public:
    void OnBeginDrag(PointerEvent&) override { start = RectOf(object()).AnchoredPosition(); }
    void OnDrag(PointerEvent& event) override {
        CanvasRect& rect = RectOf(object());
        // Reckoned from the press and not from the last step, so no error adds up. With a start of
        // (100, 50), a pointer moved by (60, 30) since the press and a scale factor of 2, the
        // panel goes to (130, 65).
        rect.SetAnchoredPosition(start + (event.position - event.pressPosition) / rect.canvas()->ScaleFactor());
    }

private:
    Vector2 start{0, 0};
};

}   // namespace

SceneObject& AddFlow(SceneObject& parent, std::string name) {
    SceneObject& flow = AddRect(parent, std::move(name)).object();
    flow.Add<FlowLayout>().SetSpacing(5);
    return flow;
}

UIButtonBase& AddButton(SceneObject& parent, const std::string& label, std::function<void()> action) {
    UIButtonBase& button = Look::AddPushInButton(parent, label, FACE, std::move(action));
    SceneObject& top = *button.object().FindChild("Top");
    top.Get<LayoutElement>()->SetPreferredHeight(HEIGHT);
    top.Get<HorizontalLayout>()->SetPadding({.left = 11, .right = 11});
    MakeSmall(CaptionOf(button));
    return button;
}

TextField& AddField(SceneObject& parent, const std::string& label, float width) {
    SceneObject& row = Look::AddRow(parent, "field", 6);
    Label& name = AddLine(row);
    name.SetText(label);
    name.object().Add<LayoutElement>().SetFlexible({1, LayoutElement::UNSET});
    TextField& field = Look::AddTextField(row, label, "");
    field.Get<LayoutElement>()->SetMin({width, HEIGHT}).SetPreferred({width, HEIGHT}).SetFlexible({0, 0});
    MakeSmall(*field.label);
    return field;
}

Label& AddLine(SceneObject& parent, const Color& color) {
    Label& line = AddRect(parent, "line").object().Add<Label>();
    line.SetStyle({.size = TEXT_SIZE, .color = color});
    line.takesPointer = false;
    return line;
}

Label& AddVerbatimLine(SceneObject& parent) {
    Label& line = AddLine(parent);
    TextStyle style = line.Style();
    style.tags = false;
    line.SetStyle(style);
    return line;
}

void MakeDraggable(SceneObject& panel) { panel.Add<Draggable>(); }

void AddRow(SceneObject& column, const DebugRow& row) {
    // Called only by the kinds that need a flow, so a text leaves no empty one behind. Button,
    // button, text, button makes a flow of two, the text, and a second flow for the last button.
    auto flow = [&]() -> SceneObject& {
        bool hasFlow = !column.Children().empty() && column.Children().back()->Get<FlowLayout>();
        return hasFlow ? *column.Children().back() : AddFlow(column, "rows");
    };
    switch (row.kind) {
        case DebugRow::Kind::Button: return AddButtonRow(flow(), row);
        case DebugRow::Kind::Line: return AddLineRow(column, row);
        case DebugRow::Kind::Field: return AddFieldRow(flow(), row);
        case DebugRow::Kind::Choice: return AddChoiceRow(flow(), row);
        case DebugRow::Kind::Widget: return row.build(flow());
    }
}

}   // namespace game::DebugLook
