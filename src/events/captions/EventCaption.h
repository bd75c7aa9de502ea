#pragma once

#include "engine/base/Vector.h"
#include "engine/scene/Component.h"
#include "events/captions/CaptionLayout.h"
#include "missions/rules/ItemById.h"

namespace engine {
class DataNode;
}

namespace game {

// A line of an event's "captions.txt"; docs/events.md says how one is written.
struct CaptionRow {
    enum class Kind { Earn, Push, Plain, Yellow };
    struct Words {
        std::string key{};    // the key of the resource, or the term of a plain text
        std::string icon{};   // a picture's name, or the number of one of the event's currencies
    };
    struct Switch {
        ItemById item;
        Words words;
    };

    Kind kind = Kind::Earn;
    Words words{};
    int iconSize = LocalizedEventTutorialText::ICON_SIZE;
    bool bold = false;
    engine::Vector3 separatedOffset{0};
    int offsetMinimumLines = 1;
    bool growsUpwards = false;        // so that the caption never sinks into the ground of a garden
    std::vector<Switch> switches{};   // each takes the words' place once its item is owned

    static CaptionRow Read(const engine::DataNode& head);
    // The row of this name in the event that is played. Each of the event's currencies has a row without a line in the
    // file, too, named by its number from 1.
    static std::optional<CaptionRow> Named(const std::string& name);
};

// A text in the world of an event that says how something is earned there.
class EventCaption final : public engine::Component {
public:
    // `height` is that of a letter in the world. `room` is measured in units of which a letter has 60.
    static engine::SceneObject& AddTo(engine::SceneObject& parent, CaptionRow row, float height,
                                      engine::Vector2 room = {1000, 240});

    void OnCreate() override;
    void OnFixedStep() override;

private:
    void InitText();

    CaptionRow row;
    engine::TextRenderer* label = nullptr;
};

}   // namespace game
