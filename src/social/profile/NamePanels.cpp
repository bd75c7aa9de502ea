/*
 * Runs two panels that take a name and send it to the backend. Show calls Build first, since it
 * then changes the field and the buttons made there. Each change of the text runs UpdateField,
 * which asks IsReady and switches the button, and the button calls Submit. The answers come later
 * through callbacks and shared events, so isAsking and asking tell whether this panel is waiting
 * for one.
 */
#include "social/profile/NamePanels.h"

#include "engine/input/Input.h"
#include "online/rules/backend/BackendGateway.h"
#include "online/rules/home/HomeLink.h"
#include "social/profile/BackendErrorPanel.h"
#include "social/profile/ProfileLook.h"
#include "social/rules/profile/Friends.h"
#include "social/rules/profile/HighScore.h"
#include "social/rules/profile/OwnProfile.h"
#include "social/rules/profile/PlayerNames.h"
#include "text/LocalizedUiText.h"
#include "ui/UIManager.h"

namespace game {

using namespace engine;

void NamePanel::Build(const std::string& title, const std::string& text) {
    Look::AddTitle(*panel, title);
    ProfileLook::AddCentredNote(*panel, text);
    input = Look::AddTextField(*panel, "name", "w_type_a_name");
    input->maxLength = PlayerNames::LONGEST;
    input->accepts = [](char32_t typed) { return typed != ' '; };   // so a typed space leaves the caret alone
    input->OnChanged.Connect(this, [this](const std::string&) { UpdateField(); });
    // Submitting from the field goes through the button, so it meets the same rdyToSubmit test as
    // a press.
    input->OnSubmit.Connect(this, [this](const std::string&) { submit->TryPressButton(); });

    buttons = &Look::AddRow(*panel, "buttons", 14);
    buttons->Get<HorizontalLayout>()->SetAlignment(CENTER);
    submit = &Look::AddButton(*buttons, "w_ok", Look::MAIN, [this] {
        if (rdyToSubmit) Submit();
    });
    submit->object().GetOrAdd<LayoutElement>().SetMin({140, LayoutElement::UNSET});
    xOutButton = &Look::AddCloseButton(*panel, [this] { ClosePanel(); }).object();
}

void NamePanel::OnStart() {
    UIBasePanel::OnStart();
    // The first check waits until here because InputName's UpdateField needs errorText, which Show
    // makes after Build. A name that Show filled in silently is also judged now.
    UpdateField();
    pointers().Select(&input->object());
}

void NamePanel::UpdateField() {
    // Text set by code, such as a pasted name, can still hold spaces: "ab cd" becomes "abcd". The
    // text is replaced silently, so that this method isn't called again from within.
    if (input->Text().find(' ') != std::string::npos) input->SetTextSilently(ReplaceAll(input->Text(), " ", ""));
    rdyToSubmit = IsReady(input->Text());
    submit->isDisabled = !rdyToSubmit;
    submit->object().GetOrAdd<CanvasGroup>().SetAlpha(rdyToSubmit ? 1 : 0.4f);
}

Control* NamePanel::MainControl() const { return submit->Button(); }

// -- The player's name

InputName& InputName::Show(bool tutorial) {
    BuildScope building;
    InputName& made = AddPanel<InputName>(ui().GetPanelContainer(), "InputName");
    const char* audience = HomeLink::IsShared() ? "w_your_name_seen" : ProfileLook::AloneNote();
    made.Build("w_your_name", LocalizedUiText::Get("w_your_name_note") + "\n" + LocalizedUiText::Get(audience));
    if (HighScore::isPlayerRegistered()) made.input->SetTextSilently(HighScore::playerInfo().Profile.DisplayName);
    else if (tutorial) made.input->SetTextSilently(PlayerNames::SuggestionFor(LocalizedUiText::Get("item_tardigrade")));
    made.errorText = ProfileLook::AddCentredNote(*made.panel, "");
    made.errorText->SetColor(Mix(Look::DANGER, WHITE, 0.4f));
    // The note was added below the buttons. Taking their index moves it above them.
    made.errorText->object().SetSiblingIndex(made.buttons->SiblingIndex());
    made.SetCanBeLeft(!tutorial);
    // A change of name that this panel didn't ask for leaves it open.
    OwnProfile::OnNameChanged.Connect(&made, [&made] {
        if (made.isAsking) made.ClosePanel();
    });
    return made;
}

void InputName::SetCanBeLeft(bool canBeLeft) {
    dismissOnBackgroundTouch = canBeLeft;
    xOutButton->SetActive(canBeLeft);
}

bool InputName::IsReady(const std::string& name) const { return PlayerNames::IsAcceptable(name); }

void InputName::UpdateField() {
    NamePanel::UpdateField();
    errorText->object().SetActive(false);
}

void InputName::Submit() {
    if (isAsking) return;
    errorText->object().SetActive(false);
    std::string name = input->Text();
    // Without a login nothing is sent, and the player gets the general failure at once.
    if (!BackendGateway::IsClientLoggedIn()) return OnRefused(name, false);
    isAsking = true;
    // The callback handles the refusal, while success arrives through OnNameChanged. The panel may
    // be gone by then, hence the Ref, and the name is kept because the field may have changed.
    OwnProfile::UpdatePlayerName(name, [self = Ref(*this), name](const std::string&, bool isNameNotAvailable) {
        if (self) self->OnRefused(name, isNameNotAvailable);
    });
}

// A taken name can be helped by another one, so a suggestion goes into the field. Any other
// failure may not be the name's fault, so the panel can be left even at the first naming. The
// message comes last, because SetText runs UpdateField, which hides it.
void InputName::OnRefused(const std::string& name, bool isNameNotAvailable) {
    isAsking = false;
    if (isNameNotAvailable) input->SetText(PlayerNames::SuggestionFor(name));
    else SetCanBeLeft(true);
    ShowErrorMessage(isNameNotAvailable ? "err_name_unavailable" : "err_namechange_failed");
}

void InputName::ShowErrorMessage(const std::string& term) {
    Look::SetTerm(*errorText, term);
    errorText->object().SetActive(true);
    // An earlier shake has to reach its end first, where its shift is 0. Otherwise the new one
    // would start from a displaced text.
    shaking.Finish();
    shaking =
        Drive(*this, 0.5_s,
              [this, shift = 0.f](float t) mutable {
                  // Three swings that die away: at t = 1/12 the shift is 15 * 11/12 = 13.75, at t
                  // = 1 it is 0. Each step adds the difference from the last shift, so the text
                  // ends where it began.
                  float next = 15 * std::sin(t * 6 * glm::pi<float>()) * (1 - t);
                  CanvasRect& rect = errorText->rect();
                  rect.SetAnchoredPosition(rect.AnchoredPosition() + Vector2(next - std::exchange(shift, next), 0));
              })
            .Delay(0.005_s)
            .InRealTime();
}

// -- A friend's name

AddAFriendPopup& AddAFriendPopup::Show() {
    BuildScope building;
    AddAFriendPopup& made = AddPanel<AddAFriendPopup>(ui().GetPanelContainer(), "AddAFriendPopup");
    made.Build("a_add_friend", "a_add_friend_note");
    // Replaces the limit set by Build, because this field also takes ids.
    made.input->maxLength = 64;
    Look::AddButton(*made.buttons, "w_paste", Look::DISMISS, [&made] { made.input->SetText(Trim(ClipboardText())); })
        .object()
        .MoveToBack();
    Friends::OnFollowFail.Connect(&made, [&made](const BackendError& error) { made.OnFollowFail(error); });
    // The event is shared, so a success counts only while this panel has asked for something.
    Friends::OnFollowSuccess.Connect(&made, [&made] {
        if (made.asking != Asking::Nothing) made.ClosePanel();
    });
    return made;
}

// Tests the length alone, since an id must pass as well as a name.
bool AddAFriendPopup::IsReady(const std::string& name) const { return CharacterCount(name) >= PlayerNames::SHORTEST; }

void AddAFriendPopup::Submit() {
    if (asking != Asking::Nothing) return;
    asking = Asking::ByName;
    asked = input->Text();
    Friends::AddFriend(Friends::FriendIdType::DisplayName, asked, true, false);
}

// While nothing is asked, the failure belongs to someone else and is ignored. A failure by name
// leads to a second request with the same text as an id. When that fails too, asking is back at
// Nothing and the method returns, so the player can submit again.
void AddAFriendPopup::OnFollowFail(const BackendError& error) {
    if (std::exchange(asking, Asking::Nothing) != Asking::ByName) return;
    // The name of a friend is no id. Asking again would tell the player that nobody goes by it.
    if (error.Error == BackendErrorCode::UsersAlreadyFriends) return ShowBackendErrorToPlayer(error);
    asking = Asking::ById;
    Friends::AddFriend(Friends::FriendIdType::PlayerId, asked, true, true);
}

}   // namespace game
