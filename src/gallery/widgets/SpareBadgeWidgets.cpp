/*
 * Keeps a badge's tile up to date and celebrates a badge in a panel. The tile part polls at the
 * fixed step: it looks up the tile's own badge, climbs to the best one won in that event and sets
 * the tile up with it. The popup hands the panel a template that stacks the pictures and times the
 * effects by one filling time.
 */
#include "gallery/widgets/SpareBadgeWidgets.h"

#include "achievements/tab/UIGridItem.h"
#include "engine/canvas/CanvasParticles.h"
#include "events/rules/EventRun.h"
#include "items/ItemInfo.h"
#include "items/ItemSprites.h"
#include "presentation/effects/light/RimSparks.h"
#include "presentation/effects/motion/Shaker.h"
#include "text/LocalizedUiText.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"
#include "ui/kit/Refresher.h"
#include "ui/panels/UIDecisionPanel.h"

using namespace engine;

namespace game {

void UI_Badge_Icon::OnFixedStep() {
    UIGridItem& tile = *Get<UIGridItem>();
    const Badge_Info& database = Badge_Info::LoadedDatabase();
    // For a tile without an item, or with one that is no badge, this is null, and both the loop
    // and the update fall away.
    const Badge_Info::Badge* shown = tile.itemInfo ? database.FindBadge(tile.itemInfo->type) : nullptr;
    for (size_t i = 0; shown && i < database.badgeInfos.size(); ++i) {
        const Badge_Info::Badge& badge = database.badgeInfos[i];
        // The comparison is with the best badge so far, so the list needs no order: from tier 1,
        // won tiers 3 and 2 lead to 3, and 2 is then passed over.
        bool isHigher = badge.eventID == shown->eventID && badge.tier > shown->tier;
        if (isHigher && badge.tier != Badge_Info::BadgeTier::NONE && badge.Level() > 0) shown = &badge;
    }
    // Sets the tile up only when the badge differs, not at every fixed step.
    if (shown && shown->itemId != tile.itemInfo->type) tile.Init(ItemInfo::FindItem(shown->itemId));
}

void ShowBadgePopup(ItemInfo& badge, bool showAnim) {
    Template content("ui/UpgradeBadgeUI", [&](SceneObject& parent) -> SceneObject& {
        constexpr float SIZE = 160;
        SceneObject& stage = AddRect(parent, "upgrade").object();
        stage.Add<LayoutElement>().SetPreferredHeight(SIZE);
        SceneObject& pile = AddRect(stage, "badges").PlaceAt(CENTER, {0, 0}, Vector2(SIZE)).object();
        if (badge.ContainsMetaTag(MetaTag::ACHIEVEMENT_BADGE_INIVS))
            Look::AddIcon(pile, getSprite(badge.spriteIndex - 1), SIZE).rect().Fill();
        Image& newBadge = Look::AddIcon(pile, badge.icon(), SIZE);
        newBadge.rect().Fill();
        // Shine and sparkles both wait for this time: 1.5 seconds with the animation, none without
        // it.
        Duration filling = showAnim ? 1.5_s : 0_s;
        if (showAnim) CallLater(pile, 0_s, [&pile] { pile.Add<Shaker>().Shake(30, 3, 1.5f); }).InRealTime();
        Drive(newBadge, filling, [&newBadge](float t) {
            newBadge.SetFill({.method = FillMethod::Vertical, .amount = t});
        }).InRealTime();
        Shine(newBadge, 0.8_s).Delay(filling).InRealTime();
        CallLater(pile, filling, [&pile] {
            AddCanvasParticles(pile, "sparkles", RimSparks(Look::HIGHLIGHT, SIZE / 2)).Emit(40);
        }).InRealTime();
        return stage;
    });
    badge.view = ui().ShowDecisionPanel(
        {.buttonParams = {DismissButton("w_ok")}, .objParams = {{.made = content}}, .pause = false});
}

}   // namespace game
