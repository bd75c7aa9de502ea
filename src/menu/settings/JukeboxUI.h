#pragma once

#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"
#include "engine/scene/Component.h"

namespace game {

class SfxInfo;

// The list of all music that the player owns. A press plays a piece once; then the music of the place goes on.
class JukeboxUI final : public engine::Component {
public:
    static void ShowPopup();

    void AddTrack(const SfxInfo& track, int number);
    void OnCreate() override { Refresh(); }
    void OnFrame() override { Refresh(); }

private:
    struct Track {
        const SfxInfo* info;
        engine::Label* number;
        engine::Image* sign;   // in place of the number while the piece plays
        engine::Label* title;
        engine::Label* time;
        engine::Image* bar;   // how far the piece has played
    };
    void Refresh();

    std::vector<Track> tracks;
    const SfxInfo* playing = nullptr;
    int shownSecond = -1;
};

}   // namespace game
