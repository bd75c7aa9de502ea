#include "ui/kit/ToolWidgets.h"

using namespace engine;

namespace game::Look {

NumberField& AddNumberField(SceneObject& parent, std::string name, const std::string& text, bool isWhole) {
    SceneObject& row = AddRow(parent, name + " row");
    AddNote(row, text).object().Add<LayoutElement>().SetPreferredWidth(0).SetFlexible({1, -1});
    TextField& field = AddTextField(row, std::move(name), "");
    field.Get<LayoutElement>()->SetMin({80, 32}).SetPreferred({isWhole ? 80 : 140, 32}).SetFlexible({0, -1});
    return NumberField::AddTo(field, isWhole);
}

Foldout& AddFoldout(SceneObject& parent, std::string name, const std::string& text) {
    SceneObject& column = AddColumn(parent, name, 4);
    SceneObject& heading = AddRow(column, name + " heading");
    heading.Add<TouchArea>();
    heading.Add<LayoutElement>().SetPreferredHeight(30);
    return heading.Add<Foldout>([&](Foldout& foldout) {
        foldout.arrow = AddIcon(heading, FindSprite("ui/icons/down"), 14, NOTE).object();
        AddName(heading, text);
        foldout.content = AddColumn(column, "content", 6);
    });
}

ContextMenu& AddContextMenu(SceneObject& layer, std::string name) {
    SceneObject& panel = AddColumn(layer, std::move(name), 2);
    panel.SetActive(false);
    panel.Add<Image>().SetStyle(Glass(BUTTON_RADIUS));
    panel.Get<VerticalLayout>()->SetPadding(Margins::All(6));
    panel.Add<SizeFitter>();
    return panel.Add<ContextMenu>();
}

UIButtonBase& AddMenuEntry(ContextMenu& menu, std::string name, const std::string& text, std::function<void()> action) {
    UIButtonBase& entry = AddRowButton(menu.object(), std::move(name), [&menu, action = std::move(action)] {
        menu.Hide();
        if (action) action();
    });
    SceneObject& face = entry.object().Child(0);
    face.Get<Image>()->SetStyle({.top = CLEAR, .bottom = CLEAR});
    AddText(face, text);
    return entry;
}

}   // namespace game::Look
