// The experiment that ends in the first crash, and the breach behind it, which opens the future.

#include "chamber/breach/FutureRock.h"
#include "chamber/crash/FirstCrash.h"
#include "chamber/rules/FutureBreach.h"
#include "chamber/semblance/SemblanceSpeech.h"
#include "chamber/view/ChamberTopBar.h"
#include "core/Constants.h"
#include "core/Room.h"
#include "core/Simulation.h"
#include "economy/Calculator.h"
#include "engine/pictures/Sprite.h"
#include "items/ItemLiterals.h"
#include "items/ItemUnlocks.h"
#include "online/guests/TreeGuests.h"
#include "text/LocalizedUiText.h"
#include "tree/cinema/CinemaController.h"
#include "tree/nodes/TileFace.h"
#include "tree/views/GameViewTechTree.h"
#include "ui/UIManager.h"
#include "ui/kit/ShowGate.h"
#include "ui/panels/UIDecisionPanel.h"
#include "ui/panels/UnaskedPanels.h"

using namespace engine;

namespace game {

namespace {

// At each remark of the breach the picture tears, and a moment later the semblance says what worries it. Only its
// newest remark stays open.
class BreachRemarks final : public Component {
public:
    void OnCreate() override {
        FutureBreach::OnRemark.Connect(this, [this](int step) {
            if (!opensUnaskedPanels || Constants::SkipCutscenes) return;
            cinema().MinorEffect();
            CallLater(*this, 1.5_s, [step] {
                if (open) open->ClosePanel();
                UnaskedPanels::TakeBack(TOPIC);
                UnaskedPanels::Open([step] { Remark(step); }, TOPIC);
            });
        });
    }

private:
    static constexpr std::string_view TOPIC = "breach";

    static void Remark(int step) {
        open = ui().ShowDecisionPanel(SemblanceSays(fmt::format("k_future_breach_{}", step), "p_acknowledge"));
    }

    inline static Ref<UIDecisionPanel> open;
};

// A sign that opens the credits, beside the last trait of the last road. It appears once both roads that may end last
// have ended.
void AddCredits(SceneObject& tree) {
    const ItemInfo& last = *"k_optimized_human"_item;
    SceneObject& sign = AddAt(tree, "future credits", Vector2(last.position) + Vector2(0.6f, -3.4f));
    auto content = [] {
        return TileFace::Content{.state = TileState::Complete,
                                 .radius = 0.85f,
                                 .icon = FindSprite("sprites/story/credits"),
                                 .name = LocalizedUiText::Get("w_credits")};
    };
    TileFace& face = TileFace::AddTo(sign, content());
    localization().OnLanguageChanged.Connect(&face, [&face, content] { face.SetContent(content()); });
    sign.Add<GuestButton>().action = [](const PointerEvent*) { ui().ShowCreditsFuture(); };
    ShowWhile(sign, [] {
        return "k_optimized_human"_item->OwnsAnyAmountOf() && "k_human_prosperity"_item->OwnsAnyAmountOf();
    });
}

void Start(Simulation& simulation) {
    FutureBreach::KeepFutureOpen();
    // The remarks are about what the player does, not the nanobots.
    Calculator::OnPurchase.Connect(&simulation, [](const Purchase& purchase) {
        if (!purchase.inBackground) FutureBreach::CountPurchase(*purchase.item);
    });
}

void AddToScene(SceneObject& world) {
    world.Add<BreachRemarks>();
    CinemaController::OnFirstCrashDue.Connect(&world, [] { FirstCrashRunner::StartFirstCrash(false); });
    Terminus_TopBarUI::OnValidateSimulation.Connect(&world, [] { FirstCrashRunner::StartFirstCrash(true); });
    auto* tree = world.GetInChildren<GameViewTechTree>(Inactive::Include);
    if (!tree) return;
    FutureRock::AddTo(tree->object());
    AddCredits(tree->object());
}

const RegisterRoom breachRoom("breach", {.simulations = {SimulationOrigin::MainSimulation},
                                         .start = Start,
                                         .afterReboot = FutureBreach::KeepFutureOpen,
                                         .addToScene = AddToScene});

// The picture jerks when the player asks for what their level or rank doesn't open yet.
void ShowRefusals(SceneObject& world) {
    for (auto* refusal : {&OnSimScoreUnlockFail, &OnDinoRankUnlockFail, &OnBeyondRankUnlockFail})
        refusal->Connect(&world, [] { cinema().MinorEffect3(0.1_s); });
}

const RegisterRoom refusalsRoom("refusals", {.addToScene = ShowRefusals});

}   // namespace

}   // namespace game
