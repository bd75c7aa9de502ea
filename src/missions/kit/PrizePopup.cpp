#include "missions/kit/PrizePopup.h"

#include "engine/base/FreePlace.h"
#include "missions/kit/MissionRow.h"
#include "missions/rules/MissionData.h"
#include "missions/rules/PrimaryMissionInteractionCatalog.h"
#include "missions/rules/Prize.h"
#include "presentation/audio/AudioController.h"
#include "rewards/gifts/RewardFlight.h"
#include "stores/rules/Artifacts.h"
#include "text/CurrencyTexts.h"
#include "text/LocalizedCase.h"
#include "text/LocalizedUiText.h"
#include "text/ReadableNumbers.h"
#include "tree/hud/Hud.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"
#include "ui/kit/UIButtonBase.h"
#include "ui/panels/UIBasePanel.h"

namespace game {

using namespace engine;

namespace {

SceneObject& AddCentredRow(SceneObject& parent, const Sprite* icon, float size, const Color& color = WHITE) {
    SceneObject& row = Look::AddRow(parent, "line", 10);
    row.Get<HorizontalLayout>()->SetAlignment(CENTER);
    if (icon) Look::AddIcon(row, icon, size, color);
    return row;
}

std::string WithoutTags(std::string text) {
    for (size_t from = 0; (from = text.find('<', from)) != text.npos;) {
        size_t to = text.find('>', from);
        if (to == text.npos) break;
        text.erase(from, to - from + 1);
    }
    return std::string(Trim(text));
}

// "Collect Sponge  25 / 25", as in the mission's row. The number follows the caption, since each language would put it
// elsewhere in the sentence. A caption such as "Reach level 30" names the number itself.
std::string MissionLine(const std::string& taggedCaption, double goal) {
    std::string caption = WithoutTags(taggedCaption);
    std::string count = MakeReadableNumber(goal, {.compact = true, .omitsZeros = true});
    return goal <= 1 || caption.find(count) != caption.npos ? caption
                                                            : fmt::format("{}  {} / {}", caption, count, count);
}

}   // namespace

std::string PrizePopup::UseOf(Reward::Kind kind) {
    using enum Reward::Kind;
    if (kind == Logits) return Artifacts::WhatLogitsAreFor();
    if (kind == DinoTheme) return UseOf(Mutagen) + "\n" + UseOf(Geode);
    if (kind == BeyondTheme) return UseOf(DarkMatter) + "\n" + UseOf(Star);
    const Reward& reward = Reward::Of(kind);
    return reward.GoesIntoBank() ? "" : reward.Use();
}

void PrizePopup::Show(const Content& content) {
    if (open) open->FadeOut();
    BuildScope building;
    UIButtonBase& button = Look::AddRowButton(ui().GetPanelContainer(), "prize popup", nullptr);
    SceneObject& card = button.object();
    RectOf(card).PlaceAt(CENTER, {0, 120}, {0, 0});
    card.Add<SizeFitter>();
    card.Add<TouchArea>();   // it stays while the card shrinks, and takes the second half of a double click
    ImageStyle glass = Look::Glass();
    glass.border = Look::HIGHLIGHT.WithAlpha(0.7f);
    glass.borderWidth = 1.5f;
    card.Child(0).Get<Image>()->SetStyle(glass);
    card.Child(0).Get<HorizontalLayout>()->SetPadding({.left = 30, .right = 30, .top = 18, .bottom = 20});

    SceneObject& lines = Look::AddColumn(card.Child(0), "lines", 10);
    lines.Add<LayoutElement>().SetMin({220, -1});
    Look::AddTitle(lines, content.header);
    if (!content.missionName.empty())
        Look::AddNote(AddCentredRow(lines, content.missionIcon, 22, content.missionIconColor), content.missionName);
    if (content.rewardIcon || !content.amount.empty()) {
        SceneObject& prize = AddCentredRow(lines, content.rewardIcon, 52);
        if (!content.amount.empty()) Look::AddTitle(prize, content.amount).SetColor(Look::HIGHLIGHT);
    }
    if (!content.note.empty()) Look::Align(Look::AddNote(lines, content.note), TextAlign::Center);

    PrizePopup& popup = card.Add<PrizePopup>();
    open = popup;
    popup.logitsToFly = content.logitsToFly;
    button.onButtonDown = [&popup] { popup.FadeOut(); };
    card.SetScale(0);
    popup.scaling = ScaleTo(card, 1, 0.27_s).Ease(OutQuad).InRealTime();
    constexpr Duration TO_READ_A_NOTE = 9_s;
    Duration stay = content.note.empty() ? content.stay : std::max(content.stay, TO_READ_A_NOTE);
    popup.staying = CallLater(popup, stay, [&popup] { popup.FadeOut(); }).InRealTime();
    AudioController::getSingleton().PlayOneOfMany("collect_logit"_sound);
}

// The card covers neither the next missions nor anything else of the HUD.
void PrizePopup::OnStart() {
    constexpr float GAP = 12;
    const Hud* hud = dynamic_cast<Hud*>(ui().hud.Get());
    Rect world = hud ? hud->HudBase::WorldArea() : Rect();
    if (world.IsEmpty()) return;
    CanvasRect& card = RectOf(object());
    CanvasRect& layer = *card.Parent();
    Vector2 half = Vector2(card.PreferredWidth(), card.PreferredHeight()) / 2.f + GAP;
    half *= ui().Canvas().ScaleFactor();
    std::vector<Rect> taken = hud->CoveredPlaces();
    for (Rect& place : taken) place = {place.min - half, place.max + half};
    Rect allowed{world.min + half, glm::max(world.max - half, world.min + half)};
    Vector2 wanted = layer.ToScreen(layer.Area().Center() + card.AnchoredPosition());
    card.SetAnchoredPosition(layer.ToLocal(NearestFreePlace(wanted, allowed, taken)) - layer.Area().Center());
}

void PrizePopup::OnFrame() {
    if (showRuns && show.expired()) FadeOut();   // the show that has brought the card keeps it
    if (!UIBasePanel::ActivePanel()) return;
    FadeOut();
    object().Destroy();   // it would fade over the panel
}

void PrizePopup::FadeOut() {
    if (open != this) return;
    open = nullptr;
    words.reset();
    AudioController::getSingleton().PlayOneOfMany("swipeOut"_sound);
    scaling = ScaleTo(object().Child(0), 0, 0.13_s).Ease(InQuad).InRealTime();
    CallLater(*this, 0.2_s, [this] { object().Destroy(); }).InRealTime();
    if (logitsToFly == 0 || showRuns) return;
    LetFly(Reward::Kind::Logits, logitsToFly, RectOf(object()).AreaOnScreen().Center(), {1_s, 0.8_s, 150, 20});
}

void RewardPopupUI::Show(const MissionsV2::Mission& mission) {
    PrizePopup::Content content{.header = "mission_complete"};
    if (!mission.objectives.empty()) {
        const MissionsV2::Objective& first = mission.objectives.front();
        content.missionIcon = first.GetIcon();
        content.missionIconColor = PrimaryMissionInteractionCatalog::GetIconColor(first.reqItemId.Id());
        content.missionName = MissionLine(first.GetCaption(false), first.reqAmount);
    }
    if (!mission.prizes.empty()) {
        content.rewardIcon = mission.prizes.front()->GetIcon();
        content.amount = TimesText(mission.prizes.front()->GetAmountText());
        content.note = PrizePopup::UseOf(mission.prizes.front()->kind);
    }
    PrizePopup::Show(content);
}

void UIDurireUnlock::Init(int numDurires, Reward::Kind prizeType) {
    const auto& reward = ::game::Reward::Of(prizeType);
    PrizePopup::Show({.header = LocalizedCase::CapitalizeFirstLocalized(reward.Name()),
                      .amount = fmt::format("{} {}", reward.sign, numDurires),
                      .logitsToFly = prizeType == ::game::Reward::Kind::Logits ? numDurires : 0});
}

void UIDurireUnlock::InitEventComplete(int missionsLeft) {
    PrizePopup::Show(
        {.header = "exploration_complete",
         .amount = "<sprite name=EmojiOne_37>",
         .note = missionsLeft > 0 ? LocalizedUiText::Format("exploration_missions_left", missionsLeft) : "",
         .stay = 16.4_s});
}

void UIDurireUnlock::Reward(const MissionGroup& mg) {
    if (mg.missions.empty()) return;
    const Mission& first = *mg.missions.front();
    double amount = mg.GetPrizeAmount();
    PrizePopup::Show({.header = "mission_complete",
                      .missionIcon = first.GetIcon(),
                      .missionName = MissionLine(first.GetCaption(false), first.reqAmount),
                      .rewardIcon = mg.GetIcon(),
                      .amount = amount > 0 ? TimesText(MakeReadableNumber(amount, {.compact = true})) : ""});
}

}   // namespace game
