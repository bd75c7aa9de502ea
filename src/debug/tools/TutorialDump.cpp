#include "debug/tools/TutorialDump.h"

#include "core/GameController.h"
#include "core/PlayerPrefsUtil.h"
#include "economy/Calculator.h"
#include "engine/base/ClassName.h"
#include "items/ItemLiterals.h"
#include "save/SaveTexts.h"
#include "tree/views/WorldTouchHandler.h"
#include "tutorial/guides/BeyondTutorials.h"
#include "tutorial/main/LaterTutorials.h"
#include "tutorial/main/RebootTutorials.h"
#include "tutorial/steps/Tutorial_Manager.h"

using namespace engine;

namespace game {

namespace {

std::string SceneLine(const Tutorial_Manager* manager) {
    std::string line = fmt::format("scene={} view={} prestiged={}", world().Active().Name(),
                                   NameOf(*GameController::currentViewID), SaveText(Calculator::HasPrestigedMainSim()));
    if (!manager) return line + " manager=none";
    return line + fmt::format(" inTutorial={} blockNodeInput={} blockWorldTouchInput={} listCount={}",
                              SaveText(manager->inTutorial()), SaveText(Tutorial_Manager::blockNodeInput),
                              SaveText(bool(WorldTouchHandler::blockWorldTouchInput)), manager->tutorialList.size());
}

std::string TutorialLine(Tutorial& tutorial, const Tutorial_Manager* manager) {
    bool isListed = manager && std::ranges::count(manager->tutorialList, Ref(tutorial)) > 0;
    return fmt::format("{} ({}) analytics='{}' inList={} goActive={} init={} active={} step={}/{} '{}' {}",
                       ClassName(typeid(tutorial)), tutorial.object().name, tutorial.script.analytics_name,
                       SaveText(isListed), SaveText(tutorial.object().IsActiveInScene()),
                       SaveText(tutorial.isInitialized), SaveText(tutorial.thisTutorialActive), tutorial.stepIndex,
                       tutorial.Steps().size(), tutorial.currentStep ? tutorial.currentStep->stepName : "-",
                       TutorialStartedFlags(tutorial));
}

std::string DispatchLine(const Beyond_Dispatch_Tutorial& tutorial) {
    return fmt::format(
        "Beyond_Dispatch_Tutorial state={} inTutorial={} pref={} stat_dispatch_complete.maxLevelReached={}",
        NameOf(tutorial.currentState), SaveText(tutorial.inTutorial),
        PlayerPrefsUtil::GetInt(Beyond_Dispatch_Tutorial::tutorial_key, -1),
        "stat_dispatch_complete"_item->maxLevelReached);
}

std::string PreferenceLine() {
    std::string line = "preferences";
    for (const char* key : {"ValueTut", "LogitTutorialShown", "SimScoreTutorial", "news_tutorkey", "UI_Display"})
        line +=
            fmt::format(" {}={}", key, PlayerPrefsUtil::HasKey(key) ? SaveText(PlayerPrefsUtil::GetInt(key)) : "unset");
    return line;
}

}   // namespace

void LogTutorialState() {
    auto log = [](const std::string& line) { LogInfo("[TutorialState] {}", line); };
    const Tutorial_Manager* manager = Tutorial_Manager::instance.Get();
    log(SceneLine(manager));
    for (const auto& scene : world().Scenes()) {
        for (const auto& object : scene->Objects()) {
            for (Tutorial* tutorial : object->GetAllInChildren<Tutorial>(Inactive::Include))
                log(TutorialLine(*tutorial, manager));
        }
    }
    if (Beyond_Dispatch_Tutorial::instance) log(DispatchLine(*Beyond_Dispatch_Tutorial::instance));
    log(PreferenceLine());
}

std::string TutorialStartedFlags(const Tutorial& tutorial) {
    std::vector<std::string> flags;
    if (tutorial.script.start.flag) flags.push_back(tutorial.script.start.flag->Id());
    // These two tutorials keep a flag that their script doesn't name.
    if (dynamic_cast<const First_Nanobot_Tutorial*>(&tutorial)) flags.push_back("stat_nanobot_tutorial_ready"_id);
    if (dynamic_cast<const Main_Tutorial_EventIntro*>(&tutorial)) flags.push_back("ftue_eventintro_tut_started"_id);
    for (std::string& flag : flags) {
        const ItemInfo* item = ItemInfo::FindItemOrNull(flag);
        flag += "=" + (item ? SaveText(item->owned()) : "missing");
    }
    return flags.empty() ? "flag=unmapped" : fmt::format("{}", fmt::join(flags, " "));
}

}   // namespace game
