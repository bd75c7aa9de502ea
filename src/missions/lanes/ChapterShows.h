#pragma once

#include "missions/rules/ChapterCutscene.h"

#include <deque>

namespace game {

// What follows a claim: the cutscenes of chapters, once the popups have closed, and a word on the first Varadodiz.
class ChapterShows final : public engine::Component {
public:
    void OnCreate() override;
    void OnStart() override;
    void OnFrame() override;

private:
    std::deque<ChapterCutscene> waiting;
    bool hasWonFirstVaradodiz = false;   // they are explained once the card of the prize has closed
};

}   // namespace game
