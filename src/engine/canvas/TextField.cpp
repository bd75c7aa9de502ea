#include "engine/canvas/TextField.h"

#include <unicode/uchar.h>

#include "engine/base/Clocks.h"
#include "engine/base/Text.h"

namespace engine {

namespace {

constexpr double BLINK = 0.55;   // seconds for which the caret is shown, and then hidden
constexpr Color MARKED{0.3f, 0.88f, 1, 0.3f};

Ref<TextField> focused;

bool IsWord(char32_t character) { return u_isalnum(UChar32(character)) || character == '_'; }

}   // namespace

// The caret and what is selected, in the space of the label.
class TextField::Marks final : public Graphic {
public:
    std::vector<Rect> selected;
    Rect caret;
    const int64_t madeIn = clocks().FrameCount();

    Marks() { takesPointer = false; }
    void SetBlink(bool isSeen) {
        if (std::exchange(caretSeen, isSeen) != isSeen) MarkChanged();
    }
    void Refresh() { MarkChanged(); }
    void Draw(Painter& painter) override {
        for (const Rect& part : selected) painter.Add({.rect = part, .color = MARKED, .radius = 2});
        if (caretSeen) painter.Add({.rect = caret, .color = GetColor(), .radius = 1});
    }

private:
    bool caretSeen = true;
};

bool TextField::IsAnyFocused() { return bool(focused); }

// -- The text

void TextField::SetTextSilently(std::string_view newText) {
    characters = Decode(newText).substr(0, maxLength);
    text = Encode(characters);
    caret = anchor = characters.size();
    Refresh();
}

void TextField::SetText(std::string_view newText) {
    if (text == newText) return;
    SetTextSilently(newText);
    OnChanged.Raise(text);
}

void TextField::SetHidesText(bool hides) {
    hidesText = hides;
    Refresh();
}

void TextField::Changed() {
    text = Encode(characters);
    Refresh();
    OnChanged.Raise(text);
}

std::string TextField::Selected() const {
    auto [first, end] = Selection();
    return Encode(std::u32string_view(characters).substr(first, end - first));
}

void TextField::Insert(std::u32string_view typed) {
    auto [first, end] = Selection();
    characters.erase(first, end - first);
    for (char32_t character : typed) {
        if (character == '\n' && !hasLines) character = ' ';
        bool isRefused = (character < ' ' && character != '\n') || (accepts && !accepts(character));
        if (isRefused || characters.size() >= maxLength) continue;
        characters.insert(first++, 1, character);
    }
    caret = anchor = first;
    Changed();
}

void TextField::MoveTo(size_t place, bool selecting) {
    caret = std::min(place, characters.size());
    if (!selecting) anchor = caret;
    Refresh();
}

size_t TextField::NextWord(size_t from, int direction) const {
    auto at = [&](size_t place) { return hidesText || IsWord(characters[direction > 0 ? place : place - 1]); };
    size_t end = direction > 0 ? characters.size() : 0;
    while (from != end && !at(from)) from += size_t(direction);
    while (from != end && at(from)) from += size_t(direction);
    return from;
}

void TextField::TakeKey(const InputEvent& event) {
    bool control = event.withControl, shift = event.withShift;
    bool hasSelection = caret != anchor;
    auto [first, end] = Selection();
    auto step = [&](int direction) {
        if (control) return NextWord(caret, direction);
        bool isAtEnd = direction > 0 ? caret == characters.size() : caret == 0;
        return isAtEnd ? caret : caret + size_t(direction);
    };
    auto remove = [&](int direction) {
        if (!hasSelection) anchor = step(direction);
        if (caret != anchor) Insert({});
    };
    switch (event.key) {
        case Key::Left: return MoveTo(hasSelection && !shift ? first : step(-1), shift);
        case Key::Right: return MoveTo(hasSelection && !shift ? end : step(1), shift);
        case Key::Home: return MoveTo(0, shift);
        case Key::End: return MoveTo(characters.size(), shift);
        case Key::Backspace: return remove(-1);
        case Key::Delete: return remove(1);
        case Key::Enter:
        case Key::PadEnter:
            if (hasLines && !control) return Insert(U"\n");
            return OnSubmit.Raise(text);
        case Key::Escape:
            // The press that has just led back to this field isn't meant for it.
            if (marks->madeIn != clocks().FrameCount()) pointers().Select(nullptr);
            return;
        default: break;
    }
    if (!control) return;
    if (event.key == Key::A) {
        anchor = 0;
        MoveTo(characters.size(), true);
    }
    bool mayCopy = hasSelection && !hidesText;
    if ((event.key == Key::C || event.key == Key::X) && mayCopy) SetClipboardText(Selected());
    if (event.key == Key::X && mayCopy) Insert({});
    if (event.key == Key::V) Insert(Decode(ClipboardText()));
}

void TextField::OnFrame() {
    if (!marks) return;
    Ref<TextField> self = *this;
    for (const InputEvent& event : std::vector(input().Events())) {
        if (event.kind == InputEvent::Text) Insert(Decode(event.text));
        if (event.kind == InputEvent::KeyDown) TakeKey(event);
        if (!self || !marks) return;
    }
    marks->SetBlink(std::fmod(clocks().RealTime() - lastChange, 2 * BLINK) < BLINK);
}

// -- Focus

void TextField::OnSelect() {
    if (!label || !IsInteractable()) return;
    focused = this;
    marks = AddRect(*label, "caret").object().Add<Marks>();
    BeginTextInput(RectOf(object()).AreaOnScreen());
    // Typing replaces the old text, which is selected here, unless the press that selected the field sets the caret.
    anchor = hasLines ? characters.size() : 0;
    MoveTo(characters.size(), true);
}

void TextField::OnDeselect() {
    if (focused != this) return;
    focused = nullptr;
    if (marks) marks->object().Destroy();
    marks = nullptr;
    EndTextInput();
    OnEndEdit.Raise();
}

void TextField::OnEnable() {
    Control::OnEnable();
    if (label) {
        TextStyle style = label->Style();
        style.tags = false;
        style.wraps = hasLines;
        label->SetStyle(style);
    }
    Refresh();
}

void TextField::OnDisable() {
    Control::OnDisable();
    if (pointers().Selected() == &object()) pointers().Select(nullptr);
    OnDeselect();
}

void TextField::OnPotentialDrag(PointerEvent& event) {
    if (!event.IsPrimary() || !IsInteractable()) return;
    pointers().Select(&object());
    if (event.clicks == 2) {
        anchor = 0;
        return MoveTo(characters.size(), true);
    }
    MoveTo(PlaceAt(event.position), false);
}

void TextField::OnDrag(PointerEvent& event) {
    if (event.IsPrimary() && marks) MoveTo(PlaceAt(event.position), true);
}

// -- Places

Rect TextField::CaretAt(size_t place) const {
    constexpr float WIDTH = 1.5f;
    return RoomAt(label->Layout().CursorAt(int(place)) - Vector2(WIDTH / 2, 0), WIDTH);
}

// A rectangle of this width, as high as a line's letters, that begins at a point on their baseline.
Rect TextField::RoomAt(Vector2 base, float width) const {
    float size = label->Style().size;
    return {base - Vector2(0, size * 0.25f), base + Vector2(width, size * 0.95f)};
}

size_t TextField::PlaceAt(Vector2 screenPoint) const {
    return label ? size_t(label->Layout().CharacterAt(label->rect().ToLocal(screenPoint))) : 0;
}

// Characters that stand beside each other share a rectangle, because a seam would show between two.
void TextField::MarkSelection(std::vector<Rect>& marked) const {
    std::vector<Rect> rooms;
    auto [first, end] = Selection();
    for (const TextCharacter& character : label->Layout().Characters().subspan(first, end - first)) {
        if (character.width > 0) rooms.push_back(RoomAt(character.origin, character.width));
    }
    std::ranges::sort(rooms, {}, [](const Rect& room) { return std::pair(room.min.y, room.min.x); });
    marked.clear();
    for (const Rect& room : rooms) {
        bool goesOn = !marked.empty() && marked.back().Grown(0.1f).Overlaps(room) && marked.back().min.y == room.min.y;
        if (!goesOn) marked.push_back(room);
        marked.back().max.x = room.max.x;
    }
}

void TextField::Refresh() {
    if (!label) return;
    label->SetText(hidesText ? Encode(std::u32string(characters.size(), U'\u2022')) : text);
    if (placeholder) placeholder->object().SetActive(text.empty());
    if (!marks) return;
    lastChange = clocks().RealTime();

    marks->caret = CaretAt(caret);
    marks->SetColor(label->GetColor());
    MarkSelection(marks->selected);
    marks->Refresh();
    KeepCaretInSight();
}

// A long line moves sideways below its window, and many lines move up, so that one sees where one writes.
void TextField::KeepCaretInSight() {
    CanvasRect& line = label->rect();
    if (hasLines) {
        float least = line.Area().min.y - marks->caret.min.y, most = line.Area().max.y - marks->caret.max.y;
        float lifted = std::max({std::min(line.AnchoredPosition().y, most), least, 0.0f});
        line.SetAnchoredPosition({line.AnchoredPosition().x, lifted});
        return;
    }
    float left = line.Area().min.x, width = line.Width(), place = line.AnchoredPosition().x;
    float at = marks->caret.Center().x - left, end = CaretAt(characters.size()).max.x - left;
    float moved = std::clamp(place, -at, width - at);
    line.SetAnchoredPosition({std::min(std::max(moved, width - end), 0.0f), line.AnchoredPosition().y});
}

}   // namespace engine
