#include "online/news/GameNewsPanel.h"

#include "engine/render/Screen.h"
#include "menu/settings/UIPauseMenu.h"
#include "online/rules/news/GameNewsManager.h"
#include "text/CurrencyTexts.h"
#include "text/DateDisplay.h"
#include "text/LocalizedUiText.h"
#include "text/TextEdits.h"
#include "ui/UIManager.h"
#include "ui/hud/UIPopupManager.h"
#include "ui/kit/Look.h"
#include "ui/panels/VisitPage.h"

using namespace engine;

namespace game {

static GameNewsManager& News() { return *GameNewsManager::instance(); }

GameNewsPanel& GameNewsPanel::ShowNewsModal() {
    UIPauseMenu::ClosePauseMenu();
    BuildScope building;
    auto& news = AddPanel<GameNewsPanel>(ui().GetPanelContainer(), "News panel", 520);
    SceneObject& body = *news.panel;
    Look::AddTitle(body, "w_news");
    news.closeButton = Look::AddCloseButton(body, [&news] { news.ClosePanel(); });
    news.list = Look::AddPanelList(body, "stories");
    news.mainButton = Look::AddButton(body, "w_close", Look::DISMISS, [&news] { news.OnMainButtonPress(); });
    news.mainButton->takesDoubleClickAsOne = true;   // it claims a gift, and then leads back
    news.ShowMessage(NewsState::LOADING, "news_loading");
    return news;
}

void GameNewsPanel::OnStart() {
    UIBasePanel::OnStart();
    StartRoutine(Load());
}

// After LONGEST_WAIT it apologises, but an answer that comes later is still shown.
Routine GameNewsPanel::Load() {
    News().CheckNews();
    Tween apology =
        CallLater(*this, LONGEST_WAIT, [this] { ShowMessage(NewsState::ERROR, "news_unreachable"); }).InRealTime();
    co_await Until{[] { return !News().IsChecking(); }};
    apology = {};
    if (News().HasCompletedFirstLoad()) ShowNewsList();
    else ShowMessage(NewsState::ERROR, "news_unreachable");
}

void GameNewsPanel::ClearContent() {
    if (content) {
        content->SetActive(false);
        content->Destroy();
    }
    content = Look::AddColumn(*list, "content", 10);
    list->GetInParents<ScrollView>(Inactive::Include)->SetNormalizedPosition({0, 1});
}

void GameNewsPanel::ShowMessage(NewsState state, const char* term) {
    newsState = state;
    ClearContent();
    Look::Align(Look::AddNote(*content, term), TextAlign::Center);
    SetButtonState(ButtonState::CLOSE);
}

// -- The index

void GameNewsPanel::ShowNewsList() {
    if (News().NewsItems().empty()) return ShowMessage(NewsState::ACTIVE_INDEX, "news_none");
    newsState = NewsState::ACTIVE_INDEX;
    ClearContent();
    for (const NewsItemData& story : News().NewsItems()) AddRow(story);
    SetButtonState(ButtonState::CLOSE);
}

void GameNewsPanel::AddRow(const NewsItemData& story) {
    bool isNew = !story.HasBeenViewed();
    SceneObject& row =
        Look::AddRowButton(*content, story.NewsId, [this, story] { ShowNewsItem(story); }).object().Child(0);
    row.Get<Image>()->SetStyle(Look::RowGlass());
    Look::AddIcon(row, FindSprite(isNew ? "ui/community/unread" : "ui/community/read"), 30,
                  isNew ? Look::HIGHLIGHT : Look::NOTE);
    Label& name = Look::AddName(row, Utility::Verbatim(story.Title));
    name.object().Add<LayoutElement>().SetFlexible({1, -1});
    if (story.ShowsGift()) Look::AddText(row, riduviText);
}

// -- A story

void GameNewsPanel::ShowNewsItem(NewsItemData story) {
    activeNewsStoryData = std::move(story);
    const NewsItemData& shown = activeNewsStoryData;
    ShowMessage(NewsState::ACTIVE_STORY, "news_loading");
    SetButtonState(ButtonState::LOADING);
    if (!shown.imageURL.empty()) LogInfo("Image loading not supported yet");
    if (shown.GetCubeGiftCount() == 0) return FinishStory(false);
    GameNewsManager::ReadGiftState(shown, this, [this](std::optional<bool> isClaimed) { FinishStory(isClaimed); });
}

void GameNewsPanel::FinishStory(std::optional<bool> isClaimed) {
    const NewsItemData& story = activeNewsStoryData;
    ClearContent();
    Look::AddName(*content, Utility::Verbatim(story.Title));
    Look::AddNote(*content, DateDisplay::Date(story.Timestamp));
    Look::AddText(*content, "").SetText(story.Body);
    if (isClaimed == true) Look::AddNote(*content, "news_gift_claimed");
    if (!story.url.empty())
        Look::AddButton(*content, "news_read_more", Look::MAIN, [url = story.url] { VisitPage(url); });
    SetButtonState(story.GetCubeGiftCount() > 0 && isClaimed == false ? ButtonState::CLAIM : ButtonState::BACK);
    News().MarkRead(story);
}

void GameNewsPanel::ClaimGiftCubes() {
    if (std::exchange(claimPressed, true)) return LogWarning("Claim hit again before previous claim completed");
    News().ClaimGiftCubes(activeNewsStoryData, this, [this](bool isPaid) {
        claimPressed = false;
        if (!isPaid) return ClosePanel();
        CallLater(ui(), 0.1_s, [gift = Cry::MakeC(activeNewsStoryData.gift_cubes)] {
            if (ui().Popups) ui().Popups->CryExplosion(gift, screen().Center());
        }).InRealTime();
        FinishStory(true);
    });
}

// -- The main button. While it offers a gift, nothing else leads on.

void GameNewsPanel::SetButtonState(ButtonState state) {
    using enum ButtonState;
    buttonState = state;
    const char* term = state == CLAIM ? "d_claim" : state == BACK ? "d_back" : "w_close";
    mainButton->object().name = term;
    mainButton->object().SetActive(state != LOADING);
    mainButton->SetTint(state == CLAIM ? Look::PREMIUM : Look::DISMISS);
    const std::string& text = LocalizedUiText::Get(term);
    mainButton->SetText(state == CLAIM ? fmt::format("{} +{}{}", text, activeNewsStoryData.gift_cubes, riduviText)
                                       : text);
    dismissOnBackgroundTouch = state != CLAIM;
    closeButton->object().SetActive(state != CLAIM);
}

void GameNewsPanel::OnMainButtonPress() {
    switch (buttonState) {
        case ButtonState::LOADING: return;
        case ButtonState::CLOSE: return ClosePanel();
        case ButtonState::CLAIM: return ClaimGiftCubes();
        case ButtonState::BACK: GameNewsManager::LeaveTutorial(); return ReturnToList();
    }
}

// The first gift brings the other stories, which may still be on their way.
void GameNewsPanel::ReturnToList() {
    if (!News().IsChecking()) return ShowNewsList();
    ShowMessage(NewsState::LOADING, "news_loading");
    StartRoutine(Load());
}

void GameNewsPanel::GoBack() { buttonState == ButtonState::BACK ? OnMainButtonPress() : UIBasePanel::GoBack(); }

}   // namespace game
