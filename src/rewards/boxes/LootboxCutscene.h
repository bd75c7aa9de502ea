#pragma once

#include "presentation/audio/SfxHandle.h"
#include "rewards/boxes/PrizeCutsceneBase.h"
#include "rewards/rules/PrizeQueue.h"

namespace game {

class Geode;

// A row of small geodes above the stage, with a mark on those that are open. A single geode has no row.
class GeodeIconListUI final : public engine::Component {
public:
    static constexpr size_t MaxIcons = 25;

    static GeodeIconListUI& Add(engine::SceneObject& parent);
    void Refresh(const std::vector<std::string>& ids, size_t opened);
};

// The geodes of the dinosaurs stand in a row, and the player breaks one after the other. What was in all of them is
// shown after the last. A stone that is won meanwhile joins the row.
class LootboxCutscene final : public PrizeCutsceneBase {
public:
    PrizeQueue::Prize prize;

    size_t GetRemainingGeodes() const { return ids.size() - openedGeodes; }
    Geode* CurrentGeode() const { return openedGeodes < geodes.size() ? geodes[openedGeodes].Get() : nullptr; }

    // --- For tests and tools

    size_t TotalGeodes() const { return ids.size(); }

private:
    void Build(engine::SceneObject& contents) override;
    engine::Routine Perform() override;
    void OnBGClicked(std::optional<engine::Ray> ray) override;
    void OnPressedSkip() override;

    void AddGeodes(const std::string& id, int count);
    void TakeWaitingStones();
    bool IsOnWaitingGeode(const engine::Ray& ray) const;
    void OnGeodeOpened();
    void PlayEssence();
    void Refresh();

    std::vector<std::string> ids;
    // Only the geodes near the camera are on the stage; the later ones aren't made yet, and the earlier ones are gone.
    std::vector<engine::Ref<Geode>> geodes;
    size_t openedGeodes = 0;
    engine::SceneObject* geodeContainer = nullptr;
    engine::Light* keyLight = nullptr;
    GeodeIconListUI* icons = nullptr;
    engine::Tween camTween;
    SfxHandle essenceSound;   // of the last geode that was opened
};

}   // namespace game
