/*
 * Turns the signals of Grants into icons that fly and sounds that play. It credits nothing. Show
 * drops the grants that are not to be seen, passes boxes to ShowBox, and asks FlightOf for the
 * number, the path and the sound of the rest, which LetFly sends off after a delay. Skipped time
 * and sharks have handlers of their own in OnCreate.
 */
#include "rewards/gifts/GrantShow.h"

#include "core/Currencies.h"
#include "core/GameController.h"
#include "core/GameScene.h"
#include "core/NewLife.h"
#include "engine/render/Screen.h"
#include "items/ItemLiterals.h"
#include "presentation/audio/AudioController.h"
#include "rewards/gifts/RewardFlight.h"
#include "rewards/rules/Grants.h"
#include "stores/shop/VaradodizShop.h"
#include "text/CurrencyTexts.h"
#include "ui/UIManager.h"
#include "ui/hud/HudBase.h"

namespace game {

using namespace engine;
using enum Reward::Kind;
using Override = UIPopupManager::OverrideType;

namespace {

constexpr int MOST_ICONS = 50;
constexpr Duration AFTER_THE_PANEL = 0.3_s;   // a gift waits until the panel that it came from has left

// How a grant looks and sounds.
struct Flight {
    // The wish before the cap: Show cuts it to MOST_ICONS and drops the fraction.
    BigNumber count;
    UIPopupManager::Icons icons;
    SoundId sound{};
};

UIPopupManager::Icons Arc(Duration spawn = 1_s) { return {spawn, 1_s, 200}; }
UIPopupManager::Icons Scattered(Duration spawn = 1_s) { return {spawn, 0.8_s, 150, 20}; }

// Engine currencies show at most 10 icons, and others at most 30 unless they are Varadodiz given
// as a gift. Such a gift asks for one icon apiece: 12 spawn within 0.2 s in silence, while 15 take
// 1 s and bring the sound.
Flight FlightIntoBank(const Grant& grant, bool isGift) {
    constexpr double MANY_CUBES = 15;
    const Reward& reward = Reward::Of(grant.kind);
    if (FindCurrency(SimulationOrigin::MainSimulation, reward.slot)->bank == Currency::Bank::OF_ENGINE)
        return {Min(grant.amount, 10), Scattered()};
    if (grant.kind != Varadodiz || !isGift)
        return {Min(grant.amount, 30), Arc(), grant.kind == Entropy ? "pop"_sound : SoundId()};
    if (grant.amount < MANY_CUBES) return {grant.amount, Arc(0.2_s)};
    return {grant.amount, Arc(), "VaradodizPurchase"_sound};
}

Flight FlightOf(const Grant& grant) {
    bool isGift = grant.reason == Grant::Reason::Gift;
    BigNumber few = Min(grant.amount, 10);
    // A gift shows 45 icons whatever its amount, so a gift of 3 Mutagen still looks like a burst.
    // Otherwise 3 Mutagen are 3 icons.
    auto kept = [&](SoundId sound) {
        return Flight{isGift ? 45 : Min(grant.amount, 30), Scattered(isGift ? 1.4_s : 1_s), sound};
    };
    // Banks are asked first, so the switch below sees only kinds that don't go into one.
    if (Reward::Of(grant.kind).GoesIntoBank()) return FlightIntoBank(grant, isGift);
    switch (grant.kind) {
        case Logits: return {isGift ? grant.amount : few, Scattered(), isGift ? "collect_logit"_sound : SoundId()};
        case LevelPoints:
        case Shards: return {few, Arc()};
        case Mutagen: return kept("MutagenBurst"_sound);
        case DarkMatter: return kept("payout_darkMatter"_sound);
        default: return {};   // the reward has a show of its own
    }
}

// What a mission pays comes from below the banks.
Vector2 StartOf(const Grant& grant) {
    // A known origin wins over the reason. Without a HUD, a mission falls back to the center like
    // the rest.
    if (grant.origin) return *grant.origin;
    return grant.reason == Grant::Reason::Mission && ui().hud ? ui().hud->GetTopBarPoint() : screen().Center();
}

// A box flies as itself, to the door of the simulation that opens it.
void ShowBox(const Grant& grant, Vector2 start) {
    std::string box = grant.BoxId();
    Override door = grant.kind == Geode      ? Override::GOLDGEODE
                    : box.starts_with("s2_") ? Override::NEUTRONSTAR
                                             : Override::YELLOWDWARF;
    UIPopupManager& popups = *ui().Popups;
    popups.ShowRewardIcon(Reward::Of(grant.kind).Icon(box), start, popups.GetCurrencyTarget(CurrencyType::SCI, door));
}

}   // namespace

void GrantShow::OnCreate() {
    Grants::OnGranted.Connect(this, [this](const Grant& grant) { Show(grant); });
    Grants::OnTimeSkipped.Connect(this, [this](const Cry& income, const Grants::Burst& burst) {
        CallLater(*this, AFTER_THE_PANEL, [income, burst] {
            // The center is read when the delay is over, so it fits the screen as it is then.
            ui().Popups->CryExplosion(income, burst.origin.value_or(screen().Center()),
                                      std::min(burst.icons, MOST_ICONS), true,
                                      {burst.spawnDuration, burst.arcDuration, 200});
        }).InRealTime();
    });
    Grants::OnShark.Connect(this, [this](ItemInfo* shark) {
        // Null means that the player got Varadodiz instead. There is no item to center on, so a
        // message appears at once.
        if (!shark) {
            ui().Popups->ShowCurrencyMessage(MakeReadableCry(Cry::MakeC(Grants::VARADODIZ_FOR_A_SHARK)),
                                             screen().Center(), CurrencyType::PREMIUM);
            return;
        }
        // The ocean hears of a shark after this component. If it shows the shark, the tree needn't.
        CallLater(*this, AFTER_THE_PANEL, [shark = Ref(shark)] {
            if (!newLifeInProgress) GameController::CenterMapOnItem(shark.Get(), true);
        }).InRealTime();
    });
}

void GrantShow::Show(const Grant& grant) {
    // In an event, a card announces the logits of a mission, and lets them fly when it closes.
    bool isAnnounced = grant.kind == Logits && grant.reason == Grant::Reason::Mission && GameScene::IsEventScene();
    if (grant.reason == Grant::Reason::Unseen || isAnnounced) return;
    Vector2 start = StartOf(grant);
    if (grant.kind == Geode || grant.kind == Star) {
        // The grant is copied, because the reference may be gone when the delay ends.
        CallLater(*this, grant.showsAfter, [grant, start] { ShowBox(grant, start); }).InRealTime();
        return;
    }
    if (grant.kind == Shards) GameController::CenterMapOnItem("k_real_singularity"_item.OrNull(), true);

    Flight flight = FlightOf(grant);
    // The sound starts at once, ahead of the icons, and also plays for Varadodiz that the next
    // check keeps from flying.
    if (flight.sound) AudioController::getSingleton().PlayOneOfMany(flight.sound);
    if (grant.kind == Varadodiz && !VaradodizShop::IsKnown()) return;   // they have no counter yet
    // The cap comes before the conversion, so that a huge BigNumber fits into an int. An amount of
    // 2.7 gives 2 icons, and 0.5 gives none.
    int count = int(Min(flight.count, MOST_ICONS).ToDouble());
    if (count < 1) return;
    Duration delay = grant.reason == Grant::Reason::Mission ? 0_s : AFTER_THE_PANEL;
    CallLater(*this, delay, [=, kind = grant.kind] { LetFly(kind, count, start, flight.icons); }).InRealTime();
}

}   // namespace game
