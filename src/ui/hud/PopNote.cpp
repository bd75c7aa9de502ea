#include "ui/hud/PopNote.h"

#include "items/ItemInfo.h"
#include "presentation/audio/AudioController.h"
#include "text/Localization.h"
#include "ui/kit/Look.h"
#include "ui/kit/SharedAnimations.h"

using namespace engine;

namespace game {

bool PopNotes::Show(ItemInfo& item) {
    if (!object().IsActiveInScene() || item.ContainsMetaTag(MetaTag::ACHIEVEMENT_BADGE_INIVS)) return false;
    Kill(item);
    // Those that fade already have no name any more.
    auto stays = [](auto& note) { return !note->name.empty(); };
    auto& notes = object().Children();
    if (size_t(std::ranges::count_if(notes, stays)) >= MOST) Remove(**std::ranges::find_if(notes, stays));

    UIButtonBase& note = Look::AddRowButton(object(), item.GetId(), [this, shown = Ref(item)] {
        if (!shown) return;
        OnPressed.Raise(*shown);
        Kill(*shown);
    });
    SceneObject& face = note.object().Child(0);
    Look::AddIcon(face, item.icon(), 30);
    Label& name = Look::AddName(face, item.DisplayName());
    localization().OnLanguageChanged.Connect(&name, [&name, shown = Ref(item)] {
        if (shown) Look::SetTerm(name, shown->DisplayName());
    });
    note.object().GetOrAdd<CanvasGroup>();
    SharedAnimations::AnimateFrom(ScreenEdge::Background, note.object(), 0.3_s);
    CallLater(note, LIFETIME, [this, &note] { Remove(note.object()); }).InRealTime();
    AudioController::getSingleton().PlaySfx("notificationLoad");
    return true;
}

void PopNotes::Kill(const ItemInfo& item) {
    for (auto& note : object().Children()) {
        if (note->name == item.GetId()) return Remove(*note);
    }
}

void PopNotes::Remove(SceneObject& note) {
    note.name.clear();
    SharedAnimations::FadeOutAndDestroy(*note.Get<CanvasGroup>(), 0.3_s);
}

}   // namespace game
