/*
 * Hides a garden object until its item is bought for the first time, then has the event's
 * controller stage a reveal that calls back to show it. Init decides between an animator and a
 * plain object, shows what was revealed before and subscribes to first purchases. From then on
 * OnFirstBought leads through StartSequence to AnimationCallback, the two steps that the
 * extinction spawner replaces. The readers at the end build spawners from lines of the garden's
 * file and call Init last, since it relies on the finished fields.
 */
#include "events/garden/Spawner.h"

#include "core/Constants.h"
#include "engine/animation/Animator.h"
#include "engine/motion/Turns.h"
#include "engine/motion/Tween.h"
#include "engine/system/DataFile.h"
#include "events/garden/EventGarden.h"
#include "events/garden/SpawnEffect.h"
#include "events/rules/EventRun.h"
#include "events/scene/EventController.h"
#include "items/ItemInfo.h"
#include "presentation/audio/AudioController.h"
#include "tree/gardens/building/GardenLine.h"
#include "tree/gardens/building/Terrain.h"

using namespace engine;

namespace game {

static bool Brings(const ItemInfo& bought, const std::string& id, bool forceCutscene) {
    return bought.type == id || (forceCutscene && bought.category == CategoryType::UPGRADE);
}

// -- Showing the object

void LteSpawnController::Init() {
    if (!animator && !spawnObj && !object().Children().empty()) spawnObj = object().Child(0);
    if (animator) animator->keepsStateWhileDisabled = true;
    else if (!spawnObj) return LogWarning("SpawnObj is null for {}", object().name);
    else spawnObj->SetActive(false);
    if (ItemInfo::FindItem(itemID).didShowCutscene) ShowAtOnce();
    EventRun::OnFirstBought.Connect(this, [this](ItemInfo& item) { OnFirstBought(item); });
}

bool LteSpawnController::IsHidden() const { return !hideID.empty() && ItemInfo::FindItem(hideID).OwnsAnyAmountOf(); }

void LteSpawnController::ShowAtOnce() {
    // Set even if the object stays hidden, so that a later purchase doesn't start a reveal unless
    // forceCutscene is set.
    isShown = true;
    if (IsHidden()) return;
    if (animator) PlayAnimation();
    else spawnObj->SetActive(true);
}

void LteSpawnController::OnFirstBought(ItemInfo& item) {
    if (item.type == hideID && spawnObj) return spawnObj->SetActive(false);
    // A forced spawner passes again for each first purchase that fits; the others stop once they
    // have been shown.
    if (!Brings(item, itemID, forceCutscene) || (isShown && !forceCutscene)) return;
    if (Constants::SkipCutscenes) return ShowAtOnce();

    for (auto* handler : object().GetAllInChildren<INewLifeSequenceHandler>(Inactive::Include))
        handler->OnBeforeNewLifeSequence();
    if (auto* above = object().GetInParents<INewLifeSequenceHandler>(Inactive::Include))
        above->OnBeforeNewLifeSequence();
    // The callback may come after the spawner is gone, so it holds a Ref and checks it.
    auto appear = [self = Ref(this)] {
        if (self) self->AnimationCallback();
    };
    // False means that no sequence has begun to call back, so the object appears without a reveal.
    if (!StartSequence(item, appear)) ShowAtOnce();
}

bool LteSpawnController::StartSequence(ItemInfo& item, std::function<void()> onShown) {
    return EventController::instance->StartGenCR(item, std::move(onShown), yRot, forceCutscene);
}

void LteSpawnController::PlayAnimation() const { animator->Play(std::to_string(state), 1); }
void LteSpawnController::PlayDelayedAnimation() const { animator->Play(std::to_string(state), 0); }

void LteSpawnController::Appear() {
    // With an animator this jumps to the end of the clip; PlayDelayedAnimation below then starts
    // it from the beginning.
    ShowAtOnce();
    AudioController::getSingleton().PlaySfx("newLife"_sound);
    if (animator) return PlayDelayedAnimation();
    if (auto* effect = spawnObj->GetInChildren<LteSpawnEffect>(Inactive::Include)) effect->Play();
}

void LteSpawnController::AnimationCallback() {
    Appear();
    TriggerSpawnParticleSystems();
}

void LteSpawnController::TriggerSpawnParticleSystems() {
    if (!spawnObj || spawnObj->Children().empty()) return;
    SceneObject& sparks = Template::Find("NewLifeBornParticle").Make(object());
    sparks.SetPosition(spawnObj->Child(0).Position() + Y_AXIS);
    sparks.Destroy(4_s);
}

bool LteSpawnController_Extinct::StartSequence(ItemInfo& item, std::function<void()> onShown) {
    if (item.category != CategoryType::TROPHY) return LteSpawnController::StartSequence(item, std::move(onShown));
    EventController::instance->StartExtinctionCR(item, std::move(onShown), yRot);
    // Tells OnFirstBought that a reveal is under way, or it would show the object at once.
    return true;
}

void LteSpawnController_Extinct::AnimationCallback() {
    Appear();
    if (earth) earth->SetRotation(Euler(startRotation));
}

// -- Lines of the garden's file

namespace {

// "spawns ITEM [until ITEM] [forced] [yaw DEGREES] [state CLIPS NUMBER] [planet NAME X Y Z]"
void ReadWords(LteSpawnController& spawner, const DataNode& line) {
    auto* ofExtinction = dynamic_cast<LteSpawnController_Extinct*>(&spawner);
    for (size_t i = 2; i < line.Size(); ++i) {
        const std::string& word = line.Word(i);
        if (word == "until") {
            spawner.hideID = line.Word(++i);
        } else if (word == "forced") {
            spawner.forceCutscene = true;
        } else if (word == "yaw") {
            spawner.yRot = GardenLine::FloatAt(line, ++i);
        } else if (word == "state") {
            SceneObject& moved = *spawner.object().Parent();
            // The animator sits on the parent, so spawners beside each other share it; the clips
            // named here count only if there is none yet.
            spawner.animator = moved.Get<Animator>() ? moved.Get<Animator>() : &AddAnimator(moved, line.Word(i + 1));
            // Moves on to the number: with "state" at word 2, the clips are word 3 and the number
            // is word 4.
            spawner.state = line.Int(i += 2);
        } else if (word == "planet" && ofExtinction) {
            ofExtinction->earth = spawner.object().Parent()->FindDescendant(line.Word(i + 1));
            ofExtinction->startRotation = Vector3(line.Number(i + 2), line.Number(i + 3), line.Number(i + 4));
            i += 4;
        } else {
            line.Report(fmt::format("a spawner has no \"{}\"", word));
        }
    }
}

template <class Spawner>
void ReadSpawner(const GardenSite& site, const DataNode& line) {
    if (!GardenLine::ItemOf(line)) return;
    auto& spawner = site.object.AddChild("spawner of " + line.Word(1)).Add<Spawner>();
    spawner.itemID = line.Word(1);
    spawner.spawnObj = spawner.object().AddChild("life of " + line.Word(1));
    // Added before the parts are read, so that an "effect" line below finds this component and may
    // replace its times.
    spawner.spawnObj->template Add<LteSpawnEffect>([](LteSpawnEffect& effect) {
        effect.minTime = 1.5, effect.maxTime = 3;
        effect.minDelay = 0.4, effect.maxDelay = 1.2;
    });
    ReadGardenParts({*spawner.spawnObj, site.terrain}, line);
    // The camera looks from the side on which the figure stands, but never from behind: figures face the front.
    if (!spawner.spawnObj->Children().empty()) {
        Vector3 place = spawner.spawnObj->Child(0).Position();
        // With a radius of 10, a figure at x = 10 gives atan2(-10, 10), a yaw of -45 degrees; one
        // at x = 0 gives 0.
        spawner.yRot = glm::degrees(std::atan2(-place.x, site.terrain.radius));
    }
    // Comes after the computed heading, so that a "yaw" in the line wins.
    ReadWords(spawner, line);
    spawner.Init();
}

const RegisterGardenPart spawns("spawns", ReadSpawner<LteSpawnController>);
const RegisterGardenPart extinction("spawns_or_dies", ReadSpawner<LteSpawnController_Extinct>);

}   // namespace

}   // namespace game
