#pragma once

#include "engine/canvas/Button.h"
#include "engine/canvas/Label.h"

namespace engine {

// A line, or several, that the player writes. The field takes the keys while it is selected: letters, arrows with
// Control and Shift, Home and End, copying and pasting; Enter submits, Escape leaves.
class TextField final : public Control,
                        public PotentialDragHandler,
                        public DragHandler,
                        public SelectHandler,
                        public DeselectHandler {
public:
    Ref<Label> label;                        // shows the text with its tags as typed; fills a Clip of its own
    Ref<Label> placeholder;                  // shown while there is no text
    size_t maxLength = 200;                  // in characters
    bool hasLines = false;                   // Enter begins a new line; Control+Enter submits
    std::function<bool(char32_t)> accepts;   // without a function, every character is accepted

    const std::string& Text() const { return text; }
    void SetText(std::string_view text);
    void SetTextSilently(std::string_view text);   // without telling anybody

    Event<const std::string&> OnChanged;
    Event<const std::string&> OnSubmit;
    Event<> OnEndEdit;   // the field is no longer selected

    // For a password: dots stand for what was written, and nothing can be copied.
    bool HidesText() const { return hidesText; }
    void SetHidesText(bool hides);

    // Whether the player writes anywhere: keys have no other meaning then.
    static bool IsAnyFocused();

    void OnPotentialDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnSelect() override;
    void OnDeselect() override;
    void OnEnable() override;
    void OnFrame() override;
    void OnDisable() override;

private:
    class Marks;

    void TakeKey(const InputEvent& event);
    void Insert(std::u32string_view typed);
    void MoveTo(size_t place, bool selecting);
    size_t PlaceAt(Vector2 screenPoint) const;
    Rect CaretAt(size_t place) const;   // the caret before a character or at the end, in the label's space
    Rect RoomAt(Vector2 base, float width) const;
    void MarkSelection(std::vector<Rect>& marked) const;
    size_t NextWord(size_t from, int direction) const;
    std::pair<size_t, size_t> Selection() const { return std::minmax(caret, anchor); }
    std::string Selected() const;
    void Refresh();
    void KeepCaretInSight();
    void Changed();

    std::string text;
    std::u32string characters;
    size_t caret = 0, anchor = 0;   // the text between the two is selected
    double lastChange = 0;
    bool hidesText = false;
    Ref<Marks> marks;   // there while the field has the focus
};

}   // namespace engine
