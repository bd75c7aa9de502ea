#pragma once

#include "online/rules/accounts/AccountChecks.h"
#include "ui/kit/Look.h"

namespace game {

// A page on which the player types something and sends it. Tab and Enter lead from field to field, and Enter sends once
// nothing is wrong.
class AccountForm final : public engine::Component {
public:
    using Check = std::function<AccountChecks::Fault()>;

    // `page` gets a heading and, if there is one, a text.
    static AccountForm& Begin(engine::SceneObject& page, const char* title, const char* text = nullptr);

    engine::TextField& AddField(const char* term);
    engine::TextField& AddEmail(const char* whenEmpty = "w_warn_1");   // the field itself warns of a wrong address
    engine::TextField& AddPassword(const char* term);                  // with a button that shows the password
    void WarnWhenLeft(engine::TextField& field, Check check);

    // Called after the fields. Adds the warning, a button that leads back, and the one that sends, which works while
    // `isReady` answers true.
    void AddButtons(std::function<void()> back, const char* sendTerm, std::function<bool()> isReady,
                    std::function<void()> send);
    // A smaller button below those of AddButtons.
    UIButtonBase& AddLink(const char* term, std::function<void()> action);
    void AlsoWhenReady(UIButtonBase& button);

    void SetText(const std::string& text);
    void Clear();   // empties the fields

    void OnEnable() override { Refresh(); }
    void OnFrame() override;

private:
    engine::TextField& Adopt(engine::TextField& field);
    void Refresh();
    void Warn(const AccountChecks::Fault& fault);
    void SelectNext(int step);

    std::vector<engine::Ref<engine::TextField>> fields;
    std::vector<engine::Ref<UIButtonBase>> gatedButtons;
    engine::Ref<engine::Label> text, warning;
    Check warnedBy;   // found the fault that the warning tells of, which may be mended in another field
    std::function<bool()> isReady;
    std::function<void()> send;
};

// Warns that the sign-in ends with the game. Shown once the keyring has answered that it keeps nothing.
engine::SceneObject& AddKeyringNote(engine::SceneObject& page);

}   // namespace game
