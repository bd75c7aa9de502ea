#pragma once

#include "engine/base/Vector.h"
#include "engine/scene/Component.h"

namespace engine {
class TextRenderer;
}

namespace game {

// Lays out a caption in the world that ends with an icon. Where the icon would follow words on a later line, it stands
// below the text instead, in the middle. The component sits on the text's object, and works only after a change.
class EventTutorialCaptionLayout final : public engine::Component {
public:
    bool growsUpwards = false;   // for a caption that stands on a ground, into which further lines would sink

    void Configure(const std::string& term, const std::string& sprite, int size, bool bold);
    // The caption moves by `offset` while its icon stands below it and it has at least that many lines.
    void SetSeparatedOffset(const engine::Vector3& offset, int minimumCaptionLines);
    void SetBox(const engine::Rect& box);

    bool IsIconBelow() const;

    void RefreshTranslation();
    void RefreshLayout();
    void RestorePosition();

    void OnCreate() override;
    void OnEnable() override { RefreshTranslation(); }
    void OnAfterFrame() override;
    void OnDisable() override;
    void OnDestroy() override;

    // --- For tests and tools

    engine::TextRenderer* SeparateIcon() const { return separateIcon.Get(); }
    bool IsPending() const { return pending; }

private:
    engine::TextRenderer& Caption() const;
    float DepthBelowFirstLine() const;
    void PlaceIconBelow(const std::string& iconText);

    std::string key, icon, sentence;
    int iconSize = 0, offsetMinimumLines = 1;
    bool boldResource = false, pending = true;
    engine::Vector3 separatedOffset{0}, appliedOffset{0};
    engine::Ref<engine::TextRenderer> separateIcon;
};

// The words of captions. In their terms {0} and {1} stand around the marked words, {2} and {3} around the bold ones.
namespace LocalizedEventTutorialText {

constexpr int ICON_SIZE = 80;

std::string Marked(const std::string& words);   // marks words as captions do
// With an icon, marked words have the icon's colour.
std::string FormatCaption(const std::string& key, bool boldResource, const std::string& icon = "");
std::string Format(const std::string& key, const std::string& icon, int iconSize, bool boldResource);
EventTutorialCaptionLayout& Set(engine::TextRenderer& label, const std::string& key, const std::string& icon,
                                int iconSize, bool boldResource);

// FormatCaption for the captions that tell how a resource is earned, and for the one that asks for a push.
std::string EarnCaption(const std::string& resourceKey, bool boldResource);
std::string Earn(const std::string& resourceKey, const std::string& icon, int iconSize, bool boldResource);
EventTutorialCaptionLayout& SetEarn(engine::TextRenderer& label, const std::string& resourceKey,
                                    const std::string& icon, int iconSize, bool boldResource);
std::string Push(const std::string& icon);
EventTutorialCaptionLayout& SetPush(engine::TextRenderer& label, const std::string& icon);

}   // namespace LocalizedEventTutorialText

}   // namespace game
