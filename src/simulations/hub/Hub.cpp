/*
 * Shows the hub of simulations, a panel with one bubble for each world except the one the player
 * is in, and carries out the choice. Show opens the panel from the template registered here, which
 * builds the bubbles from the WORLDS table. Each bubble then refreshes its own words and, for
 * events, its pictures. A press goes to Choose, which sends a closed world to its preview and an
 * open one to its scene; events pass further checks in ToExplore. The state of events is read from
 * LteServer each time it is needed, so the words and the choice follow the server.
 */
#include "simulations/hub/Hub.h"

#include "core/Constants.h"
#include "core/GameController.h"
#include "core/GameScene.h"
#include "core/SoundId.h"
#include "engine/base/EnumNames.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Layout.h"
#include "engine/pictures/Sprite.h"
#include "events/rules/EventSchedule.h"
#include "game/TransitionUI.h"
#include "items/ItemLiterals.h"
#include "level/rules/PlayerLevel.h"
#include "missions/kit/MissionRow.h"
#include "simulations/hub/Doors.h"
#include "simulations/hub/UnlockPreviewPanel.h"
#include "simulations/rules/Worlds.h"
#include "text/LocalizedUiText.h"
#include "text/NumberFormat.h"
#include "text/TextEdits.h"
#include "ui/UIManager.h"
#include "ui/hud/UIPopupManager.h"
#include "ui/kit/Look.h"
#include "ui/kit/Refresher.h"
#include "ui/kit/ShowGate.h"
#include "ui/kit/UIButtonBase.h"
#include "ui/panels/UIDecisionPanel.h"

using namespace engine;

namespace game {

using enum SimulationOrigin;
using LocalizedUiText::Format;
using ServerState = LteServer::EventServerState;

namespace {

// The title and the blurb are keys for localized text and the banner is a sprite's path. The color
// serves the border, the status text, the progress bar and the preview alike.
struct WorldLook {
    SimulationOrigin world;
    const char *title, *banner, *blurb;
    Color color;
};
// The bubbles stand in the hub in the order of these rows.
constexpr WorldLook WORLDS[] = {
    {MainSimulation, "hub_main", "sprites/hub/main", "", Look::LIFE},
    {Dinosaurs, "s_mesozoic_universe", "sprites/hub/dinosaurs", "hub_blurb_dinosaurs", Look::DINOSAURS},
    {Event, "w_exploration_hub", "sprites/hub/explorations", "hub_blurb_explorations", Look::HIGHLIGHT},
    {Beyond, "w_beyond", "sprites/hub/beyond", "hub_blurb_beyond", Look::METABITS},
};

// The search is taken to succeed, so a new SimulationOrigin needs its row in WORLDS before it is
// passed here.
const WorldLook& LookOf(SimulationOrigin world) { return *std::ranges::find(WORLDS, world, &WorldLook::world); }

// The bubble's progress and the preview panel both draw on this, so they work from the same list
// of requirements.
PreviewInfo PreviewOf(SimulationOrigin world) {
    return PreviewInfo::Of(WorldGate::Of(world).rock.GetId(), LookOf(world).blurb);
}

// -- Events

const LTEData* RunningEvent() { return LteServer::state() == ServerState::ACTIVE ? LteServer::loadedData() : nullptr; }

// While an event runs, its own picture stands for all explorations.
std::string BannerOf(SimulationOrigin world) {
    // The event's picture is used only if its sprite can be found; otherwise the banner from the
    // table stays. For other worlds the event is always null here.
    const LTEData* event = world == Event ? RunningEvent() : nullptr;
    return event && FindSprite(event->keyArtBanner) ? event->keyArtBanner : LookOf(world).banner;
}

std::string EventName() {
    // With loaded data the event has its own name, with only an entry on the server a general one,
    // and with neither question marks.
    if (const LTEData* event = LteServer::loadedData())
        return Utility::CapitalizeFirstLetter(LocalizedUiText::Get(event->subjectTxt));
    return LteServer::lte() ? LocalizedUiText::Get("hub_event") : "???";
}

std::string EventStatus() {
    // Without a connection and the server's time neither the state nor the time left is asked for.
    // During PROMO only the name is returned, because the countdown row below it supplies the
    // second line.
    if (!LteServer::ServerConnectedAndHasTime()) return "???\n" + LocalizedUiText::Get("w_internet_required");
    switch (LteServer::state()) {
        case ServerState::ACTIVE:
            return EventName() + "\n<sprite=52> " + Format("w_endsin", LteServer::getTimeLeftString());
        case ServerState::PROMO: return EventName();
        default: return "???\n" + LocalizedUiText::Get("w_coming_soon");
    }
}

// The time until an announced event has a label of its own, between two labels for the words before and after the time.
void AddCountdown(SceneObject& line) {
    SceneObject& row = Look::AddRow(line, "countdown", 5);
    auto addLabel = [&]() -> Label& { return Look::AddPlain(row, Look::TEXT_SIZE, Look::HIGHLIGHT); };
    Label &before = addLabel(), &time = addLabel(), &after = addLabel();
    Look::RunAsRead(row);
    // The lambda outlives this function. Capturing the three references reaches the labels
    // themselves, which live on in the row; a local value captured this way would dangle.
    RefreshEvery(row, 0.25_s, [&] {
        constexpr std::string_view PLACE = "{0}";
        const std::string& sentence = LocalizedUiText::Get("lte0_countdown");
        // A sentence without the placeholder gives npos, which is cut to its length. "Starts in
        // {0}!" has 14 characters and the place is 10, so "Starts in" goes before the time and
        // "!", from 13 on, after it. Without the placeholder the whole sentence comes first and
        // the last part is empty.
        size_t place = std::min(sentence.find(PLACE), sentence.size());
        auto show = [](Label& label, std::string_view text) {
            label.SetText(std::string(text));
            // An empty part is switched off, for languages whose sentence begins or ends with the
            // time.
            label.object().SetActive(!text.empty());
        };
        show(before, Trim(sentence.substr(0, place)));
        show(time, LteServer::getTimeLeftString());
        show(after, Trim(sentence.substr(std::min(place + PLACE.size(), sentence.size()))));
    });
    ShowWhile(row, [] { return LteServer::ServerConnectedAndHasTime() && LteServer::state() == ServerState::PROMO; });
}

// -- The panel of the hub

SceneObject& AddBubbles(SceneObject& parent) {
    SceneObject& column = Look::AddColumn(parent, "worlds", 10);
    for (const WorldLook& look : WORLDS) {
        // The player is already in this world, so it gets no bubble.
        if (look.world == GameScene::Simulation()) continue;
        SceneObject& bubble = BubbleSimBtn::AddTo(column, look.world).object();
        // The bubble is built even without a connection and appears once the server's time is
        // known, so the hub needn't be opened again.
        if (look.world == Event) ShowWhile(bubble, LteServer::ServerConnectedAndHasTime);
    }
    return column;
}

// UI_Bubble_Select::Show looks the template up by this same name, so both must be changed
// together.
const RegisterTemplate hub("ui/UniverseBubbleUI", AddBubbles);

// The pictures of events are bright all over. The words need a dark ground, which fades away to the right.
void AddShade(SceneObject& bubble, float height) {
    constexpr float WIDTH = 340;
    // Height and width are swapped because the next step turns the rectangle by a quarter. For a
    // bubble 108 high it is made 108 wide and 340 high, and after the turn covers 340 by 108 from
    // the left edge. The pivot has to be the center, or the turn would swing it out of place.
    CanvasRect& rect = AddRect(bubble, "shade").PlaceAt(LEFT, {WIDTH / 2, 0}, {height, WIDTH}).SetPivot(CENTER);
    rect.object().SetRotation(glm::angleAxis(glm::radians(90.0f), Vector3(0, 0, 1)));   // its top lies on the left
    Image& shade = rect.object().Add<Image>();
    // The shade lies over the bubble and would otherwise catch the presses meant for it.
    shade.takesPointer = false;
    shade.SetStyle({.top = Look::NIGHT.WithAlpha(0.85f), .bottom = CLEAR, .radius = Look::BUTTON_RADIUS});
}

void AddLock(SceneObject& bubble, SimulationOrigin world) {
    // The row is on the left, where no banner has anything.
    SceneObject& row = Look::AddRow(bubble, "needs", 10);
    RectOf(row).PlaceAt(BOTTOM_LEFT, {18, 12}, {176, 20});
    Look::AddIcon(row, FindSprite("ui/icons/locked"), 20, Look::TEXT);
    // Progress towards opening a world is shown only in the main simulation; elsewhere the row
    // ends with the lock.
    if (!GameScene::IsMainSim()) return;
    PreviewInfo preview = PreviewOf(world);
    // The rock that the player then has to break is the last of the needs.
    int done = preview.CountComplete(), all = int(preview.reqs.size()) + 1;

    // The rock counts in the total but never as done. With three of four requirements met the bar
    // shows 3/5, and with all four met 4/5.
    DividedBar::AddTo(row, LookOf(world).color).Show(done, done, all);
    Look::AddNote(row, fmt::format("{}/{}", done, all)).SetColor(Look::TEXT);
}

}   // namespace

// -- One world's bubble

BubbleSimBtn& BubbleSimBtn::AddTo(SceneObject& parent, SimulationOrigin world) {
    const WorldLook& look = LookOf(world);
    // This is read once, while the bubble is built. Height, border, brightness and lock keep to it
    // until the hub is built anew, whereas the status text and a press ask again.
    bool isOpen = IsWorldOpen(world);
    // Below the name of an event stands when the event ends, and below that what still keeps the player out.
    float height = world == Event && !isOpen ? 126 : 108;
    // From elsewhere, a closed world shows no more than its lock.
    if (!isOpen && !GameScene::IsMainSim()) height = world == Event ? 120 : 80;
    SceneObject& object = AddRect(parent, fmt::format("world {}", engine::NameOf(world))).object();
    // The width may shrink below 400 in a narrow panel, but the height is also the minimum,
    // because the rows inside are placed at fixed distances from the edges.
    object.Add<LayoutElement>().SetPreferred({400, height}).SetMin({0, height});
    Image& banner = object.Add<Image>();
    banner.SetSprite(FindSprite(look.banner));
    banner.SetFit(ImageFit::Cover);
    banner.SetStyle(
        {.radius = Look::BUTTON_RADIUS, .border = look.color.WithAlpha(isOpen ? 0.7f : 0.2f), .borderWidth = 1.5f});
    banner.SetColor(WHITE.Times(isOpen ? 1 : 0.55f));
    Look::MakePressable(object, [world] { UI_Bubble_Select::Choose(world); }, "buttonTap"_sound);
    object.Get<Control>()->ignoresStrayClicks = true;   // in a tall window it comes up over the button that leads here
    if (world == Event) AddShade(object, height);

    // The words are as wide as they need, so that they keep clear of the banner's picture in every script.
    SceneObject& head = Look::AddRow(object, "head");
    RectOf(head).PlaceAt(TOP_LEFT, {18, -16}, {250, 30});
    // The icon has no sprite until the first refresh. For the other worlds the pointer stays null,
    // which also tells RefreshDetails that their pictures never change.
    Image* eventIcon = world == Event ? &Look::AddIcon(head, nullptr, 26) : nullptr;
    Look::KeepToOneLine(Look::AddTitle(head, look.title));
    SceneObject& status = Look::AddColumn(object, "status", 2);
    status.Get<VerticalLayout>()->SetSizes(StackLayout::Sizes::Preferred, StackLayout::Sizes::Preferred);
    RectOf(status).PlaceAt(TOP_LEFT, {18, -48}, {250, 40});
    Label& below = Look::AddPlain(status, Look::TEXT_SIZE, look.color);
    if (world == Event) AddCountdown(status);
    if (!isOpen) AddLock(object, world);

    return object.Add<BubbleSimBtn>([&](BubbleSimBtn& bubble) {
        bubble.world = world;
        bubble.subText = below;
        bubble.eventIcon = eventIcon;
    });
}

std::string BubbleSimBtn::SubText() const {
    if (world == Event) return EventStatus();
    // A closed world says nothing here, since its lock row does. Events have returned above,
    // because their status is shown even while they are closed.
    if (!IsWorldOpen(world)) return "";
    // The level is read for every world that gets this far but used only for the main simulation,
    // where a level of 0 leaves the line empty.
    if (double level = PlayerLevel::currentLevel(); world == MainSimulation)
        return level > 0 ? Format("hub_level", FormatNumber(level, "N0")) : "";

    int rank = RankIn(world);
    if (world == Beyond && rank < 1) return LocalizedUiText::Get("w_start_sim");
    int prestige = world == Dinosaurs ? ItemInfo::GetPrestigeRank() : 0;
    std::string name = world == Dinosaurs ? LocalizedUiText::Get("w_valley") + "\n" : "";
    // For the dinosaurs at rank 3 with prestige 2, the valley's name takes the first line, and the
    // rank and the prestige share the second with two spaces between. A prestige of 0 is left out.
    return name + Format("rank_number", rank) + (prestige > 0 ? "  " + Format("rank_prestige_count", prestige) : "");
}

void BubbleSimBtn::RefreshDetails() {
    // Setting the wait here means that any call, not just the one from OnFixedStep, begins a new
    // quarter of a second.
    untilRefresh = 0.25;
    subText->SetText(SubText());
    if (!eventIcon) return;
    const LTEData* event = RunningEvent();
    // BannerOf is asked each time, so the picture changes when an event begins and returns to the
    // general one when it ends.
    Get<Image>()->SetSprite(FindSprite(BannerOf(world)));
    eventIcon->SetSprite(event ? FindSprite(event->spriteURL) : nullptr);
    eventIcon->object().SetActive(event);
}

void BubbleSimBtn::OnFixedStep() {
    untilRefresh -= Clocks::FIXED_STEP;
    if (untilRefresh <= 0) RefreshDetails();
}

// -- The hub

Color UI_Bubble_Select::ColorOf(SimulationOrigin world) { return LookOf(world).color; }

void UI_Bubble_Select::Show() {
    ui().Popups->ClearAllPopups();   // what the player has just collected would float over the worlds
    ui().ShowDecisionPanel({.headerText = "s_bubble_universe",
                            .objParams = {{.made = Template::Find("ui/UniverseBubbleUI")}},
                            .pause = false,
                            .showCloseButton = true,
                            .dismissOnBackgroundTouch = true,
                            .hideBodyBG = true});
}

void UI_Bubble_Select::Choose(SimulationOrigin world) {
    if (TransitionUI::IsUnderWay()) return;
    if (!IsWorldOpen(world)) {
        // The hub is closed before the preview opens, so the order matters: closing all panels
        // afterwards would take the preview away too.
        UIBasePanel::CloseAllPanels();
        return ShowPreview(world);
    }
    // Events leave before the debug flag is cleared below. ToExplore clears it itself, and only
    // once nothing stands in the way of entering.
    if (world == Event) return ToExplore();
    LteServer::openedfromDebug = false;
    if (world == Dinosaurs) ToDino();
    else if (world == Beyond) ToBeyond();
    else ToMain();
}

void UI_Bubble_Select::ToMain() { UIManager::ExitCurrentSceneAndLoadMain(); }
void UI_Bubble_Select::ToDino() { UIManager::EnterLteScene(); }
void UI_Bubble_Select::ToBeyond() { UIManager::EnterBeyond(); }

void UI_Bubble_Select::ToExplore() {
    // An event that is only announced can't be entered yet, so the hub closes and the request goes
    // out through OnEventStatusWanted.
    if (LteServer::state() == ServerState::PROMO) {
        UIBasePanel::CloseAllPanels();
        return UIEnterLteButton::AskToEnterExploreEvent();
    }
    // In any other state a press does nothing and the hub stays open.
    if (LteServer::state() != ServerState::ACTIVE) return;

    // Without the event's data, or when an update is needed, listeners are told and the player
    // doesn't enter.
    if (!LteServer::loadedData() || LteServer::NeedsUpdate()) return OnUpdateNeeded.Raise();
    // The hub is looked up before the signal, because a listener may open a panel of its own, and
    // the active panel would then no longer be the hub.
    UIBasePanel* hub = UIBasePanel::ActivePanel();
    bool isHeldUp = false;
    // Listeners can stop the entry by setting the flag, which is why it is read again straight
    // afterwards.
    OnEnteringEvent.Raise(isHeldUp);
    if (isHeldUp) {
        if (hub) hub->ClosePanel();   // another panel has come in its place
        return;
    }
    LteServer::openedfromDebug = false;
    UIManager::EnterExplore();
}

void UI_Bubble_Select::ShowPreview(SimulationOrigin world) {
    const WorldLook& look = LookOf(world);
    ServerState state = LteServer::state();
    // The event's name goes to the preview only while one is running or announced; otherwise the
    // panel gets an empty text instead of the question marks that EventName can return.
    bool hasEvent = world == Event && (state == ServerState::ACTIVE || state == ServerState::PROMO);
    UnlockPreviewPanel{look.title, BannerOf(world), look.color, PreviewOf(world), hasEvent ? EventName() : ""}.Show();
}

}   // namespace game
