#pragma once

#include "missions/rules/ChapterCutscene.h"

#include <deque>

namespace game {

class PrizePopup;

// What follows a claim: the cutscenes of chapters, and a word on the first Varadodiz.
class ChapterShows final : public engine::Component {
public:
    void OnCreate() override;
    void OnStart() override;
    void OnFrame() override;

private:
    std::deque<ChapterCutscene> waiting;
    engine::Ref<PrizePopup> card;   // of the last chapter; the player reads it before the next one has its turn
};

}   // namespace game
