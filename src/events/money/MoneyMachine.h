#pragma once

#include "engine/canvas/Pointers.h"
#include "engine/motion/Tween.h"
#include "events/garden/Spawner.h"
#include "events/rules/MoneyRoom.h"

namespace engine {
class TextRenderer;
}

namespace game {

class BlockchainViz;
class MachineLight;
class MoneyLever;
class PhysicsMoney;

// A machine of the money room. Each tap on it throws a coin from the camera into its tray, and a bar shows how full it
// is. What is stored and paid is decided in rules/MoneyRoom.h.
class MoneyTapSpawner final : public engine::Component,
                              public engine::PointerClickHandler,
                              public engine::PointerDownHandler,
                              public engine::PointerUpHandler,
                              public INewLifeSequenceHandler {
public:
    static constexpr int MaxSpawn = MoneyRoom::MAX_CLICKS;   // as many coins as a full machine stores taps

    // Set before Build.
    size_t typeIdx = 0;
    std::string cabinetFigure, coinFigure;
    bool hasRoundCoins = false, hasNetwork = false;
    engine::Color barColor;

    void Build(float heading, float distance);   // MoneyMachineLook.cpp
    void Init();

    bool IsReady() const { return isReady; }
    int ActiveCount() const { return activeCount; }
    engine::SceneObject& RainSpawnPoint() const { return *rainSpawnPoint; }

    // A coin of the pool: a new one, or the oldest.
    PhysicsMoney& Get(const engine::Vector3& pos, const engine::Quaternion& rot);
    PhysicsMoney& Get(const engine::Vector3& pos);
    using Component::Get;

    void RefreshUIs();
    void ResetColor();
    void FlashNotReady();
    void TriggerDeposit(MoneyLever* lever = nullptr);   // MoneyMachineDeposits.cpp

    void OnBeforeNewLifeSequence() override;
    void OnPointerClick(engine::PointerEvent& event) override;
    void OnPointerDown(engine::PointerEvent& event) override;
    void OnPointerUp(engine::PointerEvent& event) override;
    void OnEnable() override;
    void OnFrame() override;
    void OnDisable() override;

    // --- For tests and tools

    bool IsDepositing() const { return depositing; }
    const std::vector<engine::Ref<PhysicsMoney>>& Coins() const { return physicsMoney; }

private:
    void AddCabinet();
    void AddTray();
    void AddLever();
    engine::Vector3 RestPosition(int coin) const;

    void RefreshLock();
    void Refuse(const engine::PointerEvent& event);
    void Throw(engine::Vector2 screenPoint);
    void GrowNetwork();

    engine::Routine SendToBankCR(Cry reward);
    engine::Routine SendToPrizeCR(int deposited);
    engine::Routine Empty(std::function<void(float)> alsoShow);
    void OpenVault(engine::Duration staysOpen, engine::Duration closes);
    void EndDeposit();

    int clicks = 0;        // stored taps, when the rule was last asked
    int activeCount = 0;   // coins in the tray, which the bar shows
    size_t curIdx = 0;
    double elapsed = 0;
    bool allowSpawn = false, isReady = false, depositing = false;
    std::vector<engine::Ref<PhysicsMoney>> physicsMoney;
    engine::Ref<MoneyLever> pulledLever;

    engine::SceneObject *stand = nullptr, *atm = nullptr, *spawnCollider = nullptr, *rainSpawnPoint = nullptr;
    engine::SceneObject *pool = nullptr, *prizeLockIcon = nullptr, *caption = nullptr;
    engine::SceneObject *readyGO = nullptr, *readyTouch = nullptr;
    std::array<engine::SceneObject*, 2> doors{};
    MachineLight *atmBG = nullptr, *fillBar = nullptr;
    engine::TextRenderer *amtTextMesh = nullptr, *readyTextMesh = nullptr;
    engine::SceneObject *notReadyIcon = nullptr, *scrollArrowBar = nullptr;
    BlockchainViz* blockchainViz = nullptr;
    engine::Tween pressing, barSwelling, amountSwelling, warning;
};

}   // namespace game
