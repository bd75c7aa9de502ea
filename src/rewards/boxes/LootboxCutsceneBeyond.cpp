#include "rewards/boxes/LootboxCutsceneBeyond.h"

#include "beyond/starbox/LootboxStarUI.h"
#include "beyond/starbox/Stars.h"
#include "items/ItemInfo.h"
#include "presentation/effects/motion/Shaker.h"
#include "rewards/boxes/RewardReveal.h"

using namespace engine;

namespace game {

void LootboxCutsceneBeyond::Build(SceneObject& contents) {
    cam->sky = Material::Find("night of space");
    star = &Stars::Add(contents, prize.id);
    star->camShake = cam->Get<Shaker>();
    star->OnBorn.Connect(this, [this] {
        ShowPrompt("");
        StarBornCamEffects();
        starUI = LootboxStarUI::Show(*prizeContainer, star->Data());
    });
    star->OnOpened.Connect(this, [this] {
        if (starUI) starUI->Hide();
    });
    ShowSkipButton(ShouldShowCollectButton());
    ShowPrompt(star->IsThereFromStart() ? "cards_tap_the_star" : "cards_tap_the_dust");
}

bool LootboxCutsceneBeyond::ShouldShowCollectButton() const {
    constexpr int RANK_THAT_MAY_SKIP = 17;
    return prize.id.find("red_dwarf") != std::string::npos && ItemInfo::GetCurrentRank() >= RANK_THAT_MAY_SKIP;
}

void LootboxCutsceneBeyond::OnBGClicked(std::optional<Ray> ray) {
    if (isSkipping) return;
    ShowSkipButton(false);
    if (star->IsReadyToOpen()) ShowPrompt("");
    // A tap beside the star and its dust counts as one on its middle.
    Vector3 middle = star->object().WorldPosition();
    Vector3 tapped = ray ? ray->At(glm::distance(ray->origin, middle)) : middle;
    float reach = Stars::REACH * star->object().Scale().x;
    star->HandleClick(glm::distance(tapped, middle) < reach ? tapped : middle);
}

void LootboxCutsceneBeyond::OnPressedSkip() {
    isSkipping = true;
    ShowSkipButton(false);
    ShowPrompt("");
    star->PlayCollectSequenceBehindSummary();
}

void LootboxCutsceneBeyond::StarBornCamEffects() {
    CamEffects();
    MoveTo(Rig(), {0, 0, 2}, 4_s).Ease(OutQuad);
}

Routine LootboxCutsceneBeyond::Perform() {
    co_await Until{[this] { return isSkipping || star->IsReadyToOpen(); }};
    if (isSkipping) {
        co_await CollectSummaryDelay;
        co_await CollectAllRewards(prize.won, prize.count);
    } else {
        ShowPrompt("cards_tap_to_go_on");
        co_await Until{[this] { return star->WasOpened(); }};
        co_await Tap("cards_tap_to_collect");
        co_await RevealRewards(prize.won, prize.count, this);
    }
    star->AbortCollectSequence();
}

}   // namespace game
