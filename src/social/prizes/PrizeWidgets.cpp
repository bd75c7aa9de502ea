/*
 * Builds rewards as canvas objects: small boxes for a row, a grid of cards that sums up a prize,
 * and the large cards of a cutscene. The tiles and the reward card take their sprite from
 * GetSprite, so a box without a LootboxInfo gets a null sprite in both. A cutscene card starts
 * transparent in OnCreate and gets its parts in Init. Play must follow Init, because it reads
 * image and amount to tell the prize from the other parts. Close ends the card's life.
 */
#include "social/prizes/PrizeWidgets.h"

#include "rewards/gifts/RewardFlight.h"
#include "rewards/rules/LootboxInfo.h"
#include "text/LocalizedCase.h"
#include "text/LocalizedUiText.h"
#include "text/ReadableNumbers.h"
#include "ui/UIManager.h"
#include "ui/hud/UIPopupManager.h"
#include "ui/kit/Look.h"

namespace game {

using namespace engine;

namespace {

Label& AddCentred(SceneObject& parent, float size, const Color& color, const std::string& text) {
    Label& label = Look::AddPlain(parent, size, color, true);
    Look::Align(label, TextAlign::Center);
    label.SetText(text);
    return label;
}

SceneObject& AddTile(SceneObject& parent, const PrizeCardData& part, float picture, float words,
                     const std::string& amount) {
    SceneObject& tile = Look::AddColumn(parent, "reward", 1);
    Look::AddIcon(tile, SegLeaderboardPrizeTextures::GetSprite(part.kind, part.lootboxID), picture);
    AddCentred(tile, words, Look::TEXT, amount);
    return tile;
}

// The two tests exclude each other, so a kind starts one flight at most, and a kind named in
// neither starts none.
void Burst(Reward::Kind kind, Vector2 place) {
    using enum Reward::Kind;
    if (kind == DarkMatter || kind == Mutagen) LetFly(kind, 30, place, {.arcStrength = 200});
    if (kind == Varadodiz || kind == Logits)
        LetFly(kind, 10, place, {.spawnDuration = 0.3_s, .arcStrength = 200, .forceOffscreen = true});
}

}   // namespace

const Sprite* SegLeaderboardPrizeTextures::GetSprite(Reward::Kind kind, std::string_view lootboxID) {
    // An unknown box gives null before Icon is asked for it. Kinds that are no box skip the
    // lookup, so their lootboxID doesn't matter to the test.
    return Reward::Of(kind).IsBox() && !LootboxInfo::Find(lootboxID) ? nullptr : Reward::Of(kind).Icon(lootboxID);
}

void AddRewardBox(SceneObject& row, const PrizeCardData& part) {
    std::string amount = FormatNumber(double(part.amount), "N0");
    if (Reward::Of(part.kind).IsBox()) amount = TimesText(amount);
    // Minimum and preferred width are both 38 and nothing is flexible, so the row has no reason to
    // stretch a box with a short amount.
    AddTile(row, part, 24, 13, amount)
        .Add<LayoutElement>()
        .SetMin({38, LayoutElement::UNSET})
        .SetPreferredWidth(38)
        .SetFlexible({0, 0});
}

SceneObject& AddPrizeSummary(SceneObject& parent, const SegLeaderboardRankGroup& prize) {
    std::vector<PrizeCardData> parts = PrizeSegments::Contents(prize);
    SceneObject& cardGrid = AddRect(parent, "SegLeaderboardPrizeSummary").object();
    GridLayout& grid = cardGrid.Add<GridLayout>();
    grid.SetCellSize({112, 104});
    grid.SetSpacing(10);
    // Four rewards make two rows of two instead of three and one. Otherwise there are as many
    // columns as rewards, up to three: five rewards fill rows of three and two. An empty prize
    // still gets one column, not zero.
    grid.SetColumns(parts.size() == 4 ? 2 : std::clamp(int(parts.size()), 1, 3));
    grid.SetAlignment(TOP);
    for (const PrizeCardData& part : parts) {
        SceneObject& card = AddTile(cardGrid, part, 58, 18, MakeReadableNumber(part.amount, {.compact = true}));
        card.Get<VerticalLayout>()->SetAlignment(CENTER);
        card.Add<Image>().SetStyle(Look::RowGlass());
    }
    return cardGrid;
}

// -- The cards of the cutscene

void PrizeCard::OnCreate() {
    // The height of 0 is a start value. The fitter below sets it from the content, while the width
    // stays 400.
    RectOf(object()).PlaceAt(CENTER, {0, 20}, {400, 0});
    object().Add<SizeFitter>().SetFits(false, true);
    object().Add<CanvasGroup>().SetAlpha(0);
    Get<CanvasGroup>()->SetBlocksPointer(false);
}

// Image and amount grow from a tenth of their size and take 0.2 s longer than the rest, which
// starts at half size. With a duration of 0.2 s, the prize settles after 0.4 s and the other parts
// after 0.2 s.
void PrizeCard::Play(Duration duration) {
    for (const auto& part : object().Children()) {
        bool isPrize = part.get() == &image->object() || part.get() == &amount->object();
        part->SetScale(isPrize ? 0.1f : 0.5f);
        ScaleTo(*part, 1, isPrize ? duration + 0.2_s : duration).Ease(OutBack);
    }
    FadeTo(*Get<CanvasGroup>(), 1, duration);
    Shine(*image, 0.8_s).Delay(0.2_s);
}

void PrizeCard::Close(Duration duration) {
    // Comes before the new tweens, as it would cancel those too. The destruction is delayed by
    // their duration, so the object outlives its own fade.
    CancelTweens(object());
    ScaleTo(object(), 2, duration).Ease(OutQuad);
    FadeTo(*Get<CanvasGroup>(), 0, duration);
    object().Destroy(duration);
}

void SegLeaderboardCongrats3D::Init(int place) {
    AddCentred(object(), 34, Look::LIFE, LocalizedUiText::Get("seg_congrats"));
    // The first match wins, so the limits must rise. Place 7 is silver with the top medal and
    // reads "#7". Place 60 has the default colour and the plain medal, but still reads "#60". From
    // 101 on a segment's term replaces the number, for place 300 "seg_rank_top_500".
    Color tint = place == 1    ? diamond
                 : place == 2  ? platinum
                 : place == 3  ? gold
                 : place <= 10 ? silver
                 : place <= 25 ? bronze
                               : defaultColor;
    const char* medal = place <= 25 ? "ui/boards/top_medal" : "ui/boards/medal";
    const char* segment = place <= 250   ? "seg_rank_top_250"
                          : place <= 500 ? "seg_rank_top_500"
                                         : "seg_rank_participant";
    image = &Look::AddIcon(object(), FindSprite(medal), 220, tint);
    amount = &AddCentred(object(), 44, tint, place <= 100 ? fmt::format("#{}", place) : LocalizedUiText::Get(segment));
}

void SegLeaderboardPrizeUI::Init(const PrizeCardData& part) {
    const Reward& reward = Reward::Of(part.kind);
    std::string name = LocalizedCase::CapitalizeFirstLocalized(reward.Name(part.lootboxID));
    AddCentred(object(), 30, Look::LIFE, name);
    image = &Look::AddIcon(object(), SegLeaderboardPrizeTextures::GetSprite(part.kind, part.lootboxID), 180);
    amount = &AddCentred(object(), 44, WHITE, MakeReadableNumber(part.amount));
    Look::Align(Look::AddText(object(), reward.Use(part.lootboxID)), TextAlign::Center);
    // Starts within Init, while the card is still transparent, from the screen position of the
    // card's own origin.
    Burst(part.kind, RectOf(object()).ToScreen({0, 0}));
}

}   // namespace game
