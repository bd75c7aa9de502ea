/*
 * Builds a form on a page and keeps its buttons in step with a readiness check. Begin makes the
 * form, the Add methods for fields collect them in the order in which Tab visits them, and
 * AddButtons comes after them with the check and the action. Each change in a field runs Refresh,
 * which asks the check again, sets the gated buttons and takes the warning away once nothing is
 * wrong. New warnings come only when a field is left, so the player isn't scolded while typing.
 */
#include "online/accounts/AccountForm.h"

#include "online/accounts/PanelPages.h"
#include "online/rules/accounts/AccountTokens.h"
#include "text/LocalizedUiText.h"
#include "text/TextEdits.h"
#include "ui/kit/SmallWidgets.h"

using namespace engine;

namespace game {

namespace {

constexpr Color WARNING = Color::Hex(0xff8d9c);

// A button beside a password that shows or hides it. An open eye means "show".
void AddPasswordToggle(SceneObject& row, TextField& field) {
    UIButtonBase& toggle = Look::AddIconButton(row, "eye", FindSprite("ui/saves/eye_open"), nullptr);
    toggle.object().GetOrAdd<LayoutElement>().SetMin({40, 40}).SetPreferred({40, 40});
    AddHoverName(toggle.object(), "sv_show_password");
    // The handler keeps plain references to the field and the picture, so both must live as long
    // as the button. The two Child(0) steps follow the way AddIconButton nests its picture.
    toggle.onButtonDown = [&field, &eye = *toggle.object().Child(0).Child(0).Get<Image>()] {
        field.SetHidesText(!field.HidesText());
        eye.SetSprite(FindSprite(field.HidesText() ? "ui/saves/eye_open" : "ui/saves/eye_closed"));
    };
}

// Looks at the keyring in every frame: the panel has stopped the fixed step, and the keyring answers after the sign-in.
struct KeyringNote final : Component {
    // Another object than the one this component stands on. If it hid its own object, OnFrame
    // would stop and the note could never come back.
    Ref<SceneObject> note;
    void OnFrame() override { note->SetActive(!AccountTokens::AreKept()); }
};

}   // namespace

AccountForm& AccountForm::Begin(SceneObject& page, const char* title, const char* text) {
    Look::Align(Look::AddName(page, title), TextAlign::Center);
    return page.Add<AccountForm>([&](AccountForm& form) {
        if (text) form.text = AddPageNote(page, text);
    });
}

// Needs a form that was begun with a text, as `text` refers to nothing otherwise.
void AccountForm::SetText(const std::string& newText) { Look::SetTerm(*text, newText); }

void AccountForm::Clear() {
    for (auto& field : fields) field->SetText("");
}

TextField& AccountForm::Adopt(TextField& field) {
    fields.push_back(field);
    field.OnChanged.Connect(this, [this](const std::string&) { Refresh(); });
    // Enter sends or moves on, depending on the check at that moment. Both functions come from
    // AddButtons, and calling an empty std::function throws.
    field.OnSubmit.Connect(this, [this](const std::string&) { isReady() ? send() : SelectNext(1); });
    return field;
}

TextField& AccountForm::AddField(const char* term) { return Adopt(Look::AddTextField(object(), term, term)); }

TextField& AccountForm::AddEmail(const char* whenEmpty) {
    TextField& field = AddField("sv_email");
    field.maxLength = 254;
    WarnWhenLeft(field, [&field, whenEmpty]() -> AccountChecks::Fault {
        return field.Text().empty() ? LocalizedUiText::Get(whenEmpty) : AccountChecks::Email(field.Text());
    });
    return field;
}

TextField& AccountForm::AddPassword(const char* term) {
    SceneObject& row = Look::AddRow(object(), "password");
    TextField& field = Look::AddTextField(row, term, term);
    field.maxLength = 256;
    field.SetHidesText(true);
    AddPasswordToggle(row, field);
    return Adopt(field);
}

void AccountForm::WarnWhenLeft(TextField& field, Check check) {
    // A check that finds a fault replaces the remembered one. If it finds none, the remembered
    // check is asked again: when field A was at fault and B is left without one, the warning stays
    // or goes with A's fault, which the change in B may have mended.
    field.OnEndEdit.Connect(this, [this, check] {
        if (!IsActive()) return;
        if (check()) warnedBy = check;
        if (warnedBy) Warn(warnedBy());
    });
}

void AccountForm::AddButtons(std::function<void()> back, const char* sendTerm, std::function<bool()> readiness,
                             std::function<void()> action) {
    // Both the check and the warning label must be there before AlsoWhenReady below, because its
    // Refresh asks the one and may write to the other.
    isReady = std::move(readiness);
    send = std::move(action);
    // The warning keeps its room while it is empty. Otherwise the buttons would move as it appears, just when the
    // player presses one.
    warning = AddPageNote(object(), "");
    warning->SetColor(WARNING);
    warning->object().Add<LayoutElement>().SetMin({-1, 36});

    SceneObject& row = Look::AddRow(object(), "buttons", 14);
    row.Get<HorizontalLayout>()->SetSizes(StackLayout::Sizes::Stretched, StackLayout::Sizes::Preferred);
    Look::AddButton(row, "w_back", Look::DISMISS, std::move(back));
    // The button gets a copy of `send`; the member stays for Enter.
    AlsoWhenReady(Look::AddButton(row, sendTerm, Look::MAIN, send));
}

UIButtonBase& AccountForm::AddLink(const char* term, std::function<void()> action) {
    UIButtonBase& link = Look::AddPushInButton(object(), term, Look::GLASS, std::move(action));
    link.SetHeight(32);
    return link;
}

void AccountForm::AlsoWhenReady(UIButtonBase& button) {
    gatedButtons.push_back(button);
    Refresh();
}

void AccountForm::Refresh() {
    // OnEnable and AlsoWhenReady may come here before AddButtons has supplied a check.
    if (!isReady) return;
    bool ready = isReady();
    if (ready) Warn({});
    for (auto& button : gatedButtons) {
        button->isDisabled = !ready;
        button->Button()->SetInteractable(ready);
        button->object().GetOrAdd<CanvasGroup>().SetAlpha(ready ? 1 : 0.4f);
    }
}

void AccountForm::Warn(const AccountChecks::Fault& fault) {
    Look::SetTerm(*warning, fault ? Utility::Verbatim(*fault) : "");
}

void AccountForm::SelectNext(int step) {
    auto selected = std::ranges::find(fields, pointers().Selected(), [](auto& field) { return &field->object(); });
    if (selected == fields.end()) return;
    int count = int(fields.size());
    // Adding `count` keeps the index from going negative. With three fields, Shift+Tab on the
    // first gives (0 - 1 + 3) % 3 = 2, and Tab on the last gives (2 + 1 + 3) % 3 = 0.
    pointers().Select(&fields[size_t((selected - fields.begin() + step + count) % count)]->object());
}

void AccountForm::OnFrame() {
    for (const InputEvent& event : input().Events()) {
        if (event.kind == InputEvent::KeyDown && event.key == Key::Tab) SelectNext(event.withShift ? -1 : 1);
    }
}

SceneObject& AddKeyringNote(SceneObject& page) {
    SceneObject& note = AddPageNote(page, "sv_no_keyring").object();
    // The first call by hand sets the note's state at once instead of in the next frame. It has to
    // follow the callback that fills `note`.
    page.Add<KeyringNote>([&](KeyringNote& made) { made.note = note; }).OnFrame();
    return note;
}

}   // namespace game
