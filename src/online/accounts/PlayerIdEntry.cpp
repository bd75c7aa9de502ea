/*
 * Makes a menu entry that shows the player's id at the backend and copies it when pressed. A
 * component on the entry finds the label and the picture, takes over the press, and writes the
 * text anew after a login or a change of language.
 */
#include "online/accounts/PlayerIdEntry.h"

#include "online/rules/backend/BackendLogin.h"
#include "text/LocalizedUiText.h"
#include "text/TextEdits.h"
#include "ui/kit/Look.h"
#include "ui/kit/MenuEntry.h"

using namespace engine;

namespace game {

namespace {

class CopyPlayerIdToClipBoard final : public Component {
public:
    void OnCreate() override {
        // Both lookups follow the way AddMenuEntry builds an entry, so a change there has to be
        // matched here.
        textBox = object().FindDescendant("name")->Get<Label>();
        copyButtonIcon = object().Child(0).Child(0).Get<Image>();
        Get<UIButtonBase>()->onButtonDown = [this] {
            SetClipboardText(BackendLogin::playerId());
            // The confirmation takes the place of the id in the label and stays until the next
            // login or change of language.
            Show(LocalizedUiText::Get("w_copied"), "ui/icons/check");
        };
        localization().OnLanguageChanged.Connect(this, [this] { SetPlayerId(); });
        BackendLogin::OnLoggedIn.Connect(this, [this](const LoginResult&) { SetPlayerId(); });
        SetPlayerId();
    }

private:
    void SetPlayerId() { Show(Utility::Verbatim(BackendLogin::playerId()), "ui/saves/copy"); }

    void Show(const std::string& id, const char* icon) {
        Look::SetTerm(*textBox, LocalizedUiText::Format("menu_player_id", id));
        copyButtonIcon->SetSprite(FindSprite(icon));
    }

    Ref<Label> textBox;
    Ref<Image> copyButtonIcon;
};

}   // namespace

void AddPlayerId(SceneObject& list) {
    // No action is given, because the component sets its own in OnCreate.
    AddMenuEntry(list, "menu_player_id", "ui/saves/copy", nullptr).object().Add<CopyPlayerIdToClipBoard>();
}

}   // namespace game
