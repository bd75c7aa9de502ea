#pragma once

#include "ui/panels/UIBasePanel.h"

namespace engine {
class Label;
class TextField;
}   // namespace engine

namespace game {

class UIButtonBase;
struct BackendError;

// A panel on which the player types a name, which has no spaces. Its field is "name", its button "w_ok".
class NamePanel : public UIBasePanel {
public:
    engine::Ref<engine::TextField> input;
    bool rdyToSubmit = false;

    engine::Control* MainControl() const override;
    void OnStart() override;

protected:
    void Build(const std::string& title, const std::string& text);
    virtual bool IsReady(const std::string& name) const = 0;
    virtual void Submit() = 0;
    virtual void UpdateField();

    engine::SceneObject *buttons = nullptr, *xOutButton = nullptr;

private:
    UIButtonBase* submit = nullptr;
};

// The player's own name. A taken one is replaced by a suggestion.
class InputName final : public NamePanel {
public:
    // At the first naming, the panel can't be closed without a name, unless the service fails. Its field begins with a
    // name that is acceptable.
    static InputName& Show(bool tutorial);

    engine::Ref<engine::Label> errorText;

private:
    bool IsReady(const std::string& name) const override;
    void Submit() override;
    void UpdateField() override;
    void SetCanBeLeft(bool canBeLeft);
    void OnRefused(const std::string& name, bool isNameNotAvailable);
    void ShowErrorMessage(const std::string& term);

    engine::Tween shaking;
    bool isAsking = false;   // the backend has the new name; the panel closes once it is accepted
};

// Asks whom to follow, and finds them by their name or their id.
class AddAFriendPopup final : public NamePanel {
public:
    static AddAFriendPopup& Show();

private:
    bool IsReady(const std::string& name) const override;
    void Submit() override;
    void OnFollowFail(const BackendError& error);

    enum class Asking { Nothing, ByName, ById };
    Asking asking = Asking::Nothing;
    std::string asked;   // the player may type on while the service answers
};

}   // namespace game
