#pragma once

#include "online/accounts/PanelPages.h"
#include "save/SaveSummary.h"

// How a save is shown, wherever it lies: as a row of a list, and beside the one that it would replace.
namespace game {

struct NamedSave {
    std::string name;   // a term, or a text
    SaveSummary summary;
};

std::string DateSavedText(const SaveSummary& save);
std::string PlayTimeText(const SaveSummary& save);

// A picture, the name, and when it was saved, after how much play, by which version. Its buttons stand at its right
// end, one above the other.
class UISavePopupPanelChild final : public engine::Component {
public:
    static UISavePopupPanelChild& AddTo(engine::SceneObject& list, const char* icon, const NamedSave& save);

    void Show(const NamedSave& save);
    void UpdateHeaderText(const std::string& name);
    void SetPicture(const std::string& sprite);
    void ShowStatus(const std::string& term);   // in the place of the facts about the save
    UIButtonBase& AddButton(const char* term, const engine::Color& color, std::function<void()> action);

private:
    engine::Ref<engine::Label> headerText, detailsText;
    engine::Ref<engine::SceneObject> buttons;
};

// Compares two saves: the one that is there now, and below it the one that would take its place.
struct UISaveConfirmationInfo {
    NamedSave oldSave, newSave;

    engine::SceneObject& AddTo(engine::SceneObject& panel) const;
};

// The question before one save takes the place of another. It warns of one that a newer version has written. `onYes` is
// called a moment after the question has closed, if the asker is still there.
struct ReplaceQuestion {
    const char *header, *body;
    UISaveConfirmationInfo comparison;

    static ReplaceQuestion ToLoad(NamedSave other);   // asks whether `other` may replace the running game
    static ReplaceQuestion ToOverwrite(NamedSave other);
    void Ask(engine::Component& asker, std::function<void()> onYes) const;
};

// Opens a panel of the save manager. The game is saved, and then not by itself again while the panel is open.
UIDecisionPanel& ShowSavePanel(UIDecisionPanelParams request, engine::Template contents);

// Tells the analytics that a part of the save manager was opened, once a minute at most.
class OpenReport {
public:
    void Send(const char* kind);

private:
    engine::TimePoint lastLogTime;
};

}   // namespace game
