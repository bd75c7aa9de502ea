#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/Layout.h"
#include "engine/canvas/Pointers.h"
#include "engine/render/Screen.h"
#include "support/Stage.h"

using namespace engine;

namespace {

class CanvasTurmoil : public Stage {
protected:
    ~CanvasTurmoil() override { screen().Resize(1280, 720); }

    SceneObject& Any() {
        std::erase_if(all, [](auto& object) { return !object; });
        return all.empty() ? canvas.object() : *dice.Pick(all);
    }
    void Upset();
    // The colours of what is seen on a canvas, found without any of its lists.
    void Expect(const SceneObject& object, std::vector<uint32_t>& colors) const {
        if (!object.IsActiveInScene()) return;
        for (auto& component : object.Components()) {
            auto* image = dynamic_cast<Image*>(component.get());
            if (image && image->IsActive()) colors.push_back(Color32(image->GetColor()).value);
        }
        for (auto& child : object.Children()) {
            Canvas* inner = child->Get<Canvas>();
            if (!inner || !inner->IsActive()) Expect(*child, colors);
        }
    }
    void Check(Canvas& of) {
        of.Paint();
        std::vector<uint32_t> expected, drawn;
        Expect(of.object(), expected);
        for (const Shape& shape : of.Shapes().Shapes()) {
            if (shape.color.value >> 24) drawn.push_back(shape.color.value);
        }
        EXPECT_EQ(drawn, expected);
    }
    void CheckSize(const CanvasRect& rect) {
        if (rect.canvas() && rect.Parent()) {
            Vector2 hung = rect.Parent()->Size() * (rect.AnchorMax() - rect.AnchorMin()) + rect.SizeDelta();
            EXPECT_LT(glm::distance(rect.Size(), hung), 0.01f);
            EXPECT_EQ(&rect.Parent()->object(), rect.object().Parent());
        }
        for (CanvasRect* child : rect.Children()) CheckSize(*child);
    }

    Random dice;
    std::vector<Ref<SceneObject>> all;
    Canvas& canvas = AddCanvas(scene, "canvas");
    uint32_t lastColor = 0;
    bool isRunning = false;
};

void CanvasTurmoil::Upset() {
    SceneObject &object = Any(), &other = Any();
    CanvasRect* rect = object.Get<CanvasRect>();
    switch (dice.Range(0, 22)) {
        case 0:
            if (&object != &canvas.object() && dice.Chance(0.4)) object.Destroy();
            break;
        case 1:
        case 2: object.SetActive(dice.Chance(0.8)); break;
        case 3:
        case 4:
            if (&object != &canvas.object()) object.SetParent(&other, dice.Chance(0.5) ? Place::Keep : Place::Drop);
            break;
        case 5: object.SetSiblingIndex(size_t(dice.Range(0, 3))); break;
        case 6:
        case 7:
        case 8:
        case 9: {
            if (all.size() > 40) break;
            SceneObject& added = object.AddChild("thing");
            all.push_back(added);
            if (dice.Chance(0.8)) added.Add<Image>().SetColor(Color::Hex(++lastColor));
            if (dice.Chance(0.3))
                RectOf(added).OnResized.Connect([this] {
                    if (isRunning) Upset();
                });
            break;
        }
        case 10:
            if (!object.Get<Canvas>()) object.Add<Canvas>();
            break;
        case 11:
            if (auto* inner = object.Get<Canvas>(); inner && inner != &canvas) Destroy(*inner);
            break;
        case 12:
            if (auto* image = object.Get<Image>())
                dice.Chance(0.2) ? Destroy(*image) : image->SetEnabled(dice.Chance(0.7));
            break;
        case 13:
            if (auto* image = object.Get<Image>()) image->SetColor(Color::Hex(++lastColor));
            break;
        case 14:
            if (!object.Get<LayoutGroup>())
                object.Add<VerticalLayout>().SetSizes(StackLayout::Sizes::Stretched, StackLayout::Sizes::Own);
            break;
        case 15:
            if (auto* group = object.Get<LayoutGroup>()) Destroy(*group);
            break;
        case 16:
            if (!object.Get<Canvas>()) object.GetOrAdd<SizeFitter>().SetEnabled(dice.Chance(0.5));
            break;
        case 17:
            if (rect && !object.Get<Canvas>())
                rect->SetAnchors({0, dice.Chance(0.5) ? 0 : 1}, {1, 1}).SetSizeDelta(Vector2(dice.Range(-10, 90)));
            break;
        case 18: object.SetPosition({dice.Range(0, 100), dice.Range(0, 100), 0}); break;
        case 19: screen().Resize(dice.Range(1, 2000), dice.Range(1, 2000), dice.Chance(0.5) ? 1 : 2); break;
        case 20: pointers().Press(LEFT_BUTTON, {dice.Range(0, 2000), dice.Range(0, 2000)}); break;
        case 21: object.Add<LayoutElement>().SetPreferred(Vector2(dice.Range(0, 200))); break;
    }
}

}   // namespace

TEST_F(CanvasTurmoil, WhatIsSeenIsWhatIsThere) {
    LogWatch log;
    for (uint64_t seed = 1; seed <= 100 && !HasFailure(); ++seed) {
        SCOPED_TRACE(seed);
        dice.Seed(seed);
        for (int frame = 0; frame < 40 && !HasFailure(); ++frame) {
            for (int i = dice.Range(0, 6); i > 0; --i) Upset();
            isRunning = true;
            Frame();
            isRunning = false;
            screen().Resize(1280, 720);
            canvas.object().SetActive(true);
            for (Canvas* each : Canvas::FromAbove()) Check(*each);
            CheckSize(canvas.rect());
        }
        for (auto& object : all) {
            if (object) object->Destroy();
        }
        Frame();
    }
}
