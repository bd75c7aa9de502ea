#pragma once

#include "engine/base/Lasting.h"

#include <deque>

namespace game {

// The latest requests for sounds, for developers who look for a sound that is missing or comes too often.
class AudioTrace {
public:
    static constexpr size_t Capacity = 256;

    enum class Outcome { Played, Muted, NotFound, NullClip };
    struct Request {
        int64_t frame = 0;
        double time = 0;   // real seconds since the start
        std::string id, clipName;
        float volume = 0;
        Outcome outcome = Outcome::Played;
    };

    inline static engine::Lasting<bool> Recording = false;

    static void Initialize();   // starts recording, unless this is a build for players
    static void Clear() { requests->clear(); }
    static void Record(std::string_view id, std::string_view clipName, float volume, Outcome outcome);
    static size_t Count() { return requests->size(); }
    static const Request& Get(size_t offset);   // 0 is the newest; an empty one if there are fewer

private:
    inline static engine::Lasting<std::deque<Request>> requests;
};

}   // namespace game
