#pragma once

#include "core/Cry.h"
#include "engine/base/Event.h"
#include "engine/base/Time.h"
#include "engine/base/Vector.h"

namespace game {

class ItemInfo;

// One thing that the player is given.
struct Grant {
    enum class Kind {
        Bank,     // `amount`
        Logits,   // `count` of these and of all that follow
        LevelPoints,
        Shards,
        EventScore,
        Mutagen,      // kept for the dinosaurs
        DarkMatter,   // kept for the Beyond
        Boxes,        // geodes or stars of the kind `box`, kept until the player opens them
    };
    // Why it is given decides how it is shown.
    enum class Reason { Gift, TimeSkipped, Mission, Unseen };
    // A place on the screen, in pixels; none for the place that is usual for the reason.
    using Origin = std::optional<engine::Vector2>;
    struct Burst {
        int icons = 0;
        engine::Duration spawnDuration, arcDuration;
    };

    Kind kind = Kind::Bank;
    Cry amount;
    double count = 0;
    std::string box;
    Reason reason = Reason::Gift;
    Origin origin;
    Burst burst;   // of time that was skipped
};

// How every prize is paid, whether a day, an achievement, a code or a mission brings it. Each function credits at once
// and asks for a save at the end of the frame, so that the caller's own mark of the claim is saved with it. What flies
// and sounds is up to whoever listens.
class Grants {
public:
    static void Give(const Grant& grant);
    inline static engine::Event<const Grant&> OnGranted;

    // What the player earns in so many minutes.
    static void GiveRewardOfTime(double mins, int explosionAmt, engine::Duration spawnDuration,
                                 engine::Duration arcDuration, Grant::Origin origin = {});
    static void GiveMoney(const Cry& money);                             // without a show
    static void GiveDawinCube(int numGive, Grant::Origin origin = {});   // Varadodiz
    static void GiveLogit(int numGive, Grant::Origin origin = {});
    static void GiveGoldGeode(int numGive, Grant::Origin origin = {});
    static void GiveMidStar(int numGive, Grant::Origin origin = {});
    static void GiveMutagen(int numGive, Grant::Origin origin = {});
    static void GiveDarkMatter(int numGive, Grant::Origin origin = {});

    // Without a show: into the bank where that is their simulation's, and elsewhere kept for it.
    static void GiveDarkmatter(double amount);
    static void GiveScience(double amount);

    // The boost and the time flux keep their own books, and listen.
    static void GiveIncomeBoost(double hours);
    static void InstantTimeFlux();
    inline static engine::Event<engine::Duration> OnIncomeBoost;
    inline static engine::Event<> OnFreeTimeFlux;

    // The next shark that the player lacks. With all six owned it pays Varadodiz instead.
    static void GiveShark();
    static constexpr int VARADODIZ_FOR_A_SHARK = 15;
    inline static engine::Event<ItemInfo*> OnShark;   // null when it was Varadodiz

    // From a late rank of the Beyond on, won stars are those of the second series.
    static std::string ResolveBoxId(std::string_view box);
    static std::string GetDayAnalyticsID(int day) { return "daily_reward_" + std::to_string(day); }
};

}   // namespace game
