#include "ui/hud/PopNote.h"

#include "items/ItemInfo.h"
#include "presentation/audio/AudioController.h"
#include "text/Localization.h"
#include "ui/hud/StillUnderMouse.h"
#include "ui/kit/Look.h"
#include "ui/kit/SharedAnimations.h"
#include "ui/kit/SmallWidgets.h"

using namespace engine;

namespace game {

// Rocks a note's picture now and then, since there is something to collect.
static void RockNowAndThen(SceneObject& sign) {
    auto rock = [&sign](float t) {
        float angle = glm::radians(-8.5f) * std::sin(t * 4 * std::numbers::pi_v<float>);
        sign.SetRotation(glm::angleAxis(angle, Vector3(0, 0, 1)));
    };
    Drive(sign, 0.4_s, rock).Delay(1.6_s).InRealTime().Then([&sign] { RockNowAndThen(sign); });
}

static constexpr Duration LEAVING = 1_s;   // how long before its end a note is told to go: it fades a moment later

void PopNotes::Show(ItemInfo& item) {
    if (item.ContainsMetaTag(MetaTag::ACHIEVEMENT_BADGE_INIVS)) return;   // its tile tells enough
    if (SceneObject* older = NoteOf(item)) Remove(*older);
    // Notes that are fading have no name any more.
    auto stays = [](auto& note) { return !note->name.empty(); };
    auto& notes = object().Children();
    if (size_t(std::ranges::count_if(notes, stays)) >= MOST) Remove(**std::ranges::find_if(notes, stays));

    HideNames();
    UIButtonBase& note = Look::AddRowButton(object(), item.GetId(), [this, shown = Ref(item)] {
        if (!shown) return;
        OnPressed.Raise(*shown);
        Kill(*shown);
    });
    SceneObject& face = note.object().Child(0);
    RockNowAndThen(Look::AddIcon(face, item.icon(), 30).object());
    Label& name = Look::AddName(face, item.DisplayName());
    localization().OnLanguageChanged.Connect(&name, [&name, shown = Ref(item)] {
        if (shown) Look::SetTerm(name, shown->DisplayName());
    });
    AddHoverName(note.object(),
                 [&name, shown = Ref(item)] { return shown && !name.object().IsActive() ? shown->DisplayName() : ""; });
    // While the mouse is there, nobody sees the note yet.
    OnceMouseHasLeft(name, [&name] { CallLater(name, NAMED, [&name] { Fold(name); }).InRealTime(); });
    CanvasGroup& group = note.object().GetOrAdd<CanvasGroup>();
    group.SetAlpha(0);
    FadeTo(group, 1, 0.2_s).InRealTime();
    note.object().SetScale(0);
    ScaleTo(note.object(), 1, 1_s).Ease(OutBack).InRealTime();
    CallLater(note, LIFETIME - LEAVING, [&note] {
        OnceMouseHasLeft(note, [&note] { Remove(note.object()); });
    }).InRealTime();
    AudioController::getSingleton().PlayOneOfMany("notificationLoad"_sound);
}

SceneObject* PopNotes::NoteOf(const ItemInfo& item) const { return object().FindChild(item.GetId()); }

void PopNotes::Kill(const ItemInfo& item) {
    SceneObject* note = NoteOf(item);
    if (!note) return;
    AudioController::getSingleton().PlayOneOfMany("notificationUnload"_sound);
    Remove(*note);
}

void PopNotes::HideNames() {
    for (auto& note : object().Children()) {
        if (auto* name = note->GetInChildren<Label>(Inactive::Include)) Fold(*name);
    }
}

void PopNotes::Fold(Label& name) {
    OnceMouseHasLeft(name, [&name] { name.object().SetActive(false); });
}

void PopNotes::Remove(SceneObject& note) {
    note.name.clear();
    SharedAnimations::FadeOutAndDestroy(*note.Get<CanvasGroup>(), 0.5_s);
}

}   // namespace game
