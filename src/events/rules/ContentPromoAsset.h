#pragma once

#include "engine/base/Time.h"
#include "events/rules/PromoDates.h"

namespace engine {
class DataFile;
}

namespace game {

// "Starts in 2d 3h"; for what is more than a month away, only "Coming soon".
constexpr double LONGEST_COUNTDOWN = 3'000'000;
std::string CountdownText(double seconds);

// A banner among the events that tells of something else: a part of the tree, another simulation, a web page. The head
// of content/events/promotions.txt says how they are written.
struct ContentPromoAsset {
    enum class ReleaseTimerType {
        None,
        Countdown,
        Display,
        Custom_String,
        Live_OR_ComingSoon,
        Run_Dates,
        Countdown_To_End
    };

    std::string promoName;                            // a press goes by this name
    std::string title{}, subtitle{}, description{};   // terms, or plain words
    std::string bannerImage{};
    int sortingOrder = 0;
    bool hide = false;

    // A press does the first of these things that the banner has. Only the main simulation has the tree.
    bool hasExplorationPanel = false;
    std::string itemId{}, comingSoonNodeID{};
    std::optional<std::string> URL{};

    ReleaseTimerType releaseTimerType = ReleaseTimerType::None;
    std::optional<engine::TimePoint> releaseDate{}, endDate{};   // none if the date can't be read
    std::string customText{};                                    // the term of a text
    Utility::ReleaseTimerDisplay displayType{};
    bool alwaysDisplayYear = false, live = false;

    std::string TimeLine(engine::TimePoint now, bool onBanner) const;
    std::string GlitchId() const;   // the glitch that stands for the item while that is locked; "" if there is none

    // The banners that aren't hidden, the highest order first.
    static std::vector<ContentPromoAsset> Read(const engine::DataFile& file);
    static std::vector<ContentPromoAsset> LoadAll();
};

}   // namespace game
