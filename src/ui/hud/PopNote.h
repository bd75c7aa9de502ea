#pragma once

#include "engine/canvas/CanvasRect.h"

namespace game {

class ItemInfo;

// Small notes below the banks that tell what the player has reached. Each stays for a minute, or until it is pressed,
// and soon draws back to its picture.
class PopNotes final : public engine::Component {
public:
    static constexpr engine::Duration LIFETIME = engine::Duration::Seconds(60);
    static constexpr engine::Duration NAMED = engine::Duration::Seconds(6);
    static constexpr size_t MOST = 4;   // with more notes, the oldest makes room for a new one

    // Where the notes are hidden, such as in the reality engine, a new one waits for as long as it lives. Some badges
    // have no note.
    void Show(ItemInfo& item);
    void Kill(const ItemInfo& item);   // removes the note of an item that the player has seen elsewhere

    // Raised when the player presses a note: the room that shows such items opens the item.
    inline static engine::Event<ItemInfo&> OnPressed;

private:
    engine::SceneObject* NoteOf(const ItemInfo& item) const;
    static void Remove(engine::SceneObject& note);
    void HideNames();
    static void Fold(engine::Label& name);   // draws a note back to its picture
};

}   // namespace game
