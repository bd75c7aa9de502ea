#include "events/captions/CaptionLayout.h"

#include "engine/pictures/Sprite.h"
#include "engine/text/TextRenderer.h"
#include "events/rules/EventRun.h"
#include "text/LocalizedUiText.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

namespace {

constexpr char32_t PICTURE = U'\uFFFC';
constexpr const char *PREFIX = "event_tutorial_", *PUSH = "event_tutorial_push";

std::string Sized(const std::string& icon, int size) { return fmt::format("<size={}>{}</size>", size, icon); }

bool HasPictureBesideWordsOnALaterLine(TextLayout& layout) {
    std::span<const TextCharacter> characters = layout.Characters();
    return std::ranges::any_of(characters, [&](const TextCharacter& picture) {
        return picture.code == PICTURE && picture.line > 0 &&
               std::ranges::any_of(characters, [&](const TextCharacter& other) {
                   return other.line == picture.line && other.visible && other.code != PICTURE;
               });
    });
}

}   // namespace

TextRenderer& EventTutorialCaptionLayout::Caption() const { return *Get<TextRenderer>(); }

void EventTutorialCaptionLayout::Configure(const std::string& term, const std::string& sprite, int size, bool bold) {
    auto settings = std::tie(key, icon, iconSize, boldResource);
    if (settings == std::tie(term, sprite, size, bold)) return;
    settings = std::tie(term, sprite, size, bold);
    RefreshTranslation();
}

void EventTutorialCaptionLayout::SetSeparatedOffset(const Vector3& offset, int minimumCaptionLines) {
    if (glm::distance(offset, separatedOffset) < 1e-5f && minimumCaptionLines == offsetMinimumLines) return;
    separatedOffset = offset;
    offsetMinimumLines = minimumCaptionLines;
    pending = true;
}

void EventTutorialCaptionLayout::SetBox(const Rect& box) {
    pending |= box != Caption().Layout().Box();
    Caption().SetBox(box);
}

bool EventTutorialCaptionLayout::IsIconBelow() const { return separateIcon && separateIcon->object().IsActive(); }

void EventTutorialCaptionLayout::OnCreate() {
    localization().OnLanguageChanged.Connect(this, [this] { RefreshTranslation(); });
}

void EventTutorialCaptionLayout::OnAfterFrame() {
    if (pending) RefreshLayout();
}

void EventTutorialCaptionLayout::OnDisable() {
    RestorePosition();
    if (separateIcon) separateIcon->object().SetActive(false);
}

void EventTutorialCaptionLayout::OnDestroy() {
    if (separateIcon && !world().IsTearingDown()) separateIcon->object().Destroy();
}

void EventTutorialCaptionLayout::RefreshTranslation() {
    if (key.empty()) return;
    sentence = LocalizedEventTutorialText::FormatCaption(key, boldResource, icon);
    pending = true;
}

void EventTutorialCaptionLayout::RestorePosition() {
    object().SetPosition(object().Position() - std::exchange(appliedOffset, Vector3(0)));
}

void EventTutorialCaptionLayout::RefreshLayout() {
    if (key.empty() || !IsActive()) return;
    pending = false;
    RestorePosition();
    TextRenderer& caption = Caption();
    std::string iconText = Sized(icon, iconSize);
    caption.SetText(sentence + " " + iconText);
    bool isSeparated = HasPictureBesideWordsOnALaterLine(caption.Layout());
    if (separateIcon) separateIcon->object().SetActive(isSeparated);
    if (isSeparated) {
        caption.SetText(sentence);
        PlaceIconBelow(iconText);
        if (std::ssize(caption.Layout().Lines()) >= offsetMinimumLines) appliedOffset = separatedOffset;
    }
    if (growsUpwards) appliedOffset.y = std::max(appliedOffset.y, DepthBelowFirstLine());
    object().SetPosition(object().Position() + appliedOffset);
}

// How far the caption reaches below its first line, in the units of its parent.
float EventTutorialCaptionLayout::DepthBelowFirstLine() const {
    const auto& lines = Caption().Layout().Lines();
    if (lines.empty()) return 0;
    float lowest = IsIconBelow() ? separateIcon->object().Position().y + separateIcon->Layout().Bounds().min.y
                                 : lines.back().bottom;
    return (lines.front().bottom - lowest) * object().Scale().y;
}

void EventTutorialCaptionLayout::PlaceIconBelow(const std::string& iconText) {
    constexpr float GAP = 0.3f;   // in heights of a letter
    TextRenderer& caption = Caption();
    if (!separateIcon) separateIcon = object().AddChild("Event tutorial icon").Add<TextRenderer>();
    TextStyle style = caption.Style();
    style.wraps = false;
    style.align = TextAlign::Center;
    separateIcon->object().SetLayer(object().Layer());
    separateIcon->order = caption.order;
    separateIcon->SetStyle(style);
    separateIcon->SetText(iconText);

    float heights = 0, count = 0;
    for (const TextCharacter& character : caption.Layout().Characters())
        if (character.visible) heights += character.place.Height(), ++count;
    Rect words = caption.Layout().Bounds(), picture = separateIcon->Layout().Bounds();
    if (count == 0 || picture.IsEmpty()) return;
    separateIcon->object().SetPosition(
        {words.Center().x - picture.Center().x, words.min.y - GAP * heights / count - picture.max.y, 0});
}

namespace LocalizedEventTutorialText {

// Marked words have the accent colour of the running event, or the colour of their picture if that isn't grey. The
// words are paler than that colour, because the ground below them often has it, too.
static std::string StartOfMark(const std::string& icon) {
    constexpr std::string_view SPRITE = "<sprite name=";
    const Sprite* picture =
        icon.starts_with(SPRITE)
            ? FindInlineSprite(std::string_view(icon).substr(SPRITE.size(), icon.find('>') - SPRITE.size()))
            : nullptr;
    Color color = EventRun::Playing() ? EventRun::Playing()->accent : Look::HIGHLIGHT;
    if (picture) {
        auto [least, most] = std::minmax({picture->color.r, picture->color.g, picture->color.b});
        if (most - least > 0.3f) color = picture->color;
    }
    return fmt::format("<color={}>", Mix(color, WHITE, 0.45f).Name());
}

std::string Marked(const std::string& words) { return StartOfMark("") + words + "</color>"; }

std::string FormatCaption(const std::string& key, bool boldResource, const std::string& icon) {
    return LocalizedUiText::Format(key, StartOfMark(icon), "</color>", boldResource ? "<b>" : "",
                                   boldResource ? "</b>" : "");
}

std::string Format(const std::string& key, const std::string& icon, int iconSize, bool boldResource) {
    return FormatCaption(key, boldResource, icon) + " " + Sized(icon, iconSize);
}

EventTutorialCaptionLayout& Set(TextRenderer& label, const std::string& key, const std::string& icon, int iconSize,
                                bool boldResource) {
    auto& layout = label.object().GetOrAdd<EventTutorialCaptionLayout>();
    layout.Configure(key, icon, iconSize, boldResource);
    return layout;
}

std::string EarnCaption(const std::string& resourceKey, bool boldResource) {
    return FormatCaption(PREFIX + resourceKey, boldResource);
}

std::string Earn(const std::string& resourceKey, const std::string& icon, int iconSize, bool boldResource) {
    return Format(PREFIX + resourceKey, icon, iconSize, boldResource);
}

EventTutorialCaptionLayout& SetEarn(TextRenderer& label, const std::string& resourceKey, const std::string& icon,
                                    int iconSize, bool boldResource) {
    return Set(label, PREFIX + resourceKey, icon, iconSize, boldResource);
}

std::string Push(const std::string& icon) { return Format(PUSH, icon, ICON_SIZE, false); }

EventTutorialCaptionLayout& SetPush(TextRenderer& label, const std::string& icon) {
    return Set(label, PUSH, icon, ICON_SIZE, false);
}

}   // namespace LocalizedEventTutorialText

}   // namespace game
