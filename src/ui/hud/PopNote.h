#pragma once

#include "engine/canvas/CanvasRect.h"

namespace game {

class ItemInfo;

// Small notes below the banks: something was reached that is worth a look. Each stays for a minute, or until it is
// pressed, and soon draws back to its picture.
class PopNotes final : public engine::Component {
public:
    static constexpr engine::Duration LIFETIME = engine::Duration::Seconds(60);
    static constexpr engine::Duration NAMED = engine::Duration::Seconds(6);
    static constexpr size_t MOST = 4;   // the oldest makes room for a new one

    // False when the player couldn't see it now.
    bool Show(ItemInfo& item);
    void Kill(const ItemInfo& item);   // the player has seen it elsewhere

    // A note was pressed: the room that shows such items opens them.
    inline static engine::Event<ItemInfo&> OnPressed;

private:
    engine::SceneObject* NoteOf(const ItemInfo& item) const;
    static void Remove(engine::SceneObject& note);
    void HideNames();
};

}   // namespace game
