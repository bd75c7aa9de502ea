/*
 * Draws one tile for an achievement or badge and answers presses on it. The look follows from the
 * item's owned amount and its tags: RenderView compares the amount with the one it drew last and
 * returns early if they are equal. Pointer and trigger presses both end in ButtonClick, which
 * claims a waiting prize first and then tells the rest of the interface. A claim that succeeds
 * goes on to ShowClaim, which redraws the tile before it animates the picture.
 */
#include "achievements/tab/UIGridItem.h"

#include "achievements/moments/ThankYouNote.h"
#include "achievements/narrator/NarratedObject.h"
#include "achievements/rules/AchievementClaims.h"
#include "items/Achievement.h"
#include "items/ItemInfo.h"
#include "presentation/audio/AudioController.h"
#include "tree/views/GameViewTechTree.h"
#include "ui/UIManager.h"
#include "ui/hud/PopNote.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

using enum MetaTag;

UIGridItem& UIGridItem::Add(SceneObject& parent, ItemInfo& item) {
    SceneObject& object = AddRect(parent, "tile " + item.GetId()).object();
    return object.Add<UIGridItem>([&](UIGridItem& tile) {
        tile.itemInfo = item;
        tile.face = object.Add<Image>();
        tile.icon = AddRect(object, "icon").Fill(Margins::All(4)).object().Add<Image>();
        tile.icon->SetFit(ImageFit::Inside);
        tile.icon->takesPointer = false;
        // Comes last, because it draws into the face and icon set just above.
        tile.RenderView();
    });
}

void UIGridItem::Init(ItemInfo& item) {
    itemInfo = item;
    // The new item may own the same amount as the old one. Without the reset RenderView would then
    // return early and leave the old picture standing.
    shownOwned.reset();
    RenderView();
}

void UIGridItem::RenderView() {
    // An empty shownOwned equals no amount, so the first call after Add or Init draws even when
    // the item owns 0.
    if (!itemInfo || shownOwned == itemInfo->owned()) return;
    double owned = *(shownOwned = itemInfo->owned());
    bool isLocked = owned <= 0, waits = owned == Achievement::EARNED;
    // A locked badge keeps its own picture, faint and at full size; another locked item shows the
    // lock at 0.42 of the size.
    bool isBadge = itemInfo->ContainsMetaTag(ACHIEVEMENT_BADGE), showsLock = isLocked && !isBadge;

    ImageStyle style{.top = Look::LIFE.WithAlpha(isLocked ? 0.025f : 0.08f),
                     .bottom = Look::LIFE.WithAlpha(isLocked ? 0.025f : 0.03f),
                     .radius = Look::BUTTON_RADIUS};
    if (waits) {
        style.top = Look::LIFE.WithAlpha(0.12f);
        style.bottom = Look::HIGHLIGHT.WithAlpha(0.38f);
        style.border = Look::HIGHLIGHT;
        style.borderWidth = 1.5f;
        style.glow = Look::HIGHLIGHT.WithAlpha(0.4f);
        style.glowWidth = 9;
    }
    face->SetStyle(style);
    icon->SetSprite(showsLock ? FindSprite("ui/icons/locked") : itemInfo->icon());
    icon->SetColor(isLocked ? Look::NOTE.WithAlpha(0.22f) : waits ? Look::NOTE.WithAlpha(0.6f) : WHITE);
    icon->object().SetScale(showsLock ? 0.42f : 1);

    // The rank is the owned amount less one, so a badge above CLAIMED that owns 4 shows 3. A
    // waiting prize goes before the rank, and with neither the corner is hidden.
    bool hasRank = isBadge && owned > Achievement::CLAIMED;
    ShowCorner(waits     ? fmt::format("<sprite=4>{}", AchievementClaims::RewardOf(*itemInfo))
               : hasRank ? fmt::to_string(itemInfo->OwnedInt() - 1)
                         : "");
    // A locked supporter tile is switched off whole, which also makes IsNodeEnabled false. A later
    // RenderView with an amount above 0 brings it back.
    if (itemInfo->ContainsMetaTag(ACHIEVEMENT_SUPPORTER)) object().SetActive(!isLocked);
}

void UIGridItem::ShowCorner(const std::string& text) {
    if (!corner && !text.empty()) {
        corner = Look::AddChip(object(), "", Look::NIGHT);
        // The label sits inside the chip, so padding, size and place are set on its parent. Below,
        // the parent is also what gets hidden, or an empty chip would remain.
        SceneObject& chip = *corner->object().Parent();
        chip.Get<PileLayout>()->SetPadding({.left = 4, .right = 5});
        chip.Add<SizeFitter>();
        RectOf(chip).PlaceAt(BOTTOM_RIGHT, {-2, 2}, {});
        corner->SetColor(Look::HIGHLIGHT);
        corner->takesPointer = false;
    }
    if (!corner) return;
    corner->SetText(text);
    corner->object().Parent()->SetActive(!text.empty());
}

void UIGridItem::OnPointerClick(PointerEvent& event) {
    if (event.IsPrimary()) ButtonClick();
}

bool UIGridItem::TryTriggerItem(int verb, bool) {
    // Stricter than a pointer press: a trigger counts only while a prize waits. On a claimed tile
    // it returns false and nothing is replayed.
    if (!Accepts(verb) || !itemInfo || itemInfo->owned() != Achievement::EARNED) return false;
    ButtonClick();
    return true;
}

void UIGridItem::ButtonClick() {
    if (!itemInfo || !itemInfo->OwnsAnyAmountOf()) return;
    ItemInfo& item = *itemInfo;
    // Claiming comes before the calls below, so that those who hear of the item find it already
    // claimed.
    bool isClaimedNow = AchievementClaims::Claim(item, RectOf(object()).AreaOnScreen().Center()) > 0;
    GameViewTechTree::SetCurrentInfo(&item);
    AudioController::getSingleton().PlaySfx("AchievementHover"_sound);
    Shine(*face, 0.5_s).InRealTime();
    // The replay opens only on a press that claimed nothing, so it doesn't cover the claim's
    // animation.
    if (isClaimedNow) ShowClaim();
    else if (item.ContainsMetaTag(ACHIEVEMENT_NARRATOR)) NarratedObject::ShowReplayPopup(item.GetId());
    if (item.ContainsMetaTag(ACHIEVEMENT_BADGE)) OnBadgePressed.Raise(item);
    ThankYouNote::ShowFor(item);
    UIManager::onNotification.Raise(item);
}

// The picture drops into its place, like a stamp.
void UIGridItem::ShowClaim(bool isLoud) {
    if (auto* notes = ui().Find<PopNotes>()) notes->Kill(*itemInfo);
    // Must run before the start pose is set below, since it writes the icon's colour and scale
    // itself.
    RenderView();
    // Great achievements stop here, with the tile redrawn but no drop and no sounds.
    if (AchievementClaims::IsGreat(*itemInfo)) return;
    // Start pose: invisible, a quarter too large and 12 units too high. The three motions below
    // bring it to full colour, scale 1 and height 0.
    icon->SetColor(WHITE.WithAlpha(0));
    icon->object().SetScale(1.25f);
    icon->rect().SetAnchoredPosition({0, 12});
    FadeTo(*icon, 1, 0.25_s).InRealTime();
    ScaleTo(icon->object(), 1, 0.6_s).Ease(OutBounce).InRealTime();
    MoveAnchoredYTo(icon->rect(), 0, 0.6_s).Ease(OutBounce).InRealTime();
    Shine(*face, 0.5_s).Delay(0.4_s).InRealTime();
    // A quiet claim has the same motion and leaves out just the sounds.
    if (!isLoud) return;
    AudioController::getSingleton().PlaySfx("AchievementThud"_sound);
    AudioController::getSingleton().PlaySfx("AchievementAffirmation"_sound, 1, 1, 1);
}

}   // namespace game
