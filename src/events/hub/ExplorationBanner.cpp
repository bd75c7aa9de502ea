/*
 * Builds the cards of events and promotions and decides where a press on them leads. Both kinds go
 * through AddPicture, whose press handler puts a needed update first and a waiting prize second,
 * before the card's own action. For an event that action opens its panel, while for a promotion
 * Follow chooses between a panel, a place on the tree and a web page. Handlers and time lines hold
 * copies of their entry or promotion, because the lists these come from may be gone when they run.
 */
#include "events/hub/ExplorationBanner.h"

#include "core/GameController.h"
#include "core/GameScene.h"
#include "core/SoundId.h"
#include "engine/input/Input.h"
#include "events/badges/BadgeWidgets.h"
#include "events/hub/EventEntry.h"
#include "events/hub/EventLook.h"
#include "events/hub/ExplorationPanel.h"
#include "events/hub/RewardStrip.h"
#include "events/rules/ContentPromoAsset.h"
#include "items/ItemInfo.h"
#include "missions/glitches/EndOfContent.h"
#include "text/DurationTexts.h"
#include "text/LocalizedUiText.h"
#include "tree/nodes/Ghost.h"
#include "tree/nodes/NodeBase.h"
#include "ui/UIManager.h"
#include "ui/hud/HudBase.h"
#include "ui/panels/VisitPage.h"

using namespace engine;

namespace game::ExplorationBanner {

namespace {

constexpr float CARD_SPACING = 6;

// Adds the banner's picture. A press on it opens an update or a prize that waits, or else what the banner leads to.
SceneObject& AddPicture(SceneObject& card, const std::string& name, const std::string& title, const std::string& art,
                        float height, std::function<void()> open) {
    Look::Align(Look::AddTitle(card, title), TextAlign::Left);
    SceneObject& picture = EventLook::AddKeyArt(card, art, height).object();
    picture.name = "banner " + name;
    auto press = [open = std::move(open)] {
        if (LteServer::NeedsUpdate()) EventEntry::DisplayYouNeedToUpdate();
        else if (!EventEntry::TryOpenWaitingPrize()) open();
    };
    Look::MakePressable(picture, press, "buttonTap"_sound);
    return picture;
}

void AddTimeLine(SceneObject& picture, std::function<std::string()> text) {
    // The chip starts empty and is filled by the first answer that is not "".
    EventLook::KeepWriting(EventLook::AddCorner(picture, "", Look::TEXT, BOTTOM_LEFT), std::move(text));
}

std::string TimeLineOf(const LteServerData& entry, bool isUpcoming) {
    // KeepWriting ignores an empty answer, so the last known time stays on the card while the
    // server's time is missing.
    if (!LteServer::ServerConnectedAndHasTime()) return "";
    TimePoint now = LteServer::nowDateTime();
    if (isUpcoming) return CountdownText((entry.startDateTime - now).Seconds());
    // The time left is held at zero, since a card may still stand for a moment after its event has
    // ended.
    return LocalizedUiText::Format("w_endsin",
                                   Utility::FormatTimeExtraShort(std::max((entry.endDateTime - now).Seconds(), 0.0)));
}

void GoTo(ItemInfo& item, bool selects) {
    ui().hud->SetState(HudState::Split);
    GameController::CenterMapOnItem(&item, selects);
}

// Goes to the item on the main tree or, while that is locked, to what stands in for it: a sign that tells of what will
// come, or else the item's glitch.
void LeadToTree(const ContentPromoAsset& promo) {
    ItemInfo* item = ItemInfo::FindItemOrNull(promo.itemId);
    if (!item) return;
    if (!item->locked()) return GoTo(*item, true);
    // The sign is tried before the glitch. The glitch serves as a target only if it is unlocked,
    // not yet owned, and its tile is known. If neither is possible, the press does nothing.
    ItemInfo* glitch = ItemInfo::FindItemOrNull(promo.GlitchId());
    ActiveInHierarchyComingSoon* signs = ActiveInHierarchyComingSoon::Instance();
    if (signs && !promo.comingSoonNodeID.empty() && signs->CheckIfNodeIsActive(promo.comingSoonNodeID)) {
        // Nothing is selected here, because the click on the sign is what answers the press.
        // Without a glitch the map moves to the locked item itself.
        GoTo(glitch ? *glitch : *item, false);
        signs->GetComingSoonNode(promo.comingSoonNodeID)->Click();
    } else if (glitch && !glitch->locked() && !glitch->OwnsAnyAmountOf() && glitch->lifeTile &&
               glitch->lifeTile->IsKnown()) {
        GoTo(*glitch, true);
    }
}

// The first match wins: a panel before an item, an item before an address. A promotion with an
// item still falls through to its address when the player is outside the main simulation.
void Follow(const ContentPromoAsset& promo) {
    if (promo.hasExplorationPanel) ExplorationPanel::InitPromo(promo);
    else if (!promo.itemId.empty() && GameScene::IsMainSim()) LeadToTree(promo);
    else if (promo.URL && promo.URL->empty()) LogError("Invalid URL");
    else if (promo.URL) VisitPage(*promo.URL);
}

}   // namespace

SceneObject& InitializeContainer(SceneObject& column, const LteServerData& entry, const LTEData& event,
                                 bool isUpcoming) {
    SceneObject& card = Look::AddColumn(column, "event " + entry.name, CARD_SPACING);
    // The handler owns its copy of the entry, so the pointer it passes on is valid for the whole
    // call.
    SceneObject& picture = AddPicture(card, entry.name, event.titleTxt, event.keyArtBanner, isUpcoming ? 104 : 136,
                                      [entry] { EventEntry::DisplayLteStatus(&entry); });
    AddTimeLine(picture, [=] { return TimeLineOf(entry, isUpcoming); });
    if (event.isNewEvent) EventLook::AddCorner(picture, "lte_new", Look::HIGHLIGHT, BOTTOM_RIGHT);
    // A coming event can have no progress yet, so its card ends here, without boost or rewards.
    if (isUpcoming) return card;

    bool inProgress = EventEntry::IsInProgress(entry);
    SceneObject& boost = LTE_Rerun_UI::AddTo(picture, inProgress).object();
    boost.Add<SizeFitter>();
    RectOf(boost).PlaceAt(TOP_RIGHT, {-8, -8}, {});
    LTE_Possible_Reward_UI::AddTo(card, event, inProgress);
    return card;
}

SceneObject& InitializePromo(SceneObject& column, const ContentPromoAsset& promo) {
    SceneObject& card = Look::AddColumn(column, "promotion " + promo.promoName, CARD_SPACING);
    SceneObject& picture =
        AddPicture(card, promo.promoName, promo.title, promo.bannerImage, 104, [promo] { Follow(promo); });
    if (promo.releaseTimerType != ContentPromoAsset::ReleaseTimerType::None)
        AddTimeLine(picture, [promo] { return promo.TimeLine(LteServer::nowDateTime(), true); });
    return picture;
}

}   // namespace game::ExplorationBanner
