#include "events/hub/ExplorationBanner.h"

#include "core/GameController.h"
#include "core/GameScene.h"
#include "engine/input/Input.h"
#include "events/badges/BadgeWidgets.h"
#include "events/hub/EventEntry.h"
#include "events/hub/EventLook.h"
#include "events/hub/ExplorationPanel.h"
#include "events/hub/RewardStrip.h"
#include "events/rules/ContentPromoAsset.h"
#include "items/ItemInfo.h"
#include "missions/glitches/EndOfContent.h"
#include "simulations/hub/GhostPortal.h"
#include "simulations/hub/Hub.h"
#include "simulations/rules/Worlds.h"
#include "text/DurationTexts.h"
#include "text/LocalizedUiText.h"
#include "tree/nodes/ComingSoonNode.h"
#include "tree/nodes/NodeBase.h"
#include "ui/UIManager.h"
#include "ui/hud/HudBase.h"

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
    Look::MakePressable(picture, press, "buttonTap");
    return picture;
}

void AddTimeLine(SceneObject& picture, std::function<std::string()> text) {
    EventLook::KeepWriting(EventLook::AddCorner(picture, "", Look::TEXT, BOTTOM_LEFT), std::move(text));
}

std::string TimeLineOf(const LteServerData& entry, bool isUpcoming) {
    if (!LteServer::ServerConnectedAndHasTime()) return "";
    TimePoint now = LteServer::nowDateTime();
    if (isUpcoming) return CountdownText((entry.startDateTime - now).Seconds());
    return LocalizedUiText::Format("w_endsin",
                                   Utility::FormatTimeExtraShort(std::max((entry.endDateTime - now).Seconds(), 0.0)));
}

void GoTo(ItemInfo& item, bool selects) {
    ui().hud->SetState(HudState::Split);
    GameController::CenterMapOnItem(&item, selects);
}

// The line with the time. For an open world it tells how far the player has come there.
std::string TimeLineOf(const ContentPromoAsset& promo) {
    const WorldGate* world = WorldGate::OfRock(promo.itemId);
    if (world && world->IsOpen()) return LocalizedUiText::Format("rank_number", RankIn(world->world));
    return promo.TimeLine(LteServer::nowDateTime(), true);
}

// Shows the lock of this world on the tree. Until the tree has the lock, a preview says what the player needs.
void LeadToLock(SimulationOrigin world) {
    if (GhostPortal* portal = GhostPortal::Find(world)) {
        ui().hud->SetState(HudState::Split);
        portal->Show();
    } else {
        UI_Bubble_Select::ShowPreview(world);
    }
}

// Goes to the item on the tree or, while the item is locked, to the glitch that stands in for it. For a rock that has
// been broken, goes to the door that is there now. From the other simulations, the hub leads on.
void LeadToTree(const ContentPromoAsset& promo) {
    const WorldGate* world = WorldGate::OfRock(promo.itemId);
    if (!GameScene::IsMainSim()) return world ? UI_Bubble_Select::Show() : void();
    ItemInfo* item = ItemInfo::FindItemOrNull(promo.itemId);
    if (!item) return;
    if (world && world->IsOpen()) {
        ui().hud->SetState(HudState::Split);
        GameController::LoadView(GameViewID::TREE, item);
        return SelectItem(ItemInfo::FindItem(promo.itemId + "_after"));
    }
    if (!item->locked()) return GoTo(*item, true);
    ItemInfo* glitch = ItemInfo::FindItemOrNull(promo.GlitchId());
    ActiveInHierarchyComingSoon* signs = ActiveInHierarchyComingSoon::Instance();
    if (signs && !promo.comingSoonNodeID.empty() && signs->CheckIfNodeIsActive(promo.comingSoonNodeID)) {
        GoTo(glitch ? *glitch : *item, false);
        signs->GetComingSoonNode(promo.comingSoonNodeID)->Click();
    } else if (glitch && !glitch->locked() && !glitch->OwnsAnyAmountOf() && glitch->lifeTile &&
               glitch->lifeTile->IsKnown()) {
        GoTo(*glitch, true);
    } else if (world) {
        LeadToLock(world->world);
    }
}

void Follow(const ContentPromoAsset& promo) {
    if (promo.hasExplorationPanel) ExplorationPanel::InitPromo(promo);
    else if (!promo.itemId.empty()) LeadToTree(promo);
    else if (promo.URL && promo.URL->empty()) LogError("Invalid URL");
    else if (promo.URL) OpenUrl(*promo.URL);
}

}   // namespace

SceneObject& InitializeContainer(SceneObject& column, const LteServerData& entry, const LTEData& event,
                                 bool isUpcoming) {
    SceneObject& card = Look::AddColumn(column, "event " + entry.name, CARD_SPACING);
    SceneObject& picture = AddPicture(card, entry.name, event.titleTxt, event.keyArtBanner, isUpcoming ? 104 : 136,
                                      [entry] { EventEntry::DisplayLteStatus(&entry); });
    AddTimeLine(picture, [=] { return TimeLineOf(entry, isUpcoming); });
    if (event.isNewEvent) EventLook::AddCorner(picture, "lte_new", Look::HIGHLIGHT, BOTTOM_RIGHT);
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
        AddTimeLine(picture, [promo] { return TimeLineOf(promo); });
    return picture;
}

}   // namespace game::ExplorationBanner
