#include "online/news/GameNewsButton.h"

#include "online/news/GameNewsPanel.h"
#include "online/rules/news/GameNewsManager.h"
#include "text/CurrencyTexts.h"
#include "ui/kit/Look.h"
#include "ui/kit/MenuEntry.h"
#include "ui/kit/SmallWidgets.h"

using namespace engine;

namespace game {

namespace {

// A component of the button's parent, since a hidden button gets no events.
class GameNewsButton final : public Component {
public:
    Ref<SceneObject> button, cubeIndicator;
    bool hidesWhenQuiet = false;
    int unread = 0;

    void OnCreate() override {
        GameNewsManager::instance()->OnChanged.Connect(this, [this] { UpdateNewsButton(); });
        UpdateNewsButton();
    }

private:
    void UpdateNewsButton() {
        const GameNewsManager& news = *GameNewsManager::instance();
        unread = news.GetUnreadCount();
        cubeIndicator->SetActive(news.HasCubeRewards());
        button->SetActive(!hidesWhenQuiet || news.CallsForAttention());
    }
};

void Follow(SceneObject& button, SceneObject& cubeIndicator, bool hidesWhenQuiet) {
    Ref<GameNewsButton> follower = button.Parent()->Add<GameNewsButton>([&](GameNewsButton& made) {
        made.button = button;
        made.cubeIndicator = cubeIndicator;
        made.hidesWhenQuiet = hidesWhenQuiet;
    });
    AddIndicator(
        button, [follower] { return follower ? follower->unread : 0; },
        [] { return GameNewsManager::instance() && GameNewsManager::instance()->HasCubeRewards(); });
}

void OpenNews() { GameNewsPanel::ShowNewsModal(); }

}   // namespace

void AddNewsButton(SceneObject& hudRow) {
    SceneObject& button = Look::AddIconButton(hudRow, "News", FindSprite("ui/community/news"), OpenNews).object();
    AddHoverName(button, "w_news");
    Image& cube = Look::AddIcon(button, FindInlineSprite(4), 18);
    cube.rect().PlaceAt(BOTTOM_RIGHT, {4, -4}, {18, 18});
    Follow(button, cube.object(), true);
}

void AddNewsEntry(SceneObject& list) {
    if (!GameNewsManager::instance()) return;
    UIButtonBase& entry = AddMenuEntry(list, "w_news", "ui/community/news", OpenNews);
    Follow(entry.object(), Look::AddText(entry.object().Child(0), riduviText).object(), false);
}

}   // namespace game
