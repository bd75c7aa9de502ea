#include "events/badges/BadgeWidgets.h"

#include "events/hub/EventLook.h"
#include "events/rules/BadgeBoosts.h"
#include "events/rules/EventRun.h"
#include "events/rules/EventSchedule.h"
#include "items/ItemInfo.h"
#include "items/ItemSprites.h"
#include "items/NamesOfEvents.h"
#include "simulations/rules/Worlds.h"
#include "text/LocalizedUiText.h"
#include "ui/UIManager.h"
#include "ui/kit/Refresher.h"
#include "ui/panels/UIDecisionPanel.h"

using namespace engine;

namespace game {

using LocalizedUiText::Format;

const ItemInfo* BadgeOfRank(const LTEData& event) {
    const ItemInfo* highest = nullptr;
    for (const LTEData::Badge& badge : event.badges) {
        const ItemInfo& item = ItemInfo::FindItem(badge.itemId);
        if (item.OwnsAnyAmountOf() && item.didShowCutscene) highest = &item;
    }
    return highest;
}

SceneObject& AddBadgeOfRank(SceneObject& parent, const LTEData& event) {
    Image& picture = Look::AddIcon(parent, nullptr, 34);
    Image& lock = Look::AddIcon(picture.object(), engine::FindSprite("ui/icons/locked"), 14, Look::TEXT);
    lock.rect().PlaceAt(BOTTOM_RIGHT, {2, -2}, {14, 14});
    picture.object().SetActive(!event.badges.empty());
    RefreshEvery(picture.object(), 0.5_s, [&] {
        const ItemInfo* won = BadgeOfRank(event);
        picture.SetSprite((won ? *won : ItemInfo::FindItem(event.badges.front().itemId)).icon());
        picture.SetColor(won ? WHITE : Look::NOTE.WithAlpha(0.35f));
        lock.object().SetActive(!won);
    });
    return picture.object();
}

SceneObject& AddBadgeCount(SceneObject& parent) {
    Label& count = Look::AddPlain(parent, Look::TEXT_SIZE);
    RefreshEvery(count.object(), 1_s, [&count] {
        count.SetText(
            fmt::format("<sprite=59> {} / {}", UniqueBadgeCount(), Badge_Info::LoadedDatabase().badgeInfos.size()));
    });
    return count.object();
}

// -- The boost of a rerun

namespace {

void ShowBoostInfo() {
    ui().ShowDecisionPanel({.bodyText = "w_badgeboost_info_body",
                            .spriteURL = "sprites/ui/Arrow08",
                            .spriteHeight = 40,
                            .showCloseButton = true,
                            .dismissOnBackgroundTouch = true});
}

void AddBadgeRow(SceneObject& list, const LTEData::Badge& badge, const BadgeBoostInfo& boost) {
    const std::array<std::pair<int, int>, 4> BY_TIER = {{{boost.bronzeCount, boost.bronzeBoost},
                                                         {boost.silverCount, boost.silverBoost},
                                                         {boost.goldCount, boost.goldBoost}}};
    auto [count, percent] = BY_TIER[size_t(badge.tier)];
    const ItemInfo& item = ItemInfo::FindItem(badge.itemId);
    if (percent < 1 || !item.OwnsAnyAmountOf()) return;
    Look::StoreRow row =
        Look::AddStoreRow(list, item.DisplayName(), Format(NamesOfEvents::BADGE_LEVEL, count), item.icon());
    Look::AddPlain(row.object, 18, Look::HIGHLIGHT, true).SetText(InPercent(fmt::format("+{}", percent)));
    Look::RunAsRead(row.object);
}

SceneObject& AddRerunDetail(SceneObject& parent, bool inProgress) {
    BadgeBoostInfo boost = BadgeBoostCalculator::GetBadgeBoostForEvent(inProgress);
    SceneObject& list = Look::AddColumn(parent, "badges", 6);
    if (const LTEData* event = EventRun::Playing() ? EventRun::Playing() : LteServer::loadedData()) {
        for (const LTEData::Badge& badge : event->badges) AddBadgeRow(list, badge, boost);
    }
    SceneObject& total = Look::AddRowButton(list, "total", ShowBoostInfo).object().Child(0);
    Look::AddName(total, Format("lte_event_prod", boost.totalBoost)).object().Add<LayoutElement>().SetFlexible({1, -1});
    Look::AddIcon(total, engine::FindSprite("ui/icons/info"), 18, Look::NOTE);
    return list;
}

}   // namespace

LTE_Rerun_UI& LTE_Rerun_UI::AddTo(SceneObject& parent, bool inProgress) {
    SceneObject& object = Look::AddRow(parent, "rerun");
    return object.Add<LTE_Rerun_UI>([&](LTE_Rerun_UI& widget) {
        widget.inProgress = inProgress;
        widget.button = &Look::AddRowButton(object, "rerun boost", [&widget] { widget.ShowUI(); }).object();
        Look::AddPlain(widget.button->Child(0), Look::TEXT_SIZE, Look::HIGHLIGHT, true);
        localization().OnLanguageChanged.Connect(&widget, [&widget] { widget.updateFieldValue(); });
    });
}

void LTE_Rerun_UI::updateFieldValue() {
    int boost = BadgeBoostCalculator::GetBadgeBoostForEvent(inProgress).totalBoost;
    button->SetActive(boost >= 1);
    button->GetInChildren<Label>(Inactive::Include)->SetText("<sprite=59> " + Format("lte_rerun_percent", boost));
}

void LTE_Rerun_UI::clearFieldValue() const { button->GetInChildren<Label>(Inactive::Include)->SetText("-"); }

void LTE_Rerun_UI::ShowUI() {
    updateFieldValue();
    if (!button->IsActive()) return;
    Template detail("rerun detail",
                    [this](SceneObject& parent) -> SceneObject& { return AddRerunDetail(parent, inProgress); });
    ui().ShowDecisionPanel({.headerText = "lte_event_rerun",
                            .buttonParams = {DismissButton("w_ok")},
                            .objParams = {{.made = detail}},
                            .pause = false,
                            .showCloseButton = true,
                            .dismissOnBackgroundTouch = true,
                            .hideBodyBG = true});
}

}   // namespace game
