/*
 * Builds the panel that describes an event or a promotion, and leads from it into a live event.
 * Init and InitPromo both let Open make the title, picture and text, then add their own parts
 * below. An event's panel holds the parts for its coming and its live phase from the start, and
 * gates show the ones that fit the server's time. The enter button runs EnterEvent, which checks
 * the event again and gives way to a waiting prize or a content warning before Join hands over to
 * EventEntry.
 */
#include "events/hub/ExplorationPanel.h"

#include "core/GameScene.h"
#include "events/hub/EventEntry.h"
#include "events/hub/EventLook.h"
#include "events/hub/RewardStrip.h"
#include "events/rules/ContentPromoAsset.h"
#include "events/rules/EventRun.h"
#include "text/DurationTexts.h"
#include "text/LocalizedExplorationText.h"
#include "text/LocalizedUiText.h"
#include "text/TextEdits.h"
#include "ui/UIManager.h"
#include "ui/kit/ShowGate.h"

using namespace engine;

namespace game {

using EventLook::Centered;
using LocalizedUiText::Format;
namespace Texts = LocalizedUiText;

namespace {

constexpr float WIDTH = 480, ART_HEIGHT = 170;

Label& AddTimeLine(SceneObject& panel, std::function<std::string()> text) {
    Label& line = Centered(Look::AddPlain(panel, Look::TEXT_SIZE, Look::HIGHLIGHT));
    EventLook::KeepWriting(line, std::move(text));
    return line;
}

// Counts to the start while the event is upcoming and to the end afterwards, so zero or less means
// that it is over. For an event from 10:00 to 12:00 this gives 3600 at 9:00, 3600 again at 11:00,
// and -3600 at 13:00.
double SecondsLeft(const LteServerData& entry) {
    return ((EventEntry::IsUpcoming(entry) ? entry.startDateTime : entry.endDateTime) - LteServer::nowDateTime())
        .Seconds();
}

std::string Countdown(const LteServerData& entry) {
    if (!LteServer::ServerConnectedAndHasTime()) return "";
    if (SecondsLeft(entry) <= 0) return Texts::Get("w_event_ended_header");
    const char* sentence = EventEntry::IsUpcoming(entry) ? "lte0_countdown" : "w_endsin";
    return "<sprite=52> " + Format(sentence, Utility::FormatTimeWordsIn(sentence, SecondsLeft(entry)));
}

}   // namespace

ExplorationPanel& ExplorationPanel::Open(const std::string& title, const std::string& subtitle,
                                         const std::string& banner, const std::string& logline) {
    auto& made = AddPanel<ExplorationPanel>(ui().GetPanelContainer(), "Exploration", WIDTH);
    SceneObject& head = Look::AddColumn(*made.panel, "head", 2);
    Look::AddTitle(head, title);
    // Empty texts get no label at all; InitPromo relies on this for promotions without a subtitle.
    if (!subtitle.empty()) Centered(Look::AddNote(head, subtitle));
    EventLook::AddKeyArt(*made.panel, banner, ART_HEIGHT);
    if (!logline.empty()) Centered(Look::AddText(*made.panel, logline));
    Look::AddCloseButton(*made.panel, [&made] { made.ClosePanel(); });
    return made;
}

ExplorationPanel& ExplorationPanel::Init(const LteServerData& entry, const LTEData& event) {
    std::string subtitle = LocalizedExplorationText::SubjectSubtitle(Texts::Get(event.subjectTxt), event.isMini);
    ExplorationPanel& made = Open(event.titleTxt, subtitle, event.keyArtBanner, event.GetLogline());
    // Kept so that EnterEvent can tell whether the current event is still the one this panel
    // describes.
    made.start = entry.startDateTime;
    // The event may begin or end while the panel is open.
    Gate isUpcoming = [entry] { return EventEntry::IsUpcoming(entry); };
    // After the end both gates are false, so the rewards, the enter button and the "w_coming_soon"
    // button are all hidden and the time line says that the event has ended.
    Gate isOn = [entry] { return !EventEntry::IsUpcoming(entry) && SecondsLeft(entry) > 0; };
    auto& rewards = LTE_Possible_Reward_UI::AddTo(*made.panel, event, EventEntry::IsInProgress(entry));
    ShowWhile(rewards.object(), isOn);
    Label& time = AddTimeLine(*made.panel, [entry] { return Countdown(entry); });
    // A start further away than LONGEST_COUNTDOWN shows no time. Once the event has begun, the
    // line stays, however long the event still runs.
    ShowWhile(time.object(), [entry, isUpcoming] { return !isUpcoming() || SecondsLeft(entry) <= LONGEST_COUNTDOWN; });
    ShowWhile(made.AddComingSoon().object(), isUpcoming);
    auto& enter = Look::AddButton(*made.panel, "lte_enter", Look::MAIN, [&made] { made.EnterEvent(); });
    ShowWhile(enter.object(), isOn);
    return made;
}

ExplorationPanel& ExplorationPanel::InitPromo(const ContentPromoAsset& promo) {
    std::string subtitle = promo.subtitle.empty() ? ""
                                                  : LocalizedExplorationText::SubjectSubtitle(
                                                        LocalizedUiText::GetOrWords(promo.subtitle), false);
    ExplorationPanel& made = Open(promo.title, subtitle, promo.bannerImage,
                                  Utility::CapitalizeFirstLetter(LocalizedUiText::GetOrWords(promo.description)));
    if (promo.releaseTimerType != ContentPromoAsset::ReleaseTimerType::None)
        AddTimeLine(*made.panel, [promo] { return promo.TimeLine(LteServer::nowDateTime(), false); });
    // Not gated as in Init, since a promotion has nothing to enter: this button stays as long as
    // the panel does.
    made.AddComingSoon();
    return made;
}

UIButtonBase& ExplorationPanel::AddComingSoon() {
    return Look::AddButton(*panel, "w_coming_soon", Look::DISMISS, [this] { ClosePanel(); });
}

// The order matters. The state is asked before lte() is read, and a prize comes before the
// warning, so nobody agrees to the warning only to be sent to the prize.
void ExplorationPanel::EnterEvent() {
    // The player may be there already, or another event may have begun while the panel was open.
    bool isOn = LteServer::state() == LteServer::EventServerState::ACTIVE && LteServer::lte()->startDateTime == start;
    if (GameScene::IsEventScene() || !isOn) return ClosePanel();
    // A link leads here past the doors. Who claims this prize only after the next event gets nothing for that one.
    if (EventEntry::TryOpenWaitingPrize()) return ClosePanel();
    // The warning may be answered after this panel has gone. The Ref is then empty and the answer
    // does nothing.
    auto join = [panel = Ref(this)] {
        if (panel) panel->Join();
    };
    // True means that the warning is open and will call `join` itself if the player continues.
    // Calling Join here as well would enter without waiting for the answer.
    if (!EventEntry::ShowContentWarning(join)) Join();
}

void ExplorationPanel::Join() {
    ButtonTimeOut();
    EventEntry::OnPressedJoin();
}

void ShowCreditsEvents() {
    // The result is used without a check, so this may be called only while an event is being
    // played.
    const LTEData& event = *EventRun::Playing();
    auto& made = AddPanel<UIBasePanel>(ui().GetPanelContainer(), "Credits of the event", WIDTH);
    SceneObject& panel = *made.panel;
    Look::AddTitle(panel, event.titleTxt);
    Centered(Look::AddNote(panel, Format("lte_credits_episode", Texts::Get("w_game_title"), event.episodeNumber,
                                         Texts::Get("w_explore"))));
    Centered(Look::AddNote(panel, Utility::CapitalizeFirstLetter(Texts::Get(event.subjectTxt))));
    EventLook::AddKeyArt(panel, event.keyArtBanner, ART_HEIGHT);
    Centered(Look::AddText(panel, event.GetLogline()));
    Look::AddLine(panel);
    Look::AddName(panel, "w_credits");
    Look::AddNote(panel, event.creditsText);
    Look::AddNote(panel, event.creditedAssetsText);
    Look::AddCloseButton(panel, [&made] { made.ClosePanel(); });
}

}   // namespace game
