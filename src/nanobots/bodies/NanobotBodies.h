#pragma once

#include "core/CurrencyType.h"
#include "engine/base/Lasting.h"
#include "nanobots/bodies/AssistantBody.h"
#include "nanobots/bodies/NanobotSkinCatalog.h"

// What the player sees of a run. Bodies only follow the fleet: it earns and buys the same without them.
namespace game {

class ItemInfo;

// Keeps as many bodies in the view as there are nanobots at one kind of work, in the skins that are worn.
class NanobotBodies : public engine::Component {
public:
    void OnCreate() override;
    void OnFrame() override;
    void UpdateNanobotPositionsInGarden();   // places all bodies anew, once the view stands

    // --- For tests and tools

    const std::vector<engine::Ref<AssistantBody>>& Bodies() const { return bodies; }

    // --- Called by nobody today

    void ClearTrails();

protected:
    virtual size_t CountToShow() const = 0;   // how many bodies the present view needs
    virtual void Place(AssistantBody& body, size_t index, bool useSpawnIn) = 0;
    virtual void Move(AssistantBody& body, size_t index) = 0;
    virtual void Leave(AssistantBody& body) = 0;   // the run is over; the body is to destroy itself

    std::vector<engine::Ref<AssistantBody>> bodies;

private:
    void RebuildVisuals(size_t count);
    void ClearVisuals();
    void SendOff();

    inline static engine::Lasting<int64_t> spawnFrame = -1;   // when this run's first bodies came; -1 before
    double untilViewStands = 0;                               // seconds
};

// Tappers circle the earth, wander behind the tree, or stand around a garden.
class NanobotTapperBodies final : public NanobotBodies {
public:
    void OnCreate() override;

private:
    struct TapVisual {
        engine::Vector3 goal{0};
        double nextTapAnimationTime = 0;
    };
    size_t CountToShow() const override;
    void Place(AssistantBody& body, size_t index, bool useSpawnIn) override;
    void Move(AssistantBody& body, size_t index) override;
    void Leave(AssistantBody& body) override { body.SpinOut(); }
    void ShowTap(size_t tapper, CurrencyType currency);

    std::vector<TapVisual> visuals;
    double nextIconTime = 0;
};

// Buyers fly to the tiles of their targets and work there until the next cycle. Those without one wait at home.
class NanobotBuyController final : public NanobotBodies {
public:
    void OnCreate() override;
    void OnFrame() override;

private:
    struct BuyerRoute {
        engine::Ref<ItemInfo> target;
        engine::Vector3 startPosition{0}, targetPosition{0};
        bool hasValidTile = false;
        std::optional<float> targetLeanDegrees;   // how far the body leans in a flight to another tile
        double nextActionTime = 0;                // within the cycle
    };
    static bool ShouldShowBodies();
    size_t CountToShow() const override { return ShouldShowBodies() ? routes.size() : 0; }
    void Place(AssistantBody& body, size_t index, bool useSpawnIn) override;
    void Move(AssistantBody& body, size_t index) override;
    void Leave(AssistantBody& body) override;
    void PrepareRoutesForNewCycle();
    float FlightProgress() const;
    engine::Vector3 ResolveCurrentPosition(const BuyerRoute& route) const;

    std::vector<BuyerRoute> routes;
    double cycleElapsedSeconds = 0, travelSeconds = 0;
};

}   // namespace game
