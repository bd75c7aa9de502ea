/*
 * Builds the unborn child from a garden line and shows it as far along as the player's items say.
 * Bought items go through a waiting list into a reveal, whose callback plays a month's growth or
 * the birth. ShowMonth sets the state at a month's end, and the moves start from it and replay the
 * way there. `lastDisplayedMonth` ties this together: it sorts out items that bring nothing new
 * and decides which parts are visible.
 */
#include "events/fetus/UnbornChild.h"

#include "core/Constants.h"
#include "engine/animation/Animator.h"
#include "engine/figures/Figure.h"
#include "engine/motion/Curve.h"
#include "engine/motion/Turns.h"
#include "engine/render/Renderer.h"
#include "engine/system/DataFile.h"
#include "events/badges/BadgeCutscene.h"
#include "events/garden/EventGarden.h"
#include "events/rules/EventRun.h"
#include "events/scene/EventController.h"
#include "items/ItemInfo.h"
#include "tree/gardens/building/GardenLine.h"

using namespace engine;

namespace game {

namespace {

constexpr const char* CLIP = "Scene";
constexpr Duration SCALE_IN = 1_s, FLIP = 6_s, BIRTH_DROP = 6_s;

// Month 3 gives 1.3; no month yet (-1) gives 1, the same as month 0.
float ScaleOf(int month) { return 1 + 0.1f * float(std::max(month, 0)); }
Quaternion Turned(float part) { return Euler({0, 0, 180 * part}); }

}   // namespace

void LteFetusGrowthController::OnPrepareGarden() {
    if (!animator->HasState(CLIP)) LogWarning("Unlock animation Animator does not contain an animation clip.");
    int month = pregnancy.MonthReached();
    // Until the first month is owned, each preparation picks a new tone; from then on the saved
    // one stays.
    if (month < 0) BabySkin::PickTone();
    ShowMonth(month);
    cradle->SetActive(false);
    // A born child has nothing left to reveal, so the signals below aren't connected.
    if (pregnancy.IsBorn()) return ShowBorn();
    EventRun::OnFirstBought.Connect(this, [this](ItemInfo& item) { OnItemBought(item); });
    BadgeCutscene::OnCutsceneCompleted.Connect(this, [this] { RevealWaiting(); });
}

// -- At once

void LteFetusGrowthController::HoldAt(float frame) {
    currentAnimationFrame = frame;
    // Pose takes a share of the whole clip, so the last month's stop frame counts as its end.
    // `months` must not be empty here.
    if (animator->HasState(CLIP)) animator->Pose(CLIP, std::min(frame / pregnancy.months.back().stopFrame, 1.f));
    // One count starts at 0 and the other at 1: an object of month 4 appears once
    // `lastDisplayedMonth` is 3.
    for (const auto& [month, part] : monthObjects) part->SetActive(lastDisplayedMonth + 1 >= month);
    // A part with `shows` false is the reverse case: with frame 100 it is visible before 100 and
    // hidden from then on.
    for (const auto& [from, part, shows] : frameObjectToggles) part->SetActive((frame >= from) == shows);
}

void LteFetusGrowthController::FinishMoves() {
    for (Tween* move : {&growing, &turning, &sinking}) move->Finish();
}

void LteFetusGrowthController::ShowMonth(int month) {
    // Running moves are finished first, since they would write over the state set below.
    FinishMoves();
    // Must be set before HoldAt, which reads it to switch the objects of the months.
    lastDisplayedMonth = month;
    monthOneScaleRoot->SetActive(month >= 0);
    monthOneScaleRoot->SetScale(ScaleOf(month));
    monthNineFlipRoot->SetPosition(Y_AXIS * (month == pregnancy.LastMonth() ? monthNineHeightOffset : 0));
    monthNineFlipRoot->SetRotation(Turned(month == pregnancy.LastMonth()));
    HoldAt(pregnancy.months[size_t(std::max(month, 0))].stopFrame);
    skin.Show(month);
}

void LteFetusGrowthController::ShowBorn() {
    monthOneScaleRoot->SetActive(false);
    cradle->SetActive(true);
    if (SceneObject* child = cradle->FindDescendant("skin"))
        child->Get<MeshRenderer>()->tint = BabySkin::Tone().value_or(WHITE);
}

// -- Reveals

void LteFetusGrowthController::OnItemBought(ItemInfo& item) {
    int month = pregnancy.MonthOf(item.type);
    // An item that is no month gives -1 and drops out here, as `lastDisplayedMonth` is never
    // lower. The birth gives -1 too, so it is recognised by its id.
    if (item.type != pregnancy.birth && month <= lastDisplayedMonth) return;
    if (Constants::SkipCutscenes) return month < 0 ? ShowBorn() : ShowMonth(month);
    waiting.emplace_back(item);
    RevealWaiting();
}

void LteFetusGrowthController::RevealWaiting() {
    // An item leaves the list when StartGenCR returns true. The others stay for the next call,
    // after another purchase or a completed badge cutscene.
    std::erase_if(waiting, [this](const Ref<ItemInfo>& item) {
        auto onShown = [self = Ref(this), month = pregnancy.MonthOf(item->type)] {
            if (self) month < 0 ? self->BeginBirthDrop() : self->AnimationCallback(month);
        };
        return EventController::instance->StartGenCR(*item, onShown, yRot, false);
    });
}

void LteFetusGrowthController::AnimationCallback(int month) {
    // Checked again because a later month may have been shown while this one waited.
    if (month <= lastDisplayedMonth) return;
    ShowMonth(month);
    if (month > 0) return PlaySegment(month);
    // The first month has no earlier size to grow from, so the womb swells from nothing.
    monthOneScaleRoot->SetScale(0);
    growing = Drive(*this, SCALE_IN, [this](float t) {
                  monthOneScaleRoot->SetScale(Smooth(t));
                  skin.Show(0, t);
              }).InRealTime();
}

void LteFetusGrowthController::PlaySegment(int month) {
    // Needs a month of at least 1, because the scale starts from that of the month before.
    const Pregnancy::UnlockStage& segment = pregnancy.months[size_t(month)];
    float start = segment.startFrame, stop = segment.stopFrame;
    auto grow = [=, this](float t) {
        HoldAt(std::lerp(start, stop, t));
        monthOneScaleRoot->SetScale(std::lerp(ScaleOf(month - 1), ScaleOf(month), Smooth(t)));
        skin.Show(month, t);
    };
    // ShowMonth has just set the end of the month; this returns to its start before the tween's
    // first step.
    grow(0);
    // The playback runs at half speed: 100 frames take 100 / 25 / 0.5 = 8 seconds.
    growing = Drive(*this, Duration::Seconds((stop - start) / FRAMES_A_SECOND / PLAYBACK_SPEED), grow);
    if (month != pregnancy.LastMonth()) return;
    auto turn = [this](float t) { monthNineFlipRoot->SetRotation(Turned(Smooth(t))); };
    turn(0);
    turning = Drive(*this, FLIP, turn).InRealTime();
}

// The womb shrinks while the child sinks. When both are gone, the cradle appears.
void LteFetusGrowthController::BeginBirthDrop() {
    ShowMonth(pregnancy.LastMonth());
    sinking =
        Drive(*this, BIRTH_DROP,
              [this](float t) {
                  monthNineFlipRoot->SetPosition(Y_AXIS * (monthNineHeightOffset - birthDropDistance * Smooth(t)));
                  // The square makes the womb lag behind the child: when Smooth gives 0.5, the
                  // child has sunk half the way but the womb still has 75% of its size.
                  monthOneScaleRoot->SetScale(ScaleOf(pregnancy.LastMonth()) * (1 - Smooth(t) * Smooth(t)));
              })
            .InRealTime()
            .Then([this] {
                ShowBorn();
                // ShowBorn leaves the cradle at full size, so it is set to 0 before it pops up.
                cradle->SetScale(0);
                ScaleTo(*cradle, 1, 0.8_s).Ease(OutBack).InRealTime();
            });
}

// -- Lines of the garden's file

namespace {

using namespace GardenLine;

// Reads a line below "unborn"; docs/events.md explains these lines.
void ReadDetail(LteFetusGrowthController& growth, const GardenSite& site, const DataNode& line,
                std::vector<Ref<SceneObject>>& organs) {
    const std::string& key = line.Key();
    if (key == "birth") return void(growth.pregnancy.birth = line.Word(1));
    if (key == "month")
        return void(growth.pregnancy.months.push_back({line.Word(1), FloatAt(line, 2), FloatAt(line, 3)}));
    if (key == "cradle") return ReadGardenParts({*growth.cradle, site.terrain}, line);
    if (key == "with_month") {
        // The holder hangs on the garden and not on the womb, so it neither grows nor turns with
        // the child.
        SceneObject& holder = site.object.AddChild("month " + line.Word(1));
        growth.monthObjects.push_back({line.Int(1), holder});
        return ReadGardenParts({holder, site.terrain}, line);
    }
    // The remaining keys name a part of the child's figure, which therefore has to be added before
    // the details are read.
    SceneObject* part = growth.monthNineFlipRoot->FindDescendant(line.Word(1));
    if (!part) line.Report(fmt::format("the child has no part \"{}\"", line.Word(1)));
    else if (key == "organ") organs.emplace_back(part);
    else if (key == "from_month") growth.monthObjects.push_back({line.Int(2), part});
    else if (key == "from_frame" || key == "until_frame")
        growth.frameObjectToggles.push_back({FloatAt(line, 2), part, key == "from_frame"});
    else line.Report(fmt::format("the child has no \"{}\"", key));
}

// "unborn CHILD WOMB CLIPS LIFT SIZE YAW RAISED DROP"
const RegisterGardenPart unborn("unborn", [](const GardenSite& site, const DataNode& line) {
    if (!NamesModel(line, 1) || !NamesModel(line, 2)) return;
    auto& growth = site.object.AddChild("unborn").Add<LteFetusGrowthController>();
    growth.cradle = site.object.AddChild("cradle");
    growth.object().SetPosition(Y_AXIS * FloatAt(line, 4));
    growth.object().SetScale(FloatAt(line, 5));
    growth.monthNineHeightOffset = FloatAt(line, 7), growth.birthDropDistance = FloatAt(line, 8);

    growth.monthOneScaleRoot = growth.object().AddChild("womb");
    AddFigure(*growth.monthOneScaleRoot, line.Word(2));
    growth.monthNineFlipRoot = growth.monthOneScaleRoot->AddChild("child");
    SceneObject& baby = AddFigure(*growth.monthNineFlipRoot, line.Word(1));
    baby.SetRotation(Euler({0, FloatAt(line, 6), 0}));
    growth.animator = AddAnimator(baby, line.Word(3));
    // The clip doesn't run by itself; HoldAt sets each pose. That also happens while the womb is
    // inactive, so the state has to outlast this.
    growth.animator->speed = 0;
    growth.animator->keepsStateWhileDisabled = true;

    std::vector<Ref<SceneObject>> organs;
    for (const DataNode& detail : line.Children()) ReadDetail(growth, site, detail, organs);
    // Has to come before OnPrepareGarden, which reads the first and last month.
    if (growth.pregnancy.months.empty()) return line.Report("it has no months");
    // Waits for the details, because they say which parts are organs.
    growth.skin.Cover(baby, organs);
    growth.OnPrepareGarden();
});

}   // namespace

}   // namespace game
