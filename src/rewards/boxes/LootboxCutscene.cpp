#include "rewards/boxes/LootboxCutscene.h"

#include "engine/figures/Lamplight.h"
#include "engine/motion/Turns.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/Mesh.h"
#include "items/ItemInfo.h"
#include "presentation/audio/AudioController.h"
#include "presentation/effects/motion/Shaker.h"
#include "rewards/boxes/BreakingShell.h"
#include "rewards/boxes/Geode.h"
#include "rewards/boxes/RewardReveal.h"
#include "rewards/rules/Reward.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

namespace {

constexpr Vector3 geodeOffset{2, 0, 3};
constexpr size_t GEODES_AHEAD = 3, GEODES_BEHIND = 2;
constexpr float FLOOR = -1.55f;
constexpr Color DARK = Color::Hex(0x070b14);
constexpr int RANK_THAT_MAY_SKIP = 25;

// The floor moves with the camera, and fades into the dark.
void AddFloor(SceneObject& rig, SceneObject& contents) {
    SceneObject& floor = rig.AddChild("floor");
    floor.SetPosition({0, FLOOR, 0});
    MeshRenderer& renderer = floor.Add<MeshRenderer>();
    renderer.mesh = MakeRing(0, 60);
    renderer.materials = {Material::Find("cave floor")};
    contents.Add<BoxCollider>([](BoxCollider& ground) {
        ground.center = {0, FLOOR - 5, 0};
        ground.size = {600, 10, 600};
        ground.takesPointer = false;
    });
}

void ShakeCamera(Camera& camera) { camera.Get<Shaker>()->Shake(30, 0.2f, 0.4f); }

}   // namespace

GeodeIconListUI& GeodeIconListUI::Add(SceneObject& parent) {
    SceneObject& row = AddRect(parent, "geode icons").PlaceAt(TOP, {0, -24}, {560, 80}).object();
    GridLayout& grid = row.Add<GridLayout>();
    grid.SetCellSize({34, 34});
    grid.SetSpacing(6);
    grid.SetAlignment(TOP);
    return row.Add<GeodeIconListUI>();
}

void GeodeIconListUI::Refresh(const std::vector<std::string>& ids, size_t opened) {
    object().SetActive(ids.size() > 1);
    size_t count = std::min(ids.size(), MaxIcons);
    Get<GridLayout>()->SetColumns(int(count > 13 ? (count + 1) / 2 : count));
    for (size_t i = 0; i < count; ++i) {
        if (i == object().Children().size())
            Look::AddIcon(Look::AddIcon(object(), Reward::Of(Reward::Kind::Lootbox).Icon(ids[i]), 34).object(),
                          FindSprite("ui/icons/check"), 22, Look::HIGHLIGHT);
        object().Child(i).Get<Image>()->SetAlpha(i < opened ? 0.3f : 1);
        object().Child(i).Child(0).SetActive(i < opened);
    }
}

void LootboxCutscene::Build(SceneObject& contents) {
    SceneObject& tripod = *cam->object().Parent();
    tripod.SetRotation(Euler({13, 0, 0}));
    tripod.SetPosition(tripod.Rotation() * tripod.Position() + Vector3(0, -0.2f, 0));
    cam->background = Camera::Background::Color;
    cam->backgroundColor = DARK;
    Surroundings& air = *cam->ownSurroundings;
    air.hasFog = true;
    air.fogColor = DARK;
    air.fogStart = 8;
    air.fogEnd = 19;
    keyLight = &AddKeyLight(contents, 0);
    keyLight->shadowReach = 8;
    AddFloor(Rig(), contents);

    Physics::gravity = Vector3(0, -9.8f, 0);
    Physics::isAutomatic = true;
    geodeContainer = &contents.AddChild("geodes");
    icons = &GeodeIconListUI::Add(object());
    AddGeodes(prize.id, prize.count);
    bool maySkip = ItemInfo::GetPrestigeRank() >= 1 || ItemInfo::GetCurrentRank() >= RANK_THAT_MAY_SKIP;
    ShowSkipButton(maySkip);
    ShowPrompt(maySkip ? "" : "d_tap");
}

void LootboxCutscene::AddGeodes(const std::string& id, int count) {
    ids.insert(ids.end(), size_t(count), id);
    Refresh();
}

void LootboxCutscene::Refresh() {
    icons->Refresh(ids, openedGeodes);
    while (geodes.size() < std::min(ids.size(), openedGeodes + 1 + GEODES_AHEAD)) {
        Geode& geode = Geode::Add(*geodeContainer, ids[geodes.size()]);
        geode.object().SetPosition(geodeOffset * float(geodes.size()));
        geodes.push_back(geode);
    }
    size_t inView = std::min(openedGeodes, ids.size() - 1);
    for (size_t i = 0; i + GEODES_BEHIND < inView; ++i)
        if (geodes[i]) geodes[i]->object().Destroy();
    keyLight->shadowCenter = geodes[inView]->object().WorldPosition();
}

void LootboxCutscene::TakeWaitingStones() {
    while (std::optional<PrizeQueue::Prize> stones = PrizeQueue::TakeWaitingBox("stone")) {
        prize.won.Add(stones->won);
        AddGeodes(stones->id, stones->count);
    }
}

// Whether a tap meets a geode whose turn hasn't come.
bool LootboxCutscene::IsOnWaitingGeode(const Ray& ray) const {
    auto isMet = [&](const Ref<Geode>& geode) { return geode->Shell().Meet(ray).has_value(); };
    return !isMet(geodes[openedGeodes]) && std::any_of(geodes.begin() + int(openedGeodes) + 1, geodes.end(), isMet);
}

void LootboxCutscene::OnBGClicked(std::optional<Ray> ray) {
    Geode* geode = CurrentGeode();
    if (!geode) return LogInfo("openedGeodes exceeds geodes.Count, aborting");
    if (ray && IsOnWaitingGeode(*ray)) return;
    ShowPrompt("");
    geode->HandleClick(ray);
    ShakeCamera(*cam);
    if (geode->WasOpened()) OnGeodeOpened();
}

void LootboxCutscene::OnGeodeOpened() {
    ++openedGeodes;
    PlayEssence();
    Refresh();
    if (GetRemainingGeodes() > 0) camTween = MoveTo(Rig(), geodeOffset * float(openedGeodes), 0.6_s).Ease(OutExpo);
}

void LootboxCutscene::PlayEssence() { essenceSound = AudioController::getSingleton().PlaySfx("GeodeEssence"_sound); }

// Geodes that aren't on the stage yet are opened without a show.
void LootboxCutscene::OnPressedSkip() {
    if (!CurrentGeode()) return;
    isSkipping = true;
    for (size_t i = openedGeodes; i < geodes.size(); ++i) geodes[i]->Open();
    ShakeCamera(*cam);
    PlayEssence();
    camTween = MoveTo(Rig(), geodes.back()->object().Position(), 0.6_s).Ease(OutExpo);
    openedGeodes = ids.size();
    icons->Refresh(ids, openedGeodes);
}

Routine LootboxCutscene::Perform() {
    while (GetRemainingGeodes() > 0) {
        TakeWaitingStones();
        co_await NextFrame{};
    }
    ShowSkipButton(false);
    geodes.back()->ShowEssence();
    co_await 1_s;
    if (isSkipping) {
        co_await CollectAllRewards(prize.won, int(ids.size()));
    } else {
        co_await Tap("cards_tap_to_collect");
        essenceSound.SetVolume(0.1f);
        co_await RevealRewards(prize.won, int(ids.size()));
    }
}

}   // namespace game
