#pragma once

#include "tutorial/hints/TutorialHint.h"
#include "tutorial/steps/TutorialHolds.h"

namespace game {

// Leads a new player through the dinosaurs' first rank. Nothing of it is saved: each visit finds out from the herds and
// the bank how far the player has come. From the missions on, they lead, and the guide shows nothing more.
class TutorialDino final : public engine::Component {
public:
    enum class TUT_STEP : int {
        STEP_0,
        STEP_1,
        STEP_2,
        STEP_3,
        STEP_4,
        STEP_5,
        MORE_CHARGE,
        MORE_BUY,
        HOW_MISSION,
        HOW_AUTOMATE,
    };

    TUT_STEP curstep = TUT_STEP::STEP_0;

    static bool IsTutComplete();

    void OnStart() override;
    void OnFrame() override;

private:
    using Kind = HintRow::Kind;

    TUT_STEP NextStep() const;
    void LeadToCard();
    void ShowHints();
    void Complete();

    OwnedHint opening{{.kind = Kind::Tile, .target = "d_archosaur", .term = "d_tut_first"}};
    std::array<OwnedHint, 5> parts{
        OwnedHint({.kind = Kind::Start, .target = "d_archosaur", .term = "d_tut_start"}),
        OwnedHint({.kind = Kind::Tile, .target = "d_archosaur", .term = "d_tut_more"}),
        OwnedHint({.kind = Kind::Start, .target = "d_archosaur", .term = "d_tut_start_again"}),
        OwnedHint({.kind = Kind::Buy, .target = "d_ornithischia", .term = "d_tut_second"}),
        OwnedHint({.kind = Kind::Note, .term = "d_tut_grow"}),
    };
    OwnedHint ArrowOnGardenView{{.kind = Kind::Button, .target = "Tree", .term = "tut_way_to_tree"}};
    std::vector<TutorialHold> tappers;   // empty space pays nothing, so that the player learns to start the bars
    bool looksForCard = false;           // a geode may have brought one that can be raised
};

// Keeps an object of the dinosaurs' scene away during their first rank.
void HideOnRank1Dino(engine::SceneObject& object);

// Also hides, during the first rank, the things that fly by and ask to be tapped.
void AddDinoTutorial(engine::Scene& scene);

}   // namespace game
