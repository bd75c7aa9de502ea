#pragma once

#include "engine/base/Vector.h"

namespace engine {

class DataNode;

// One thing that clips move: the place of a child, its colour, a value of its material.
struct ClipChannel {
    enum class Kind { Place, Turn, Size, Shown, Alpha, Color, Shape, Value };

    Kind kind;
    std::string child;   // a name at any depth, or a path; "." is the animator's own object
    std::string name;    // the name of a blend shape or a value

    bool operator==(const ClipChannel&) const = default;
};

// The values of a channel in one clip. They stay the same before the first key and after the last.
struct ClipTrack {
    struct Key {
        float time;
        Vector4 value;
        float (*easing)(float) = nullptr;   // for the way to this key; null: smooth, without overshooting
        Vector4 slope{0, 0, 0, 0};
    };
    std::vector<Key> keys;

    Vector4 At(float time) const;
};

// A moment of a clip at which an operation is called by its name.
struct ClipEvent {
    float time;
    std::string operation, argument;
};

// A movement, and the state in which an animator plays it.
struct AnimationClip {
    std::string name;
    float length = 1;   // in seconds
    bool loops = false;
    float speed = 1;
    std::optional<size_t> speedParameter;    // multiplies the speed
    std::optional<size_t> offsetParameter;   // shifts the pose of a loop by this part of its length
    std::vector<ClipTrack> tracks;           // one for each channel of the set; without keys the channel rests
    std::vector<ClipEvent> events;           // the earliest first
};

// When an animator goes from one clip to another by itself.
struct ClipTransition {
    struct Condition {
        enum class Test { Above, Below, Equal, Unequal };
        size_t parameter;
        Test test;
        float value;
    };

    std::optional<size_t> from;   // none: from any other clip
    size_t to;
    std::vector<Condition> conditions;
    std::optional<float> after;   // waits for this part of the clip (1: its end), in a loop in each pass
    float fade = 0;               // in seconds
};

// The clips of one kind of thing, with the rules that lead from one to the next. They are written in content/clips, as
// docs/clips-and-effects.md tells, and shared by all that play them.
class ClipSet {
public:
    struct Parameter {
        std::string name;
        float start = 0;
        bool isTrigger = false;   // a transition that needs this parameter clears it
    };

    // Finds a set by its name, whatever the case. A missing set is logged once and has no clips.
    static std::shared_ptr<const ClipSet> Find(std::string_view name);
    static bool Has(std::string_view name);

    ClipSet() = default;
    explicit ClipSet(const DataNode& node);   // reports faulty lines and leaves them out

    std::optional<size_t> FindClip(std::string_view name) const;
    std::optional<size_t> FindParameter(std::string_view name) const;

    std::string name;
    std::vector<ClipChannel> channels;
    std::vector<AnimationClip> clips;   // an animator begins with the first
    std::vector<Parameter> parameters;
    std::vector<ClipTransition> transitions;   // the first that is open is taken

private:
    void ReadClip(const DataNode& node);
    void ReadTrack(const DataNode& line, ClipChannel::Kind kind, AnimationClip& clip);
    void ReadTransition(const DataNode& line);
    std::optional<size_t> ReadParameter(const DataNode& line, size_t word) const;
};

}   // namespace engine
