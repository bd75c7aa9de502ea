/*
 * Runs the scene of an event from its opening to its end. OnCreate restores the camera and
 * connects the handlers, ShowStartView picks the first view, and OnStart declares the event
 * running. From then on purchases set off sounds, cards and panels as the event's content lists
 * them, and the end of the event leads through a message back to the main scene. EventRun must
 * already have the event and its content when the scene is created.
 */
#include "events/scene/EventController.h"

#include "economy/Calculator.h"
#include "events/hub/EventEntry.h"
#include "events/rules/EventRun.h"
#include "events/rules/EventSchedule.h"
#include "events/scene/EventScreens.h"
#include "game/KeyExclusion.h"
#include "game/TransitionUI.h"
#include "items/ItemUnlocks.h"
#include "online/rules/backend/BackendLogin.h"
#include "presentation/audio/AudioController.h"
#include "tree/hud/BankGroupUI.h"
#include "tree/views/GameView.h"
#include "tree/views/TapEmptySpace.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"
#include "ui/panels/UnaskedPanels.h"

using namespace engine;

namespace game {

namespace {

// The item on which the camera starts: the dearest that the player owns.
ItemInfo* StartNode() {
    // The event's own start node is the answer while nothing dearer than 0 is owned. It may be
    // null if there is no such item.
    ItemInfo* best = ItemInfo::FindItemOrNull(EventRun::Playing()->treeStartNode);
    BigNumber most = 0;
    for (auto& [id, item] : ItemInfo::items()) {
        bool counts = item->category == CategoryType::UPGRADE || item->category == CategoryType::RESEARCH;
        // Of equally dear items the first one met stays.
        if (counts && item->OwnsAnyAmountOf() && item->cost().a > most) best = item, most = item->cost().a;
    }
    return best;
}

void ShowCurrencyIcons() {
    for (const Currency& currency : EventRun::Currencies()) {
        UIBankView* bank = BankGroupUI::GetBank(currency.type);
        // A currency may have no bank on display, and is then skipped.
        if (!bank) continue;
        bank->targetPoint->Get<Label>()->SetText(GetCurrencyIconText(currency.type));
        bank->SetAmountColor(BankGroupUI::ColorOf(currency.type));
    }
}

// Music that grows with the tree is muffled in the garden.
void FilterMusicFor(GameViewID view) {
    if (!EventRun::Playing()->restartsMusicAtReveal) return;
    AudioController& audio = AudioController::getSingleton();
    view == GameViewID::GARDEN_DINOS ? audio.EffectsMusicOn() : audio.EffectsMusicOff();
}

}   // namespace

std::string EventController::EventName() const { return LteServer::loadedData()->LTE_Name; }

void EventController::OnCreate() {
    instance = this;
    GameView& tree = *object().GetInChildren<GameView>(Inactive::Include);
    // Read before the base class runs, because that may change the field of view, and a fresh
    // event needs this value back.
    float usualFov = tree.fov;
    SideController::OnCreate();
    // Clearing the position also matters to ShowStartView, which takes a camera position as the
    // sign of an earlier visit.
    if (EventRun::IsFresh()) tree.lastCamPos.reset(), tree.fov = usualFov;

    AnswerPurchases();
    OnBadgeUnlocked.Connect(this, [this](ItemInfo& badge) { StartBadgeCR(badge); });
    EventRun::OnCurrencyIconChanged.Connect(this, ShowCurrencyIcons);
    EventRun::OnOver.Connect(this, [this] { StartRoutine(TellOfEnd()); });
    GameController::OnViewChange.Connect(this, FilterMusicFor);
}

// Whoever leaves from the garden takes no muffled music along.
void EventController::OnDestroy() {
    SideController::OnDestroy();
    // While the whole world is being torn down, the audio controller is left alone.
    if (!world().IsTearingDown()) AudioController::getSingleton().EffectsMusicOff();
}

void EventController::AnswerPurchases() {
    // The handlers below hold this content by reference, so it has to outlive their connections.
    const Lte_PrefabData& content = *EventRun::Content();
    EventRun::OnFirstBought.Connect(this, [this, &content](ItemInfo& item) {
        // The search goes on after a match, so an item that is listed twice plays both sounds. The
        // cards and panels below work the same way.
        for (const auto& unlock : content.soundUnlocks) {
            if (unlock.itemKey == item.type) AudioController::getSingleton().PlaySfx(unlock.soundId);
        }
        for (const auto& unlock : content.knowledgeUnlocks) {
            if (unlock.itemKey != item.type) continue;
            const Sprite* earned = EventRun::SignOfIncome(item);   // a generator's card is about its currency
            StartNewKnowledgePopup(unlock.localizationKeyTop, unlock.localizationKeyBottom,
                                   earned ? earned : item.icon());
        }
    });
    // Panels and announcements hang on this signal, not on the first purchase as the sounds and
    // cards above do.
    Calculator::OnItemBought.Connect(this, [this, &content](ItemInfo& item) {
        for (const auto& popup : content.popups) {
            if (popup.trigger != item.type) continue;
            // The panel takes the text's key along, and needs neither the item nor the list when
            // it opens.
            UnaskedPanels::Open([text = popup.localizationKey] {
                ui().ShowDecisionPanel({.bodyText = text,
                                        .buttonParams = {{.color = Look::MAIN, .text = "w_ok"}},
                                        .showRuzizudedPopup = true});
            });
        }
        if ((content.announcesTrophies && item.category == CategoryType::TROPHY) ||
            (content.announcesGenerators && item.category == CategoryType::UPGRADE))
            StartNewKnowledgeTree(item);
    });
}

void EventController::ShowStartView() {
    // The base class handles the garden and a camera that was left somewhere. What follows is for
    // a tree without a remembered position.
    if (goStraightToGarden || GetView(GameViewID::TREE)->lastCamPos) return SideController::ShowStartView();
    LoadView(GameViewID::TREE, StartNode());
    AudioController& audio = AudioController::getSingleton();
    // A fresh event gets no interlude here.
    if (!EventRun::IsFresh()) audio.PlayBgmInterlude(audio.GetIDForBgm());
    ComeOutOfTheDark();
}

void EventController::OnStart() {
    SideController::OnStart();
    // Set before OnReady is raised, so that its listeners already find the event running.
    state = EventState::RUNNING;
    TransitionUIEventIntro::TellIntro();
    OnReady.Raise();
    if (BackendLogin::IsLoggedIn()) BackendLogin::GetServerUtcNow();
}

void EventController::HandleTapKeys() {
    if (!CheckAnyKeyboardButtonDown(MEANINGFUL_KEYS)) return;
    // A key press counts as a tap at the mouse pointer, with the currency given outright. If there
    // is no tap currency, keys do nothing.
    if (std::optional<CurrencyType> currency = EventRun::TapCurrency())
        GCTapBG(input().MousePosition(), ForceTapParams{*currency});
}

Routine EventController::TellOfEnd() {
    // The message waits for its turn, so the event may have been over for a while when the player
    // reads it.
    co_await TakeTurn(Weight::Return);
    KickOutOfEventWithMessage();
}

void EventController::KickOutOfEventWithMessage() {
    ui().ShowDecisionPanel(
        {.headerText = "w_event_ended_header",
         .bodyText = "w_event_ended",
         .spriteURL = EventRun::Playing()->spriteURL,
         .buttonParams =
             {{.color = Look::DISMISS, .text = "w_ok", .onButtonDown = KickUserOut, .closePanelOnButtonDown = true}},
         .pause = false});
}

// The player has to leave even if nothing can be saved.
void EventController::KickUserOut() {
    // Saving comes before the change of scene, so that what was done up to the button press can
    // still be kept.
    SaveSystem::SaveGame();
    TransitionUI::Load("main");
}

void EventController::NewServerEvent() {
    LogError("NEW SERVER EVENT");
    EventEntry::DisplayLteStatus();
}

}   // namespace game
