#include "engine/scene/Template.h"
#include "online/rules/news/PatchNotesController.h"
#include "ui/kit/Look.h"
#include "ui/panels/UIBasePanel.h"

using namespace engine;

namespace game {

namespace {

const RegisterTemplate patchNotes("ui/PatchNotes", [](SceneObject& layer) -> SceneObject& {
    auto& panel = AddPanel<UIBasePanel>(layer, "Patch notes", 520);
    SceneObject& body = *panel.panel;
    Look::AddTitle(body, "w_patch_notes");
    Label& details = Look::AddNote(body, PatchNotesController::Details());
    Look::Align(details, TextAlign::Center);
    Label& text = Look::AddText(Look::AddPanelList(body, "notes"), "news_loading");
    Look::AddButton(body, "w_close", Look::MAIN, [&panel] { panel.ClosePanel(); });
    PatchNotesController::Load(&panel, [&details, &text](const std::optional<std::string>& notes) {
        Look::SetTerm(details, PatchNotesController::Details(notes.has_value()));
        Look::SetTerm(text, "w_patch_notes_unavailable");
        if (notes) text.SetText(*notes);
    });
    return panel.object();
});

}   // namespace

}   // namespace game
