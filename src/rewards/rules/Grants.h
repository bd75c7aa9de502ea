#pragma once

#include "engine/base/Event.h"
#include "engine/base/Time.h"
#include "engine/base/Vector.h"
#include "rewards/rules/Reward.h"

namespace game {

class ItemInfo;

// One thing that the player is given.
struct Grant {
    // The reason for a grant decides how it is shown.
    enum class Reason { Gift, Mission, Unseen };
    // A place on the screen, in pixels; none for the place that is usual for the reason.
    using Origin = std::optional<engine::Vector2>;

    Reward::Kind kind = Reward::Kind::Varadodiz;
    BigNumber amount = 1;
    std::string id{};   // the id of a box or an item
    Reason reason = Reason::Gift;
    Origin origin{};
    std::string source{};            // what analytics calls the occasion
    engine::Duration showsAfter{};   // a box may wait until what came with it has flown

    // The box of a geode or star that is kept. Without an id the geode is a common one, and the star of the player's
    // series.
    std::string BoxId() const;
};

// How every prize is paid, whether a day, an achievement, a code or a mission brings it. Each function credits at once
// and asks for a save at the end of the frame, so that the caller's own mark of the claim is saved with it. What flies
// and sounds is up to whoever listens.
class Grants {
public:
    static void Give(const Grant& grant);
    static void GiveUnseen(Reward::Kind kind, BigNumber amount);   // the caller has a show of its own
    inline static engine::Event<const Grant&> OnGranted;

    // Gives what the player earns in so many minutes.
    static void GiveRewardOfTime(double mins, int explosionAmt, engine::Duration spawnDuration,
                                 engine::Duration arcDuration, Grant::Origin origin = {});
    struct Burst {
        int icons;
        engine::Duration spawnDuration, arcDuration;
        Grant::Origin origin;
    };
    inline static engine::Event<const Cry&, const Burst&> OnTimeSkipped;

    static void GiveDawinCube(int numGive, Grant::Origin origin = {});   // Varadodiz
    static void GiveMidStar(int numGive, Grant::Origin origin = {});

    // The next three show nothing. GiveDarkmatter pays the same as GiveDarkMatter, which lets icons fly; GiveScience
    // pays mutagen.
    static void GiveMoney(const Cry& money);
    static void GiveDarkmatter(double amount);
    static void GiveScience(double amount);

    // The boost and the time flux keep their own books, and listen.
    static void GiveIncomeBoost(double hours);
    static void InstantTimeFlux();
    inline static engine::Event<engine::Duration> OnIncomeBoost;
    inline static engine::Event<> OnFreeTimeFlux;

    // Gives the next shark that the player lacks. With all six owned it pays Varadodiz instead.
    static void GiveShark();
    static constexpr int VARADODIZ_FOR_A_SHARK = 15;
    inline static engine::Event<ItemInfo*> OnShark;   // null when Varadodiz were paid instead

    // From a late rank of the Beyond on, won stars are those of the second series.
    static std::string ResolveBoxId(std::string_view box);
    static std::string GetDayAnalyticsID(int day) { return "daily_reward_" + std::to_string(day); }

    // --- Called by nobody today

    static void GiveLogit(int numGive, Grant::Origin origin = {});
    static void GiveGoldGeode(int numGive, Grant::Origin origin = {});
    static void GiveMutagen(int numGive, Grant::Origin origin = {});
    static void GiveDarkMatter(int numGive, Grant::Origin origin = {});
};

}   // namespace game
