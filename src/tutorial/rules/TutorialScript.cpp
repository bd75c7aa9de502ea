#include "tutorial/rules/TutorialScript.h"

#include "core/FirstRunVariant.h"
#include "core/GameController.h"
#include "economy/Calculator.h"
#include "engine/base/EnumNames.h"
#include "engine/system/DataFile.h"
#include "engine/system/Resources.h"
#include "missions/rules/PrimaryMissionController.h"
#include "text/Localization.h"

using namespace engine;

namespace game {

// -- The start

bool TutorialStartRule::IsDue() const {
    bool isInView = !view || GameController::currentViewID == *view || (useFTUERadical_1 && variantStartsAnywhere);
    return flag && !HasStarted() && isInView && std::ranges::all_of(triggers, &Amount::IsOwned) &&
           !(isForFirstRun && Calculator::HasPrestigedMainSim());
}

bool TutorialStartRule::IsSkipped() const {
    return (isForFirstRun && Calculator::HasPrestigedMainSim()) || std::ranges::any_of(skips, &Amount::IsOwned);
}

void TutorialStartRule::SetFlag() const {
    if (flag && !HasStarted()) (*flag)->SetOwned(1);
}

int TutorialStartRule::FirstStep() const { return useFTUERadical_1 ? variantStep : 0; }

// -- Reading

namespace {

float FloatAt(const DataNode& line, size_t index) { return float(line.Number(index)); }

void ReadStart(const DataNode& line, TutorialScript& script) {
    const std::string& key = line.Key();
    TutorialStartRule& start = script.start;
    if (key == "name") script.analytics_name = line.Word(1);
    else if (key == "remote") script.remoteConfigName = line.Word(1);
    else if (key == "flag") start.flag = line.Word(1);
    else if (key == "trigger") start.triggers.push_back({line.Word(1), line.Number(2, 1)});
    else if (key == "skip") start.skips.push_back({line.Word(1), line.Number(2, 1)});
    else if (key == "unrebooted") start.isForFirstRun = true;
    else if (key == "view") start.view = line.Member<GameViewID>(1).value_or(GameViewID());
    else if (key == "delay") start.delay = Duration::Seconds(line.Number(1));
    else if (key == "without_service") start.waitsForService = false;
    else if (key == "variant_step") start.variantStep = line.Int(1);
    else if (key == "variant_anywhere") start.variantStartsAnywhere = true;
    else line.Report("a start has no such line");
}

TutorialOjective ReadOwned(const DataNode& line) {
    TutorialOjective objective{
        .type = TutorialObjectiveType::ItemInfoObj, .item = line.Word(1), .reqAmt = line.Number(2, 1), .line = &line};
    for (size_t i = 3; line.Has(i); i += 2) {
        if (line.Word(i) == "rank") objective.reqRank = line.Number(i + 1);
        else if (line.Word(i) == "dvar3") objective.reqDVar3 = line.Number(i + 1);
        else line.Report("after the amount comes \"rank\" or \"dvar3\"");
    }
    return objective;
}

TutorialOjective ReadAction(const DataNode& line) {
    TutorialOjective objective{.type = TutorialObjectiveType::ActionObj,
                               .tutAction = line.Member<TutorialAction>(1).value_or(TutorialAction()),
                               .line = &line};
    if (objective.tutAction == TutorialAction::CompleteMission) objective.missionIndex = line.Int(2);
    else objective.item = line.Word(2);
    return objective;
}

TutorialCurrency ReadGift(const DataNode& line) {
    TutorialCurrency gift{.currency = line.Member<CurrencyType>(1).value_or(CurrencyType()), .line = &line};
    if (line.Word(2) == "price_of") gift.priceOf = line.Word(3);
    else gift.amt = line.Number(2);
    return gift;
}

void ReadSetting(const DataNode& line, TutorialGameSettings& settings) {
    const std::string& key = line.Key();
    if (key == "lock") {
        for (size_t i = 1; line.Has(i); ++i)
            settings.locks.insert(line.Member<TutorialLock>(i).value_or(TutorialLock()));
    } else if (key == "focus") {
        settings.placeAtInstructions = {.pos = {FloatAt(line, 1), FloatAt(line, 2), FloatAt(line, 3)},
                                        .duration = FloatAt(line, 4),
                                        .instant = !line.Has(4),
                                        .overrideDefault = line.Word(5) == "anywhere"};
    } else if (key == "bounds") {
        settings.treeBounds = {FloatAt(line, 1), FloatAt(line, 2), FloatAt(line, 3), FloatAt(line, 4)};
    } else if (key == "give") settings.starterCurrency.push_back(ReadGift(line));
    else if (key == "zoom") settings.fovAmt = FloatAt(line, 1);
    else if (key == "hide_missions") settings.hideMissionsUI = true;
    else if (key == "collapse_card") settings.forceCollapseTooltip = true;
    else line.Report("a step has no such line");
}

TutorialStep ReadStep(const DataNode& head) {
    TutorialStep step{.stepName = head.Word(1)};
    for (const DataNode& line : head.Children()) {
        const std::string& key = line.Key();
        if (key == "owns") step.objectives.push_back(ReadOwned(line));
        else if (key == "wait") step.objectives.push_back(ReadAction(line));
        else if (key == "arrow")
            step.shownObjects.push_back(
                {line.Member<HintRow::Kind>(1).value_or(HintRow::Kind()), line.Word(2), line.Word(3), &line});
        else if (key == "tap" || key == "note")
            step.shownObjects.push_back(
                {line.Member<HintRow::Kind>(0).value_or(HintRow::Kind()), line.Word(2), line.Word(1), &line});
        else if (key == "do") step.onIntialize.push_back({line.Word(1), &line});
        else if (key == "finish") step.onFinish.push_back({line.Word(1), &line});
        else ReadSetting(line, step.settings);
    }
    return step;
}

}   // namespace

TutorialScript TutorialScript::Load(std::string_view name) {
    return Read(resources().Data(fmt::format("tutorials/{}", name)));
}

TutorialScript TutorialScript::Read(std::shared_ptr<const DataFile> file) {
    TutorialScript script;
    for (const DataNode& head : *file) {
        if (head.Key() == "start") {
            for (const DataNode& line : head.Children()) ReadStart(line, script);
        } else if (head.Key() == "step") {
            script.steps.push_back(ReadStep(head));
        } else if (head.Key() == "group" && (head.Word(1) == "A" || head.Word(1) == "B")) {
            for (const DataNode& step : head.Children())
                (head.Word(1) == "A" ? script.groupA : script.groupB).push_back(ReadStep(step));
        } else {
            head.Report("a tutorial has a start, steps, and the groups A and B");
        }
    }
    script.file = std::move(file);
    return script;
}

// -- The check

namespace {

using Operation = TutorialScript::Operation;

void CheckItem(const std::string& id, const DataNode& line) {
    if (!ItemInfo::FindItemOrNull(id)) line.Report(fmt::format("there is no item \"{}\"", id));
}

// `strongest` is the operation of the step that can do most to finish it.
void CheckObjective(const TutorialOjective& objective, Operation strongest) {
    using enum TutorialAction;
    const DataNode& line = *objective.line;
    TutorialAction action = objective.tutAction;
    if (objective.type == TutorialObjectiveType::ItemInfoObj || action == FocusOnItem ||
        action == EarnEnoughCurrencyForItem)
        CheckItem(objective.item.Id(), line);

    size_t missions = primaryMissions() ? primaryMissions()->Unit().AllMissions().size() : 0;
    if (action == CompleteMission && size_t(objective.missionIndex) >= missions)
        line.Report(fmt::format("there is no mission {}", objective.missionIndex));

    Operation needed = !objective.CanBeMet()  ? Operation::EndsStep
                       : action == ClosePopup ? Operation::ClosesPopup
                                              : Operation::Unknown;
    if (strongest < needed) line.Report("nothing can finish this step");
}

void CheckHint(const HintRow& hint, const std::function<bool(const std::string&)>& hasButton) {
    if (hint.IsAtTile() || (!hint.IsArrow() && !hint.target.empty())) CheckItem(hint.target, *hint.line);
    if (hint.kind == HintRow::Kind::Button && !hasButton(hint.target))
        hint.line->Report(fmt::format("there is no button \"{}\"", hint.target));
    if (!hint.term.empty() && !localization().Find(hint.term))
        hint.line->Report(fmt::format("there is no term \"{}\"", hint.term));
}

}   // namespace

void TutorialScript::Check(const std::function<Operation(const std::string&)>& operationNamed,
                           const std::function<bool(const std::string&)>& hasButton) const {
    auto strongestOf = [&](const std::vector<TutorialStep::Call>& calls) {
        Operation strongest = Operation::Unknown;
        for (const TutorialStep::Call& call : calls) {
            Operation operation = operationNamed(call.operation);
            if (operation == Operation::Unknown)
                call.line->Report(fmt::format("this tutorial has no operation \"{}\"", call.operation));
            strongest = std::max(strongest, operation);
        }
        return strongest;
    };

    for (const DataNode& head : *file) {
        if (head.Key() != "start") continue;
        for (const DataNode& line : head.Children())
            if (line.Key() == "flag" || line.Key() == "trigger" || line.Key() == "skip") CheckItem(line.Word(1), line);
    }
    for (const std::vector<TutorialStep>* list : {&steps, &groupA, &groupB}) {
        for (const TutorialStep& step : *list) {
            Operation strongest = strongestOf(step.onIntialize);
            strongestOf(step.onFinish);
            for (const TutorialOjective& objective : step.objectives) CheckObjective(objective, strongest);
            for (const HintRow& hint : step.shownObjects) CheckHint(hint, hasButton);
            for (const TutorialCurrency& gift : step.settings.starterCurrency)
                if (gift.priceOf) CheckItem(gift.priceOf->Id(), *gift.line);
        }
    }
}

}   // namespace game
