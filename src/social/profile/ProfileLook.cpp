#include "social/profile/ProfileLook.h"

#include "online/rules/home/HomeLink.h"
#include "ui/kit/UISpinner.h"

namespace game::ProfileLook {

using namespace engine;

Image& AddAvatar(SceneObject& parent, float size) {
    Image& lens = Look::AddLens(parent, "avatar", nullptr, Look::LIFE.WithAlpha(0.35f), size);
    ImageStyle style = lens.Style();
    style.glow = CLEAR;
    lens.SetStyle(style);
    lens.takesPointer = false;
    Image& picture = *lens.object().Child(0).Get<Image>();
    picture.rect().SetSizeDelta(Vector2(size * 0.68f));
    return picture;
}

Image& AddPressableRow(SceneObject& parent, std::string name, std::function<void()> action) {
    Image& face = *Look::AddRowButton(parent, std::move(name), std::move(action)).object().Child(0).Get<Image>();
    face.SetStyle(Look::RowGlass());
    face.Get<HorizontalLayout>()->SetPadding({.left = 10, .right = 12, .top = 4, .bottom = 4});
    return face;
}

void SetFace(Image& face, const Color& color) {
    ImageStyle style = face.Style();
    style.top = color;
    style.bottom = color.Times(0.8f);
    face.SetStyle(style);
}

UIToggleButton& AddWideTab(SceneObject& row, const std::string& term, std::function<void()> action) {
    UIToggleButton& tab = Look::AddTab(row, term, nullptr, std::move(action));
    TakeRest(tab.object());
    return tab;
}

Label& AddCentredNote(SceneObject& parent, const std::string& term) {
    Label& note = Look::AddNote(parent, term);
    Look::Align(note, TextAlign::Center);
    return note;
}

const char* AloneNote() { return HomeLink::IsShared() ? "l_alone" : "l_no_service"; }

SceneObject& AddSpinner(SceneObject& parent, float size) {
    SceneObject& icon = Look::AddIcon(parent, FindSprite("ui/boards/loading"), size, Look::NOTE).object();
    icon.Add<UISpinner>([&](UISpinner& spinner) { spinner.icon = icon; });
    return icon;
}

void TakeRest(SceneObject& object) {
    object.GetOrAdd<LayoutElement>().SetPreferredWidth(0).SetFlexible({1, LayoutElement::UNSET});
}

Label& AddCell(SceneObject& row, float width, TextAlign align, bool bold) {
    Label& label = Look::AddPlain(row, Look::TEXT_SIZE, Look::TEXT, bold);
    Look::Align(label, align);
    label.object().GetOrAdd<LayoutElement>().SetMin({width, LayoutElement::UNSET}).SetPreferredWidth(width);
    return label;
}

}   // namespace game::ProfileLook
