#pragma once

#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"
#include "social/rules/profile/ProfileFacts.h"
#include "ui/kit/GameOrientation.h"

namespace game {

class LeaderBoardManager;
class UIBasePanel;
class UIModelPreview;
class UIToggleButton;

// The card of one player, in their colours: who they are and how far they have come. Another's card lets the player
// follow them. The own card can be edited, and has tabs for the friends and the level board.
class PlayerProfileCardDetailUI final : public engine::Component {
public:
    // Called once. In a side panel the card is narrow and has no tabs.
    void Init(std::string playerId, UIBasePanel& setPanel, bool setBLoadedSidePanel = false);

    bool bLOAD_FINISHED = false;
    engine::Ref<engine::Label> textName, textStatus;   // the second says that the card loads, or has failed
    engine::Ref<engine::Image> avatar;

    void OnFrame() override;

    // --- For tests and tools

    void ToggleStatus();   // switches between the race through the event and the other figures

private:
    enum class Tab { Profile, Friends, Leaderboard };

    // -- Behaviour (PlayerProfileCardDetailUI.cpp)
    void GetPlayerSimScore();
    void GetPlayerProfile();
    void ShowProfile(const PlayerProfile& profile);
    void FollowOwnProfile();
    void loadProfilePic(const std::string& url);
    void ShowColors();
    void ShowPage();            // the profile as far as it is read, unless another tab is open
    void ShowTab(Tab newTab);   // reads the board of the tab anew, too
    void UpdateSubtitle();
    void ShowFollowing(std::optional<bool> isFollowed);   // no value while the backend is asked
    void TakeAnswer(bool isFollowed);
    void FollowPlayer();
    void OnOrientationChanged(GameOrientation orientation);

    // -- Parts (ProfileCardParts.cpp)
    void Build();
    void AddIdentity(engine::SceneObject& box);
    void AddEditors(engine::SceneObject& box);
    void AddProgress(const ProfileFacts& facts);
    void AddBadges(const ProfileFacts& facts);
    void AddRace(const ProfileFacts& facts);

    std::string playerId, displayName;
    bool isPlayer = false, bLoadedSidePanel = false;
    bool isAsking = false;   // a request to follow this player, or to stop following, is under way
    Tab tab = Tab::Profile;
    std::optional<int> background, outline;
    std::optional<std::string> lastIcon;
    engine::ImageStyle plainGlass;

    engine::Ref<UIBasePanel> basepanel;
    engine::Ref<engine::Label> footer;   // the footer of the panel, if it has one
    std::array<UIToggleButton*, 3> tabs{};
    engine::SceneObject *contentHolder = nullptr, *topBox = nullptr, *botBox = nullptr, *friendsBox = nullptr;
    engine::SceneObject *minorStats = nullptr, *eventcard = nullptr, *editors = nullptr;
    engine::SceneObject *follow = nullptr, *unfollow = nullptr, *beyondCompleteIcon = nullptr;
    engine::Label *textSince = nullptr, *textLastActive = nullptr, *textLevel = nullptr, *textSimXP = nullptr;
    engine::Label *textLocation = nullptr, *txtTitle = nullptr, *txtSubtitle = nullptr;
    engine::Image* rpProgressBar = nullptr;
    // On the buttons for the two colours; null where the player can't change the colour.
    engine::Image *SwatchBackground = nullptr, *SwatchOutline = nullptr;
    UIModelPreview* premIcon = nullptr;
    LeaderBoardManager* leaderBoardManager = nullptr;
};

}   // namespace game
