#include "rewards/gifts/GrantShow.h"

#include "core/Currencies.h"
#include "core/GameController.h"
#include "core/GameScene.h"
#include "core/NewLife.h"
#include "engine/render/Screen.h"
#include "items/ItemLiterals.h"
#include "presentation/audio/AudioController.h"
#include "rewards/rules/Grants.h"
#include "rewards/rules/PrizeShows.h"
#include "text/CurrencyTexts.h"
#include "ui/UIManager.h"
#include "ui/hud/UIPopupManager.h"

namespace game {

using namespace engine;
using Kind = Grant::Kind;
using Override = UIPopupManager::OverrideType;

namespace {

constexpr int MOST_ICONS = 50;

// How a grant looks and sounds.
struct Flight {
    CurrencyType currency = CurrencyType::SCI;
    BigNumber count;
    UIPopupManager::Icons icons;
    const char* sound = nullptr;
};

UIPopupManager::Icons Arc(Duration spawn = 1_s) { return {spawn, 1_s, 200}; }
UIPopupManager::Icons Scattered(Override icon = Override::NONE, Duration spawn = 1_s) {
    return {spawn, 0.8_s, 150, 20, icon};
}

Flight FlightOfAmount(const Cry& amount, bool isGift) {
    constexpr int MANY_CUBES = 15;
    auto [slot, value] = Cry::SelectSingle(amount);
    const Currency* currency = FindCurrency(SimulationOrigin::MainSimulation, slot);
    if (!currency) return {};
    if (currency->bank == Currency::Bank::OF_ENGINE) return {currency->type, Min(value, 10), Scattered()};
    if (currency->type != CurrencyType::PREMIUM || !isGift)
        return {currency->type, Min(value, 30), Arc(), currency->type == CurrencyType::ZEZ ? "pop" : nullptr};
    if (value < MANY_CUBES) return {currency->type, value, Arc(0.2_s)};
    return {currency->type, value, Arc(), "VaradodizPurchase"};
}

Flight FlightOf(const Grant& grant) {
    bool isGift = grant.reason == Grant::Reason::Gift;
    double few = std::min(grant.count, 10.0);
    auto stored = [&](Override icon, const char* sound) {
        return Flight{CurrencyType::SCI, isGift ? 45 : std::min(grant.count, 30.0),
                      Scattered(icon, isGift ? 1.4_s : 1_s), sound};
    };
    switch (grant.kind) {
        case Kind::Bank: return FlightOfAmount(grant.amount, isGift);
        case Kind::Logits:
            return {CurrencyType::SCI, isGift ? grant.count : few, Scattered(Override::LOGIT),
                    isGift ? "collect_logit" : nullptr};
        case Kind::LevelPoints: return {CurrencyType::LEVELPOINT, few, Arc()};
        case Kind::Shards: return {CurrencyType::SINGULARITY_SHARD, few, Arc()};
        case Kind::Mutagen: return stored(Override::MUTA, "MutagenBurst");
        case Kind::DarkMatter: return stored(Override::DARK, "payout_darkMatter");
        case Kind::EventScore:
        case Kind::Boxes: break;
    }
    return {};
}

// A box flies as itself, to the door of the simulation that opens it.
void ShowBox(const std::string& box, Vector2 start) {
    Override door = box == "gold" || box == "diamond" ? Override::GOLDGEODE
                    : box.starts_with("s2_")          ? Override::NEUTRONSTAR
                                                      : Override::YELLOWDWARF;
    UIPopupManager& popups = *ui().Popups;
    popups.ShowRewardIcon(PrizeShows::BoxIcon(box), start, popups.GetCurrencyTarget(CurrencyType::SCI, door));
}

}   // namespace

void GrantShow::OnCreate() {
    Grants::OnGranted.Connect(this, [this](const Grant& grant) { Show(grant); });
    Grants::OnShark.Connect(this, [](ItemInfo* shark) {
        if (shark && newLifeInProgress) return;   // the ocean shows it
        if (shark) return GameController::CenterMapOnItem(shark, true);
        ui().Popups->ShowCurrencyMessage(MakeReadableCry(Cry::MakeC(Grants::VARADODIZ_FOR_A_SHARK)), screen().Center(),
                                         CurrencyType::PREMIUM);
    });
}

void GrantShow::Show(const Grant& grant) {
    // In an event, a card announces the logits of a mission, and lets them fly when it closes.
    bool isAnnounced =
        grant.kind == Kind::Logits && grant.reason == Grant::Reason::Mission && GameScene::IsEventScene();
    if (grant.reason == Grant::Reason::Unseen || isAnnounced) return;
    Vector2 start = grant.origin.value_or(screen().Center());
    if (grant.kind == Kind::Boxes) return ShowBox(grant.box, start);
    if (grant.kind == Kind::Shards) GameController::CenterMapOnItem("k_real_singularity"_item.OrNull(), false);

    // A gift waits until the panel that it came from has left.
    Duration delay = grant.reason == Grant::Reason::Mission ? 0_s : 0.3_s;
    if (grant.reason == Grant::Reason::TimeSkipped) {
        CallLater(*this, delay, [amount = grant.amount, burst = grant.burst, start] {
            ui().Popups->CryExplosion(amount, start, std::min(burst.icons, MOST_ICONS), true,
                                      {burst.spawnDuration, burst.arcDuration, 200});
        }).InRealTime();
        return;
    }
    Flight flight = FlightOf(grant);
    if (flight.sound) AudioController::getSingleton().PlayOneOfMany(flight.sound);
    int count = int(Min(flight.count, MOST_ICONS).ToDouble());
    if (count < 1) return;
    CallLater(*this, delay, [=] {
        ui().Popups->CurrencyExplosion(flight.currency, count, start, flight.icons);
    }).InRealTime();
}

}   // namespace game
