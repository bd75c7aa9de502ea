/*
 * Shows the state of the current event in three places and leads into it: at a rock and a door on
 * the tree, on a button of the HUD, and in the icon of the explorations tab. The door, the button
 * and the icon each ask LteServer again at a fixed interval and redraw. Cracking the rock leads to
 * the tutorial or, without one, to the offer to enter, with isTutorialTriggered carrying the
 * decision from one step to the other. On the HUD a waiting prize goes before the event, in the
 * look as in the click.
 */
#include "events/hub/EventDoors.h"

#include "core/SoundId.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/figures/Figure.h"
#include "events/hub/EventEntry.h"
#include "items/ItemLiterals.h"
#include "save/SaveSystem.h"
#include "simulations/hub/Doors.h"
#include "simulations/hub/TappedRock.h"
#include "simulations/nodes/RankMedal.h"
#include "simulations/rules/Worlds.h"
#include "text/LocalizedUiText.h"
#include "tree/hud/Hud.h"
#include "tree/nodes/NodeClicker.h"
#include "tree/nodes/NodeLabels.h"
#include "tree/nodes/TileFace.h"
#include "tutorial/main/LaterTutorials.h"
#include "tutorial/steps/Tutorial_Manager.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"
#include "ui/kit/Refresher.h"

using namespace engine;

namespace game {

using enum LteServer::EventServerState;
using LocalizedUiText::Format;
namespace Texts = LocalizedUiText;

namespace {

constexpr Duration LOOK_EVERY = 0.25_s;

bool IsScheduled() { return LteServer::state() == ACTIVE || LteServer::state() == PROMO; }
// The loaded data may be null, so code that reads them asks this first or checks them itself.
bool CanBeJoined() { return LteServer::loadedData() && !LteServer::NeedsUpdate(); }
const Sprite* CurrentSign() {
    return FindSprite(CanBeJoined() ? LteServer::loadedData()->spriteURL : "sprites/uiNobake/cloudLoad");
}

// Testers see which schedule they follow.
const char* ScheduleSuffix() {
    std::string key = LteServer::LTE_ACTIVE_EVENT_KEY();
    return key == LteServer::DEBUG_LTE_EVENT_KEY ? "-A" : key == LteServer::BETA_LTE_EVENT_KEY ? "-B" : "";
}

// -- The door on the tree

// In up to two lines.
std::string HubStatus() {
    // The connection is tested first, so the state is judged only while there is one. The last
    // line is reached only by a live event whose data are loaded.
    if (!LteServer::ServerConnectedAndHasTime()) return Texts::Get("w_internet_required");
    if (!IsScheduled()) return Texts::Get("w_coming_soon");
    if (LteServer::state() == ACTIVE && !LteServer::loadedData()) return Texts::Get("w_update_req");
    if (LteServer::state() == PROMO)
        return Format("lte0_countdown", LteServer::getTimeLeftStringLong("lte0_countdown"));
    return Texts::Get("s_time_remaining") + "\n" + LteServer::getTimeLeftStringLong();
}

// The event's sign floats above the door, in a light that is on while the event can be entered.
void AddExplorationHubStatus(SceneObject& door) {
    NodeLabels& labels = NodeLabels::AddTo(door);
    labels.TakeTaps();
    SceneObject& above = door.AddChild("sign of the event");
    above.SetPosition({1.25f, -0.55f, -0.1f});
    NodeRing& light = NodeRing::AddTo(above);
    SpriteRenderer& sign = above.Add<SpriteRenderer>();
    sign.order = light.order + 1;
    sign.SetSize(Vector2(0.75f));
    RefreshEvery(door, 1_s, [&] {
        bool isKnown = LteServer::ServerConnectedAndHasTime() && IsScheduled();
        bool isLive = isKnown && LteServer::state() == ACTIVE && LteServer::loadedData();
        Color color = isLive ? LteServer::loadedData()->accent : Look::NOTE;
        // Switches off only the sign and its light. The labels belong to the door itself, so a
        // text such as the one about the missing connection can still be read.
        above.SetActive(isKnown);
        sign.SetSprite(CurrentSign());
        sign.SetColor(WHITE.WithAlpha(isLive ? 1 : 0.5f));
        light.SetLook({.radius = 0.3f, .width = 0.6f, .track = Mix(Look::NIGHT, color, 0.2f)});
        std::vector<NodeLabels::Pill> pills;
        std::vector<std::string> lines = Split(HubStatus(), '\n');
        // The pills are stacked from the bottom up. With two lines, the second gets the height 2.1
        // and the first 2.65, so the text reads from top to bottom.
        std::ranges::reverse(lines);
        for (const std::string& line : lines)
            pills.push_back({{0, 2.1f + 0.55f * float(pills.size())}, line, color, Look::NIGHT.WithAlpha(0.9f)});
        labels.SetPills(std::move(pills));
    });
}

// Set by TriggerTutorial and used up by AskToEnterUnlessTaught, so that the tutorial and the offer
// don't both appear.
Lasting<bool> isTutorialTriggered = false;

// The player watches until the tutorial takes over or, without one, the event is offered.
Routine TriggerTutorial(Ref<TappedRock> rock) {
    // Lives as long as the routine: the input is held through the pause and, without a tutorial,
    // until the rock is gone or has stopped cracking.
    InputHold input = ui().HoldInput();
    co_await 1.5_s;
    isTutorialTriggered = Tutorial_Manager::CheckAndTriggerTutorialByType<Main_Tutorial_EventIntro>();
    if (!*isTutorialTriggered) co_await Until{[rock] { return !rock || !rock->IsCracking(); }};
}

void AskToEnterUnlessTaught() {
    if (!std::exchange(*isTutorialTriggered, false)) UIEnterLteButton::AskToEnterExploreEvent();
}

// The rock is soft: a dull knock, and a little dust.
TappedNode::Hit HitTheRock() {
    Random& dice = engine::random();
    return {"StarLootboxClick"_sound, Look::LIFE, dice.Range(2, 5), float(dice.Range(0.2, 0.4)), 0.5f};
}

}   // namespace

void AddExploreRock(SceneObject& tree) {
    const WorldGate& gate = WorldGate::Of(SimulationOrigin::Event);
    TappedRock& rock = TappedRock::AddTo(tree, gate,
                                         {.stages = {{"model/rock/whole", 0, 0.1},
                                                     {"model/rock/chipped", 0.1, 0.4},
                                                     {"model/rock/cracked", 0.4, 0.8},
                                                     {"model/rock/glowing", 0.4, 1},
                                                     {"model/rock/broken", 0.8, 1},
                                                     {"model/rock/logits", 1, 2}},
                                          .hit = HitTheRock,
                                          .burst = "EntropyBurst"_sound,
                                          .music = "bgmMarch"_sound,
                                          .onOpened = AskToEnterUnlessTaught,
                                          .showSeconds = 5,
                                          .glows = true});
    WorldGate::OnCracked.Connect(&rock, [&rock](SimulationOrigin world) {
        // The signal names its world, and others are passed over. The routine runs on the UI and
        // has only a Ref to the rock, which may vanish before it ends.
        if (world == SimulationOrigin::Event && Tutorial_Manager::instance) ui().StartRoutine(TriggerTutorial(rock));
    });
    // A code may open the explorations without a tap.
    RefreshEvery(rock.object(), 1_s, [&gate] {
        // Asks for ownership first, so that a count already there isn't overwritten each second.
        if (gate.IsOpen() && !gate.rock->OwnsAnyAmountOf()) gate.rock->SetOwned(1);
    });
    for (Figure* stage : rock.object().GetAllInChildren<Figure>(Inactive::Include))
        stage->SetTint({1.35f, 1.1f, 0.55f, 1});

    RankDisplayExplore::AddTo(tree, Vector2(gate.rock->position) + Vector2(-3.4f, 0));

    SceneObject& door = tree.AddChild("door to the explorations");
    door.SetPosition(gate.rock->position);
    door.Add<NodeClicker>([](NodeClicker& made) { made.type = NodeClicker::NodeType::EXPLORATION; });
    AddExplorationHubStatus(door);
    // Rock and door belong to the same place, so the door waits until the cracking is over. Once
    // the rock is gone, the open gate alone decides.
    ShowWhile(door, [&gate, rock = Ref(rock)] { return gate.IsOpen() && !(rock && rock->IsCracking()); });
}

// -- The button on the HUD

EventDoorController& EventDoorController::AddTo(SceneObject& parent) {
    SceneObject& row = Look::AddRow(parent, "door of the event");
    EventDoorController& door = row.Add<EventDoorController>();
    door.button = &Look::AddRowButton(row, "EventButton", OnClick).object();
    door.imgIcon = &Look::AddIcon(door.button->Child(0), nullptr, 28);
    door.txtTimer = &Look::AddPlain(door.button->Child(0), Look::TEXT_SIZE);
    RefreshEvery(row, LOOK_EVERY, [&door] { door.Refresh(); });
    // An event that is over keeps the button only for a prize: with state NONE and no prize
    // waiting, the row disappears.
    ShowWhile(row, [] {
        return IsWorldOpen(SimulationOrigin::Event) && LteServer::ServerConnectedAndHasTime() &&
               (IsScheduled() || (*EventEntry::waitingPrize && LteServer::state() == NONE));
    });
    return door;
}

void EventDoorController::Refresh() {
    const std::optional<EventEntry::WaitingPrize>& prize = *EventEntry::waitingPrize;
    bool isLive = LteServer::state() == ACTIVE;
    imgIcon->SetSprite(prize && prize->oldEventData ? FindSprite(prize->oldEventData->spriteURL) : CurrentSign());
    imgIcon->SetColor(prize ? Look::HIGHLIGHT : WHITE.WithAlpha(isLive ? 1 : 0.5f));
    txtTimer->SetText(prize ? Texts::Get("seg_claim_button") : LteServer::getTimeLeftLabel() + ScheduleSuffix());
    txtTimer->SetColor(prize ? Look::HIGHLIGHT : Look::TEXT.WithAlpha(isLive ? 1 : 0.7f));

    Image& face = *button->Child(0).Get<Image>();
    ImageStyle style = face.Style();
    // CanBeJoined guards the access to the data: without a prize, a live event that needs an
    // update gets a clear border.
    style.border = prize                     ? Look::HIGHLIGHT
                   : isLive && CanBeJoined() ? LteServer::loadedData()->accent.WithAlpha(0.6f)
                                             : CLEAR;
    face.SetStyle(style);
}

void EventDoorController::OnClick() {
    // The order matters: a prize that can't be opened yet is announced as waiting and blocks the
    // way to the event. Then come the connection and the schedule, then the need to update; only
    // an event that passes these tests gets to its own panel.
    if (EventEntry::TryOpenWaitingPrize()) return;
    if (*EventEntry::waitingPrize) ui().ShowDecisionPanel("w_leaderboard_waiting", "w_ok");
    else if (!LteServer::ServerConnectedAndHasTime() || !IsScheduled()) ui().ShowDecisionPanel(HubStatus(), "w_ok");
    else if (!CanBeJoined()) EventEntry::DisplayYouNeedToUpdate();
    else EventEntry::DisplayLteStatus();
}

void EventDoorController::MessageEventIsNotReady() {
    ui().ShowDecisionPanel({.bodyText = Format("lte0_countdown", LteServer::getTimeLeftString()),
                            .showCloseButton = true,
                            .dismissOnBackgroundTouch = true});
}

void AddTabButtonExploration(Hud& hud) {
    SceneObject* tab = hud.tabs->object().FindDescendant("Explorations");
    if (!tab) return;
    auto images = tab->GetAllInChildren<Image>(Inactive::Include);
    // The icon is known by the picture it has at this moment, so this must run before something
    // else changes it; a tab without that picture is left alone.
    auto icon = std::ranges::find(images, FindSprite("ui/icons/explorations"), &Image::GetSprite);
    if (icon == images.end()) return;
    RefreshEvery((*icon)->object(), 1_s, [icon = *icon] {
        bool isKnown = LteServer::state() != SERVER_FAIL && LteServer::state() != SERVER_LOADING;
        // While the server is loading or has failed, the icon keeps its last picture. If an update
        // is needed, CurrentSign gives the cloud, since the event can't be joined.
        if (isKnown && (LteServer::loadedData() || LteServer::NeedsUpdate())) icon->SetSprite(CurrentSign());
    });
}

}   // namespace game
