#include "text/TextDef.h"

#include "core/Constants.h"
#include "core/SimulationTraits.h"
#include "economy/TapIncome.h"
#include "text/CurrencyTexts.h"
#include "text/LocalizedUiText.h"

namespace game::TextDef {

using LocalizedUiText::Get;

std::string INTRO_MESSAGE() { return Get("ach_intro_1"); }
std::string ZEZ_TAP() { return "<b>" + Get("w_entropy_tap") + "</b>" + entropyText; }
std::string IDEA_TAP() { return "<b>" + Get("w_idea_tap") + "</b>" + ideaText; }
std::string W_OKAY() { return Get("w_ok"); }
std::string W_GOTIT() { return Get("w_gotit"); }
std::string PRESTIGE_1() { return Get("ach_postsing1"); }
std::string PRESTIGE_1_MSG2() { return Get("ach_postsing2"); }
std::string PRESTIGE_1_MSG3() { return Get("ach_postsing3"); }
std::string PRESTIGE_1_MSG4() { return Get("ach_postsing4"); }

std::string getBoostStatus(bool bankView) {
    if (bankView && TapIncome::doNanobotsTap) return nanobotTapOn;
    if (Constants::BOOST_PRODUCTION == 0) return "";
    const SimulationTraits::Boost& boost = RunningTraits().boost;
    return Constants::BOOST_PRODUCTION > 1 ? boost.overdriveSign : boost.sign;
}

}   // namespace game::TextDef
