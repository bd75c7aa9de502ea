// Everything the engine can draw and the screens are made of, in one place to look at:
//
//     deep-time --scene gallery --press Texts --shot texts.png
//
// Its pages are Parts, Effects, Texts, World, Motion, Matter and Cameras.

#include "gallery/Gallery.h"

#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "engine/scene/Scene.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

void Gallery::OpenScreens::OnStart() {
    ui().Init();
    ui().EnableUIInput();
}

void Gallery::StepBack::OnFrame() {
    Camera& camera = *Get<Camera>();
    object().SetPosition(place * std::clamp(1.5f / camera.Aspect(), 1.f, most));
    camera.lensShift.y = camera.Aspect() < 1 ? rise : 0;
}

Canvas& Gallery::AddPageCanvas(SceneObject& page) {
    Canvas& canvas = page.Add<Canvas>();
    if (screen().IsPortrait()) {
        canvas.SetReference({720, 1280}, 0);
    } else {
        canvas.SetReference({1280, 720}, 1);
    }
    return canvas;
}

namespace {

constexpr Gallery::Page PAGES[] = {
    {"Parts", "ui/icons/settings", Gallery::BuildParts},  {"Effects", "ui/icons/time", Gallery::BuildEffects},
    {"Texts", "ui/icons/info", Gallery::BuildTexts},      {"World", "ui/icons/earth", Gallery::BuildWorld},
    {"Motion", "ui/icons/start", Gallery::BuildMotion},   {"Matter", "ui/icons/research", Gallery::BuildMatter},
    {"Cameras", "ui/icons/ideas", Gallery::BuildCameras},
};

// Shows one page at a time, which the player chooses by its tab.
class GalleryTabs final : public Component {
public:
    std::vector<SceneObject*> pages;
    std::vector<UIToggleButton*> tabs;

    void OnCreate() override {
        for (size_t i = 0; i < tabs.size(); ++i) tabs[i]->onButtonDown = [this, i] { Show(i); };
        Show(0);
    }

private:
    void Show(size_t shown) {
        for (size_t i = 0; i < pages.size(); ++i) {
            pages[i]->SetActive(i == shown);
            tabs[i]->SetActiveMenuItem(i == shown);
        }
    }
};

const RegisterScene gallery("gallery", [](Scene& scene) { Gallery::AddPages(scene, PAGES); });

}   // namespace

void Gallery::AddPages(Scene& scene, std::span<const Page> pages) {
    SceneObject& eye = scene.Add("camera");
    eye.Add<Gallery::StepBack>();
    eye.Add<Camera>([](Camera& camera) {
        camera.layers = ~(1u << Gallery::CAMERAS_LAYER);
        camera.background = Camera::Background::Sky;
        camera.fieldOfView = 40;
        camera.effects.bloom = {.strength = 0.5f, .threshold = 1, .radius = 0.6f, .tint = {}};
        camera.effects.vignette.strength = 0.3f;
    });

    Canvas& canvas = Gallery::AddPageCanvas(scene.Add("chooser"));
    canvas.SetOrder(1);
    SceneObject& bar = Look::AddRow(canvas.object(), "tabs", 6);
    RectOf(bar).PlaceAt(TOP_RIGHT, {-30, -30}, {float(pages.size()) * 52 - 6, 38});
    canvas.object().Add<GalleryTabs>([&](GalleryTabs& chooser) {
        for (const Page& page : pages) {
            SceneObject& object = scene.Add(fmt::format("{} page", page.name));
            page.build(object);
            chooser.pages.push_back(&object);
            chooser.tabs.push_back(&Look::AddTab(bar, page.name, FindSprite(page.icon), nullptr));
        }
    });
}

}   // namespace game
