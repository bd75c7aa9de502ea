/*
 * Builds the pressable picture of the player, with or without their name, and keeps it in step
 * with the profile. AddTo makes one of two shapes and fills in the pointers that belong to it.
 * OnFixedStep then compares profile, colours and language with what was drawn last, and redraws
 * only when something differs.
 */
#include "social/profile/ShowNameInput.h"

#include "social/profile/ProfileLook.h"
#include "social/profile/ProfilePanels.h"
#include "social/rules/profile/HighScore.h"
#include "social/rules/profile/OwnProfile.h"
#include "social/rules/profile/ProfileIconManager.h"
#include "text/Localization.h"
#include "ui/kit/SmallWidgets.h"

namespace game {

using namespace engine;

ShowNameInput& ShowNameInput::AddTo(SceneObject& parent, bool hasName) {
    auto open = [] { ProfilePanels::ShowPlayerProfile(BackendLogin::playerId()); };
    if (!hasName) {
        const Sprite* picture = ProfileIconManager::GetIcon("");
        SceneObject& button = Look::AddIconButton(parent, "Profile", picture, open).object();
        AddHoverName(button, "w_tab_profile");
        // The pointers are set in this callback because OnEnable already runs OnFixedStep, which
        // uses icon without a check.
        return button.Add<ShowNameInput>(
            [&](ShowNameInput& made) { made.icon = button.FindDescendant(picture->name)->Get<Image>(); });
    }
    Image& face = ProfileLook::AddPressableRow(parent, "own card", open);
    return face.object().Parent()->Add<ShowNameInput>([&](ShowNameInput& made) {
        made.bg = &face;
        made.icon = &ProfileLook::AddAvatar(face.object(), 38);
        made.txtPlayerName = &Look::AddPlain(face.object(), 17, Look::TEXT, true);
        ProfileLook::TakeRest(made.txtPlayerName->object());
    });
}

void ShowNameInput::OnFixedStep() {
    const PlayerProfile& profile = HighScore::playerInfo().Profile;
    std::optional<int> background = OwnProfile::ColorValue(OwnProfile::STAT_COLOR_MAIN);
    std::optional<int> outline = OwnProfile::ColorValue(OwnProfile::STAT_COLOR_ALT);
    int language = localization().Version();
    // Nothing is remembered at first, so the first pass draws even an empty profile.
    if (shown &&
        std::tie(shown->playerId, shown->name, shown->avatar, shown->background, shown->outline, shown->language) ==
            std::tie(profile.PlayerId, profile.DisplayName, profile.AvatarUrl, background, outline, language))
        return;
    shown = {profile.PlayerId, profile.DisplayName, profile.AvatarUrl, background, outline, language};

    icon->SetSprite(ProfileIconManager::GetIcon(profile.AvatarUrl));
    // The shape without a name has no bg either, so this return also guards the lines below.
    if (!txtPlayerName) return;
    txtPlayerName->SetText(profile.PlayerId.empty() ? "…" : OwnProfile::ShownName());
    // With no main colour chosen, the face keeps the one it has. A missing outline becomes -1, the
    // pickers' value for transparent.
    if (background) ProfileLook::SetFace(*bg, ProfileColor(*background));
    ImageStyle style = bg->Style();
    style.border = ProfileColor(outline.value_or(-1));
    style.borderWidth = 2;
    bg->SetStyle(style);
}

}   // namespace game
