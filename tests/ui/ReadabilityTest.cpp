// What players have to read is large enough, and clear against what lies behind it.

#include "core/GameController.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"
#include "engine/render/Screen.h"
#include "menu/settings/JukeboxUI.h"
#include "save/SaveRestore.h"
#include "support/FreshItems.h"
#include "support/Goods.h"
#include "support/Stage.h"
#include "support/looks/Speaking.h"
#include "tree/cards/UITooltipToggle.h"
#include "tree/hud/Hud.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"
#include "ui/panels/UIBasePanel.h"

using namespace engine;
using namespace game;

namespace {

constexpr float LEAST_SIZE = 14, LEAST_CONTRAST = 4.5f;   // in pixels at 1280x720

float Brightness(const Color& color) {
    auto linear = [](float part) {
        return part <= 0.04045f ? part / 12.92f : std::pow((part + 0.055f) / 1.055f, 2.4f);
    };
    return 0.2126f * linear(color.r) + 0.7152f * linear(color.g) + 0.0722f * linear(color.b);
}

float Contrast(const Color& one, const Color& other) {
    float a = Brightness(one), b = Brightness(other);
    return (std::max(a, b) + 0.05f) / (std::min(a, b) + 0.05f);
}

// The colour of an image at a place of the canvas. Pictures don't lie behind texts.
Color ColorAt(const Image& image, Vector2 place) {
    Rect area = RectOf(image.object()).AreaOnCanvas();
    float fromTop = std::clamp((area.max.y - place.y) / std::max(area.Height(), 1.0f), 0.0f, 1.0f);
    return Mix(image.Style().top, image.Style().bottom, fromTop) * image.GetColor();
}

Color Behind(const Label& label) {
    Vector2 place = RectOf(label.object()).AreaOnCanvas().Center();
    std::vector<Color> layers;
    for (const SceneObject* object = &label.object(); object; object = object->Parent()) {
        const Image* image = object->Get<Image>();
        if (!image || !image->IsActive() || image->GetSprite()) continue;
        layers.push_back(ColorAt(*image, place));
        if (layers.back().a > 0.99f) break;
    }
    Color color = Look::NIGHT;
    for (auto layer = layers.rbegin(); layer != layers.rend(); ++layer)
        color = Mix(color, layer->WithAlpha(1), layer->a);
    return color;
}

class Readability : public Stage {
protected:
    Readability() {
        screen().width = 1280;
        screen().height = 720;
        root.hud = hud;
        root.Init();
        GameController::currentViewID = GameViewID::TREE;
        Pass(1);
    }
    ~Readability() override { GameController::currentViewID = GameViewID::NONE; }

    void CheckAllTexts() {
        int count = 0;
        for (Label* label : root.object().GetAllInChildren<Label>()) {
            bool isRead = !label->Text().empty() && IsInteractable(label->object());
            if (!isRead || UIBasePanel::HasActivePanels() != IsOnPanel(*label)) continue;
            ++count;
            SCOPED_TRACE(label->Text());
            EXPECT_GE(label->Layout().FontSize() * root.Canvas().ScaleFactor(), LEAST_SIZE);
            EXPECT_GE(Contrast(label->GetColor(), Behind(*label)), LEAST_CONTRAST);
        }
        EXPECT_GT(count, 0);
    }
    static bool IsOnPanel(const Label& label) { return label.object().GetInParents<UIBasePanel>() != nullptr; }

    Speaking english{"en"};
    FreshItems fresh;
    UIManager& root = BuildUI(scene);
    Hud& hud = BuildHud(root.hudCanvasGroup->object());
};

TEST_F(Readability, IsGivenOnEveryPanel) {
    UIDecisionPanelParams question{
        .headerText = "Header", .subheaderText = "Sub", .bodyText = "Body", .footerText = "Foot"};
    for (const Color& color : {Look::MAIN, Look::DISMISS, Look::BAD, Look::REBOOT, Look::LEVEL})
        question.buttonParams.push_back({.color = color, .text = "Do it", .placeInRow = true});
    UIDecisionPanelParams light = question;
    light.lightMode = true;
    const std::pair<const char*, std::function<void()>> PANELS[] = {
        {"settings", [&] { root.ShowOptions(); }},
        {"credits", [&] { root.ShowCredits(); }},
        {"saves", [] { SaveRestore::OpenBackupUI(); }},
        {"jukebox", [] { JukeboxUI::ShowPopup(); }},
        {"question", [&] { root.ShowDecisionPanel(question); }},
        {"light question", [&] { root.ShowDecisionPanel(light); }},
        {"full screen", [&] { root.ShowFullScreenPanel(question); }},
    };
    for (auto& [name, open] : PANELS) {
        SCOPED_TRACE(name);
        open();
        Pass(1);
        CheckAllTexts();
        UIBasePanel::CloseAllPanels();
        Pass(1);
    }
}

TEST_F(Readability, IsGivenOnBanksAndCards) {
    ItemInfo& cheap = Goods({.type = "item_fish", .baseCost = Cry::MakeA(10), .multiplier = 1});
    ItemInfo& dear = Goods({.type = "item_shark", .baseCost = Cry::MakeA(1e9), .multiplier = 1});
    Calculator::SetBank({500, 20, 3, 0, 0, 0, 0, 0});
    for (ItemInfo* item : {&cheap, &dear}) {
        SCOPED_TRACE(item->type);
        hud.Tooltips->SetInfo(item);
        Pass(1);
        CheckAllTexts();
    }
}

}   // namespace
