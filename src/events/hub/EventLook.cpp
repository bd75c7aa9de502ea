/*
 * Builds the pieces that event cards and panels share: key art, a patterned ground, corner chips,
 * arrows and labels that rewrite themselves. The functions that add an object hang it below the
 * parent they are given, and those that return a part let the caller style or fill it further.
 */
#include "events/hub/EventLook.h"

#include "engine/motion/Turns.h"
#include "items/EventData.h"
#include "ui/kit/Refresher.h"

using namespace engine;

namespace game::EventLook {

Label& Centered(Label& label) {
    Look::Align(label, TextAlign::Center);
    return label;
}

Image& AddKeyArt(SceneObject& column, const std::string& path, float height) {
    SceneObject& object = AddRect(column, "key art").object();
    // The minimum equals the preferred height, so a crowded column cannot squash the picture.
    object.Add<LayoutElement>().SetPreferred({0, height}).SetMin({0, height}).SetFlexible({1, -1});
    Image& picture = object.Add<Image>();
    const Sprite* sprite = FindSprite(path);
    picture.SetSprite(sprite ? sprite : MissingSprite(path));
    picture.SetFit(ImageFit::Cover);
    picture.SetStyle({.radius = Look::BUTTON_RADIUS});
    return picture;
}

void AddPattern(SceneObject& parent, const LTEData& event) {
    constexpr int COLUMNS = 10, ROWS = 5;
    constexpr float SIZE = 30;
    SceneObject& cloth = AddRect(parent, "pattern").object();
    cloth.Add<Image>().SetStyle({.top = event.glass, .bottom = event.night[0], .radius = Look::BUTTON_RADIUS});
    for (int row = 0; row < ROWS; ++row) {
        // Odd rows start one column later, which gives a chequered pattern: row 0 fills columns 0,
        // 2, 4, 6, 8 and row 1 fills 1, 3, 5, 7, 9.
        for (int column = row % 2; column < COLUMNS; column += 2) {
            Image& sign = Look::AddIcon(cloth, FindSprite(event.eventPattern), SIZE, event.accent.WithAlpha(0.14f));
            // The half puts a sign in the middle of its cell: column 3 of row 1 is anchored at
            // (0.35, 0.3).
            sign.rect().SetAnchors((Vector2(column, row) + 0.5f) / Vector2(COLUMNS, ROWS)).SetSize(Vector2(SIZE));
        }
    }
}

Label& AddCorner(SceneObject& picture, const std::string& text, const Color& color, Vector2 corner) {
    Label& label = Look::AddChip(picture, text, Look::NIGHT);
    label.SetColor(color);
    SceneObject& chip = *label.object().Parent();
    chip.Add<SizeFitter>();
    // CENTER minus the corner points into the picture, so one formula moves the chip inwards from
    // whichever corner is given.
    RectOf(chip).PlaceAt(corner, (CENTER - corner) * 20.f, {});
    return label;
}

SceneObject& AddArrow(SceneObject& parent, std::string name, Vector2 side, std::function<void()> action) {
    SceneObject& button =
        Look::AddIconButton(parent, std::move(name), FindSprite("ui/icons/down"), std::move(action)).object();
    button.GetOrAdd<LayoutElement>().SetIgnored(true);
    RectOf(button).PlaceAt(side, (CENTER - side) * 12.f, {44, 44});
    SceneObject& face = button.Child(0);
    // Takes the icon to be the last child of the button's face, so this depends on the order in
    // which AddIconButton adds its parts.
    face.Child(face.Children().size() - 1).SetRotation(Euler({0, 0, side == LEFT ? -90 : 90}));
    return button;
}

void KeepWriting(Label& label, std::function<std::string()> text) {
    RefreshEvery(label.object(), 0.5_s, [&label, text = std::move(text)] {
        if (std::string now = text(); !now.empty()) label.SetText(now);
    });
}

}   // namespace game::EventLook
