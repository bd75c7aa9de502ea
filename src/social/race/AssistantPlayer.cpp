/*
 * Shows the runners of a race as avatars that glide to places beside the tiles of their items.
 * RaceAvatars only notes that the runners have changed; on a later frame FollowRunners creates,
 * refreshes or destroys avatars, matched by player id. RefreshView hands an avatar its runner's
 * data, which SetAvatar and ShowState turn into picture, figure, scale and motion. Move runs on
 * every frame for active avatars, and asks RaceAvatars for a free place when the item changes. The
 * places already chosen by the others are what keeps them apart.
 */
#include "social/race/AssistantPlayer.h"

#include "core/GameController.h"
#include "engine/base/RandomPlaces.h"
#include "engine/motion/Turns.h"
#include "engine/physics/Collider.h"
#include "engine/render/Renderer.h"
#include "items/ItemLiterals.h"
#include "items/ItemSorting.h"
#include "presentation/audio/AudioController.h"
#include "presentation/effects/materials/RealityMarble.h"
#include "presentation/effects/motion/NoiseAround.h"
#include "presentation/figures/IconEffect.h"
#include "social/profile/AvatarFigure.h"
#include "social/profile/ProfilePanels.h"
#include "social/rules/profile/HighScore.h"
#include "social/rules/profile/OwnProfile.h"
#include "social/rules/profile/PlayerNames.h"
#include "social/rules/profile/ProfileIconManager.h"
#include "text/LocalizedUiText.h"
#include "tree/camera/CameraHandler.h"
#include "tree/cards/UITooltipToggle.h"
#include "tree/hud/Hud.h"
#include "tree/nodes/NodeBase.h"
#include "tree/nodes/NodeLabels.h"
#include "tree/nodes/SunTile.h"
#include "tree/nodes/TileState.h"
#include "tree/views/GameViewTechTree.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"

namespace game {

using namespace engine;
using enum Activity::AVATAR_ACTIVE_STATE;

namespace {

// This is about 4.64 long, a little more than TILE_ROOM, so the first place tried already clears
// the tile that it belongs to.
constexpr Vector3 BESIDE_NODE{-4.5f, 1, -0.5f};
constexpr float SIZE = 2;        // the marble's size, before its state scales it
constexpr float SPEED = 1;       // the part of the way that it would cover in a second
constexpr float TILE_ROOM = 4;   // the distance from a tile's middle that clears its name and price
constexpr float NEAR = 0.1f, FAR = 100;

// A negative rank stands for someone who is only followed. Rank 1 is yellow and 2 to 5 are cyan; 0
// and anything from 6 on get no colour tag and keep the label's own colour.
std::string RankText(int rank) {
    if (rank < 0) return LocalizedUiText::Get("a_following");
    const char* color = rank == 1 ? "<color=yellow>" : rank > 1 && rank <= 5 ? "<color=#00FFFF>" : "";
    return fmt::format("{}#{}", color, rank);
}

// The suns count, too: a marker over one would take the taps that are meant for it.
bool IsClearOfTiles(const Vector3& place) {
    auto isNear = [&](const SceneObject& tile) { return glm::distance(tile.WorldPosition(), place) < TILE_ROOM; };
    const GameView* tree = GameController::GetView(GameViewID::TREE);
    for (const SunTile* sun : tree ? tree->object().GetAllInChildren<SunTile>() : std::vector<SunTile*>())
        if (isNear(sun->object())) return false;
    // Items without a tile and tiles still hidden take no room. A tile may therefore appear on a
    // place that was free when it was chosen, which is why RefreshView asks again.
    return std::ranges::none_of(ItemInfo::items(), [&](const auto& entry) {
        const ItemInfo& item = *entry.second;
        return item.lifeTile && TileStateOf(item) != TileState::Hidden && isNear(item.lifeTile->object());
    });
}

// Whether a part of the HUD covers the place, as the camera sees the tree now.
bool IsUnderHud(const Vector3& place) {
    const Hud* hud = dynamic_cast<Hud*>(ui().hud.Get());
    // The HUD's places are compared only while the tree is the current view; otherwise nothing
    // counts as covered.
    if (!hud || GameController::currentViewID != GameViewID::TREE) return false;
    const Camera& eye = GameController::camHandler->cam();
    // The marble is taken as a box that reaches SIZE / 2, so one unit, from its middle along each
    // axis. Two opposite corners, projected to the screen, give its area there.
    Rect body{Vector2(eye.WorldToScreen(place - Vector3(SIZE / 2))),
              Vector2(eye.WorldToScreen(place + Vector3(SIZE / 2)))};
    auto isCovered = [&](const Rect& part) { return part.Overlaps(body); };
    // A middle outside the world area is enough to refuse the place, even if no single part of the
    // HUD overlaps the box.
    return !hud->WorldArea().Contains(body.Center()) || isCovered(hud->tabs->AreaOnScreen()) ||
           std::ranges::any_of(hud->CoveredPlaces(), isCovered);
}

ItemCard CardOf(const Runner& runner) {
    const PlayerProfile& profile = runner.friendInfo.Profile;
    MultiplayerController::Standing standing = MultiplayerController::StandingOf(runner);
    auto color = [&](const char* stat, const std::optional<Color>& posted) {
        // For the player, the colour in their own profile comes before the one posted with the
        // runner. Friends have only the posted one, which may be absent.
        std::optional<int> own = HighScore::isPlayer(profile.PlayerId) ? OwnProfile::ColorValue(stat) : std::nullopt;
        return own ? ProfileColor(*own) : posted;
    };
    return DescribePlayer({.name = PlayerNames::Cut(profile.DisplayName),
                           .id = profile.PlayerId,
                           .avatar = ProfileIconManager::GetIcon(profile.AvatarUrl),
                           .score = standing.score,
                           .level = standing.challengeLevel,
                           .status = Activity::GetActiveStatusString(runner.lastactive_timestamp),
                           .colorMain = color(OwnProfile::STAT_COLOR_MAIN, runner.colorMain),
                           .colorAlt = color(OwnProfile::STAT_COLOR_ALT, runner.colorAlt)});
}

}   // namespace

void AssistantPlayer::OnCreate() {
    // The collider sits on the root, while the noise is added to the body below it. Its radius is
    // 0.9, slightly less than half the marble's size.
    object().Add<CircleCollider>().radius = SIZE * 0.45f;
    SceneObject& body = object().AddChild("body");
    noise = &body.Add<NoiseAround>([](NoiseAround& made) { made.dist = 0.4f; });
    holder = &body.AddChild("holder");
    marble = &RealityMarble_SpriteLoader::AddTo(*holder, ProfileIconManager::GetIcon(""), SIZE, Color::Hex(0x24465e));
    marble->lerpRate = 0;
    marble->Init();
    activeRing = &NodeRing::AddTo(holder->AddChild("playing"));
    activeRing->SetLook({.radius = SIZE * 0.56f, .width = 0.07f, .track = Look::AFFORDABLE});
    labels = &NodeLabels::AddTo(body);

    extra = &body.AddChild("crown");
    extra->SetPosition({0, SIZE * 0.55f, 0});
    SpriteRenderer& crown = extra->Add<SpriteRenderer>();
    crown.SetSprite(FindSprite("ui/boards/complete"));
    crown.SetSize(Vector2(0.7f));
    crown.order = labels->order;
}

void AssistantPlayer::RefreshView(const Runner& runner) {
    const PlayerProfile& profile = runner.friendInfo.Profile;
    bool isPlayer = HighScore::isPlayer(playerId);
    // The player's own avatar stays visible even without a position in the event; a friend's is
    // hidden. The return below then leaves everything else as it was until a refresh finds the
    // avatar active again.
    object().SetActive(isPlayer || !runner.hasNoEventPosition);
    if (!object().IsActive()) return;
    // A runner without an item doesn't clear the last one, so the avatar stays where it was
    // heading.
    if (runner.desireItem) desireItem = runner.desireItem;
    // Forgetting the previous item makes the next Move choose a new place for the same item. The
    // target itself is kept, so that the avatar glides there instead of jumping as on its first
    // move.
    if (target && !IsClearOfTiles(*target)) _previousItem = nullptr;   // a tile has appeared there
    SetAvatar(profile.AvatarUrl);

    // The total must be above 0, or a leader with 0 of 0 missions would wear the crown.
    bool isChampion = runner.rank == 1 && runner.mission_total > 0 && runner.mission_collect >= runner.mission_total;
    int language = localization().Version();
    if (std::tie(shown.name, shown.rank, shown.language, shown.state, shown.isChampion) ==
        std::tie(profile.DisplayName, runner.rank, language, runner.active_state, isChampion))
        return;
    // This has to come before ShowState, which reads the state from here.
    shown = {profile.DisplayName, runner.rank, language, runner.active_state, isChampion};
    object().name = "AssistantPlayer_" + PlayerNames::Cut(profile.DisplayName);
    extra->SetActive(isChampion);
    // The backing takes 0.7 of this: 0.63 while playing, 0.21 asleep and 0.42 otherwise.
    float opacity = shown.state == PLAYING ? 0.9f : shown.state == SLEEP ? 0.3f : 0.6f;
    std::string name = PlayerNames::Shown(shown.name, playerId);
    Color backing = Look::NIGHT.WithAlpha(0.7f * opacity);
    labels->SetPills({{{0, -1.1f}, name, (isPlayer ? Look::ENTROPY : Look::TEXT).WithAlpha(opacity), backing},
                      {{0, -1.6f}, RankText(runner.rank), WHITE.WithAlpha(opacity)}});
    ShowState();
}

void AssistantPlayer::SetAvatar(const std::string& url) {
    // curUrl has no value at first, so even an empty address gets through once and sets up the
    // marble.
    if (curUrl == url) return;
    curUrl = url;
    Template figure = AvatarFigure(url);
    marble->ChangeSprite(ProfileIconManager::GetIcon(url));
    // Marble and figure exclude each other: the marble is shown only if the address yields no
    // figure.
    marble->object().SetActive(!figure);
    if (avatarObject) std::exchange(avatarObject, nullptr)->Destroy();
    if (figure) {
        avatarObject = figure.Make(*holder);
        avatarObject->SetRotation(Euler({0, 120, 0}));
        avatarObject->SetScale(SIZE * 1.15f);
    }
    // Scale, noise and ring depend on whether there is a figure, so they are worked out again even
    // if the state is the same.
    ShowState();
}

void AssistantPlayer::ShowState() {
    bool isPlaying = shown.state == PLAYING, isAwake = isPlaying || shown.state == AFK;
    // A playing figure gets 0.8, a playing marble 0.7, anyone AFK 0.7 and the rest 0.6.
    holder->SetScale(isPlaying && avatarObject ? 0.8f : isAwake ? 0.7f : 0.6f);
    // When AFK, a marble still drifts slowly but a figure stands still. Without being awake,
    // neither moves.
    noise->speed = isPlaying ? 0.5f : isAwake && !avatarObject ? 0.1f : 0;
    marble->SetDisableness(isAwake ? 0 : 0.8f);
    IconEffect* effect = avatarObject ? avatarObject->Get<IconEffect>() : nullptr;
    if (effect) effect->SetActiveEffect(isPlaying);
    // The ring marks a playing avatar only where no IconEffect does so already.
    activeRing->object().SetActive(isPlaying && !effect);
}

void AssistantPlayer::Move(float seconds) {
    // Without an item that has a tile, the cheapest node serves as the goal. If that has no tile
    // either, the avatar stays put.
    if (!desireItem || !desireItem->lifeTile) desireItem = FindLeastExpensiveNode();
    if (!desireItem || !desireItem->lifeTile) return;
    // This is read before the target is set below; afterwards the first move could no longer be
    // told apart.
    bool isFirst = !target;
    if (desireItem.Get() != _previousItem.Get()) {
        target = avatars->FreePlaceBeside(desireItem->lifeTile->object().WorldPosition(), *this);
        _previousItem = desireItem;
    }
    // There is a target by now: the item isn't null here, and it equals the previous one only
    // after a place was chosen for it.
    Vector3 way = *target - object().Position();
    float dist = glm::length(way);
    if (dist <= NEAR) return;
    // Each step covers a share of the way that is left, so the avatar slows as it arrives: 10
    // units away, a frame of 0.02 seconds moves it 0.2. The cap at 1 keeps a long frame from
    // overshooting. The first move, and any way longer than FAR, is made in one jump.
    object().SetPosition(object().Position() + way * (isFirst || dist > FAR ? 1 : std::min(SPEED * seconds, 1.f)));
}

void AssistantPlayer::OnPointerClick(PointerEvent& event) {
    const Runner* runner = MultiplayerController::GetPlayerAssistant(playerId);
    if (!event.IsPrimary() || !runner) return;
    // The second tap opens the card only while the tree still shows a player's text. If something
    // else was looked at in between, the tap counts as a first one again.
    if (avatars->currentSelected == this && GameViewTechTree::CurrentInfo() == "item_player_text"_item.OrNull())
        return ProfilePanels::ShowPlayerProfile(playerId);
    avatars->currentSelected = this;
    if (auto* hud = dynamic_cast<Hud*>(ui().hud.Get())) hud->Tooltips->SetPlayerProfileTooltip(CardOf(*runner));
    AudioController::getSingleton().PlaySfx("avatarPlayerTap"_sound);
    PressMarbleEffect();
}

// The picture sinks into the glass, and comes up again.
void AssistantPlayer::PressMarbleEffect() {
    if (shown.state == SLEEP) return;
    sweeping = Drive(*this, 4_s, [this](float t) { marble->SetFocalPoint(std::lerp(0.3f, 1.f, t)); }).Ease(OutQuad);
}

// -- All avatars

void RaceAvatars::OnCreate() {
    // The event only sets a mark, so several updates between two frames cost one pass over the
    // runners.
    MultiplayerController::OnUpdated.Connect(this, [this] { isStale = true; });
}

void RaceAvatars::OnFrame() {
    // The first eight frames only count down, and the runners are followed from the ninth on. The
    // mark starts out set, so that pass needs no event.
    if (framesUntilHudStands > 0) --framesUntilHudStands;
    else if (std::exchange(isStale, false)) FollowRunners();
    for (const Ref<AssistantPlayer>& avatar : assistants) {
        if (avatar->IsActive()) avatar->Move(float(clocks().DeltaTime()));
    }
}

void RaceAvatars::FollowRunners() {
    std::vector<Ref<AssistantPlayer>> kept;
    for (const Runner& runner : MultiplayerController::assistants()) {
        AssistantPlayer* avatar = Of(runner.friendInfo.FriendId);
        if (!avatar) {
            avatar = &object().AddChild("AssistantPlayer_").Add<AssistantPlayer>();
            // Id and owner are set before RefreshView, which compares the id with the player's
            // own.
            avatar->playerId = runner.friendInfo.FriendId;
            avatar->avatars = this;
        }
        avatar->RefreshView(runner);
        kept.push_back(avatar);
    }
    // The old list is still whole here, so avatars whose runner has gone can be found and
    // destroyed before it is replaced.
    for (const Ref<AssistantPlayer>& avatar : assistants) {
        if (!MultiplayerController::GetPlayerAssistant(avatar->playerId)) avatar->object().Destroy();
    }
    assistants = std::move(kept);
}

AssistantPlayer* RaceAvatars::Of(std::string_view playerId) const {
    auto found = std::ranges::find_if(assistants,
                                      [&](const Ref<AssistantPlayer>& avatar) { return avatar->playerId == playerId; });
    return found == assistants.end() ? nullptr : found->Get();
}

bool RaceAvatars::IsFree(const Vector3& place, const AssistantPlayer& asker) const {
    return std::ranges::none_of(assistants, [&](const Ref<AssistantPlayer>& other) {
        // Targets are compared, not present positions, so two avatars on their way can't settle on
        // the same spot. The asker is left out, or its own old target would block places near it.
        return other.Get() != &asker && other->IsActive() && other->Target() &&
               glm::distance(*other->Target(), place) < AssistantPlayer::reqDist;
    });
}

// Tries twenty places in growing rings, and takes the last one however it is.
Vector3 RaceAvatars::FreePlaceBeside(const Vector3& tile, const AssistantPlayer& asker) const {
    Vector3 wanted = tile + BESIDE_NODE, place = wanted;
    auto isGood = [&] { return IsClearOfTiles(place) && IsFree(place, asker) && !IsUnderHud(place); };
    // The offset's factor grows from 2.97 on the first try to 8.1 on the twentieth. The loop ends
    // before that last place is tested.
    for (int tries = 1; tries <= 20 && !isGood(); ++tries)
        place = wanted + DirectionOf(RandomInDisc()) * 2.7f * (1 + 0.1f * float(tries));
    return place;
}

}   // namespace game
