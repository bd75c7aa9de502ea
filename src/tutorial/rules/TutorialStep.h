#pragma once

#include <array>
#include <optional>
#include <set>

#include "core/CurrencyType.h"
#include "engine/base/Vector.h"
#include "missions/rules/ItemById.h"
#include "tutorial/rules/HintRow.h"

namespace game {

enum class TutorialObjectiveType : int { Null, ItemInfoObj, ActionObj };

enum class TutorialAction : int {
    Null,
    SwitchGameViewToTree,
    SwitchGameViewToGarden,
    SwitchGameViewToGardenEarth,
    OpenSidePanel,
    WaitForBeyondRankUpLootboxCS,
    FocusOnItem,
    EarnEnoughCurrencyForItem,
    ClosePopup,
    CompleteMission,
    SwitchGameViewToAscension,
};

// One thing that a step waits for. Once it is met it stays so, until the step starts again.
struct TutorialOjective {
    TutorialObjectiveType type = TutorialObjectiveType::Null;
    TutorialAction tutAction = TutorialAction::Null;
    ItemById item{};   // the item that is to be owned, selected or paid
    double reqAmt = 1;
    std::optional<double> reqRank{}, reqDVar3{};
    int missionIndex = 0;   // among all missions of the main simulation
    const engine::DataNode* line = nullptr;

    bool complete = false;
    bool hasHappened = false;   // its popup was closed, or its cutscene is over

    void InitializeObjective() { complete = hasHappened = isReported = false; }
    bool CheckIfObjectiveComplete(const ItemInfo* selected);
    bool CanBeMet() const;   // otherwise a button has to end its step

    bool isReported = false;
};

enum class TutorialLock { Drag, Tap, Nodes, WorldTouch, Keyboard };

// What a step puts into the bank each time that it starts.
struct TutorialCurrency {
    CurrencyType currency = CurrencyType::ZEZ;
    double amt = 0;
    std::optional<ItemById> priceOf{};   // pays the price of this item instead of an amount
    const engine::DataNode* line = nullptr;

    void Give() const;
};

struct PlaceAtInstructions {
    engine::Vector3 pos{0};
    float duration = 0;
    bool instant = false;
    bool overrideDefault = false;   // moves the camera in other views than the tree, too
};

struct TutorialGameSettings {
    std::set<TutorialLock> locks{};
    std::vector<TutorialCurrency> starterCurrency{};
    std::optional<float> fovAmt{};
    std::optional<PlaceAtInstructions> placeAtInstructions{};
    // The limits of the view on the tree: least and greatest x, least and greatest z.
    std::optional<std::array<float, 4>> treeBounds{};
    bool forceCollapseTooltip = false, hideMissionsUI = false;
};

// One thing that the player is to do. This is what it asks and decides; Tutorial shows it and holds its locks.
struct TutorialStep {
    struct Call {
        std::string operation;   // the name of an operation of the tutorial
        const engine::DataNode* line = nullptr;
    };

    std::string stepName{};
    std::vector<TutorialOjective> objectives{};
    std::vector<HintRow> shownObjects{};
    TutorialGameSettings settings{};
    std::vector<Call> onIntialize{}, onFinish{};

    void Initialize();   // nothing is met yet, and the starter currency is paid
    // Looks no further than the first objective that isn't met. `selected` is the tree's current item.
    bool IsTutorialStepComplete(const ItemInfo* selected);
    void MarkAllComplete();
    void Tell(TutorialAction happened);   // a popup was closed, or a cutscene is over
    bool WaitsFor(TutorialAction action, std::string_view itemId) const;

    // The step waits for a purchase that the bank doesn't pay and no tap can earn. Such a step must not hold the
    // player.
    bool IsStranded() const;
    // The locks of the step's settings, without those that keep the player from the purchase that it waits for.
    std::set<TutorialLock> Locks() const;

private:
    const ItemInfo* AwaitedPurchase() const;
};

}   // namespace game
