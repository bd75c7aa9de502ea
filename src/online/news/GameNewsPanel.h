#pragma once

#include "online/rules/news/NewsItemData.h"
#include "ui/panels/UIBasePanel.h"

namespace game {

class UIButtonBase;

// The news as the player reads them: an index of titles, and one story at a time.
class GameNewsPanel final : public UIBasePanel {
public:
    enum class NewsState { LOADING, ACTIVE_INDEX, ACTIVE_STORY, ERROR };
    enum class ButtonState { LOADING, CLOSE, CLAIM, BACK };
    static constexpr engine::Duration LONGEST_WAIT = engine::Duration::Seconds(10);

    // Takes the place of the settings, if they are open.
    static GameNewsPanel& ShowNewsModal();

    NewsState State() const { return newsState; }
    void ShowNewsList();

    void GoBack() override;   // leads from a story to the index

    void OnStart() override;

private:
    engine::Routine Load();
    void ShowMessage(NewsState state, const char* term);
    void AddRow(const NewsItemData& story);
    void ShowNewsItem(NewsItemData story);
    void FinishStory(std::optional<bool> isClaimed);   // none: nobody knows whether the gift was claimed
    void ClaimGiftCubes();
    void OnMainButtonPress();
    void ReturnToList();
    void SetButtonState(ButtonState state);
    void ClearContent();

    engine::Ref<engine::SceneObject> list, content;
    engine::Ref<UIButtonBase> mainButton, closeButton;
    NewsState newsState = NewsState::LOADING;
    ButtonState buttonState = ButtonState::CLOSE;
    NewsItemData activeNewsStoryData;
    bool claimPressed = false;
};

}   // namespace game
