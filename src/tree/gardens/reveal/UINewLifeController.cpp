/*
 * Builds the card of a reveal, chooses its words and runs it until the player confirms. Create
 * makes a card from one of the two templates registered here, and each way to fill it ends in
 * Begin, which hides the button and starts the fade in. The button stays away until EnableInput is
 * called, so whoever shows a card must also see to that. Exit fades the card out, gives back the
 * HUD outside event scenes, destroys the card and raises OnGone if an item was set. The static
 * newLifeInstance points to the card from Begin to Exit.
 */
#include "tree/gardens/reveal/UINewLifeController.h"

#include "core/GameScene.h"
#include "engine/base/Log.h"
#include "engine/canvas/Canvas.h"
#include "engine/scene/Template.h"
#include "items/ItemInfo.h"
#include "items/NamesOfEvents.h"
#include "text/Localization.h"
#include "text/LocalizedCase.h"
#include "text/LocalizedUiText.h"
#include "text/ReadableNumbers.h"
#include "ui/UIManager.h"
#include "ui/hud/HudBase.h"
#include "ui/kit/Look.h"
#include "ui/kit/TextEffects.h"

using namespace engine;

namespace game {

namespace {

// A headline as a translation key, with words to use if the translation is missing.
struct Message {
    const char* term;
    bool isUpperCase = false;
    const char* fallback = "";
};

// Picks the headline by the first case that fits, so the order matters. Outside the beyond and
// event scenes, an UPGRADE_TECH item with the trophy tag gets the headline of an age or future
// garden, not that of a trophy.
Message MessageFor(const ItemInfo& item) {
    using enum CategoryType;
    constexpr int FIRST_INTERSTELLAR_RANK = 18;
    constexpr Message OF_A_TROPHY{"s_trophy", true};
    bool isTrophy = item.ContainsMetaTag(MetaTag::LTE_TROPHY) || item.category == TROPHY;
    if (GameScene::IsBeyond()) {
        if (isTrophy) return OF_A_TROPHY;
        // Rank 17 still gets the plain discovery; from rank 18 on it is the interstellar one.
        if (ItemInfo::GetCurrentRank() < FIRST_INTERSTELLAR_RANK) return {"s_disco", true};
        return {"s_disco_interstellar_object", true, "Discovered Interstellar Object"};
    }
    if (GameScene::IsEventScene()) return {"w_newLife_title_1", true, "Generator Unlocked"};
    if (item.category == UPGRADE_TECH)
        return {item.ContainsMetaTag(MetaTag::FUTURE_GARDEN) ? "w_future_ach" : "w_age_ach"};
    if (isTrophy) return OF_A_TROPHY;
    if (item.category == RESEARCH_TECH) return {"w_tech_discovered"};
    if (item.type == "item_amino_acid") return {"w_amino_create"};
    return {item.type == "item_dna" ? "w_dna_create" : "w_life_create"};
}

// A text that is empty or equal to its key counts as missing. Then "w_newLife_title_1" becomes
// "Generator Unlocked" and is put in capitals, while "w_life_create", which has no fallback, shows
// the key itself.
std::string TextOf(const Message& message) {
    std::string text = localization().Get(message.term);
    if (text.empty() || text == message.term) {
        LogError("Missing translation for {}, using hardcoded version instead", message.term);
        text = message.fallback;
    }
    if (text.empty()) {
        LogError("Missing translation for {}, using wantedTranslationKey instead!", message.term);
        text = message.term;
    }
    return message.isUpperCase ? LocalizedCase::ToUpperLocalized(text) : text;
}

std::string AsDate(const std::string& text) { return "<size=20>" + text + "</size>"; }

// The CanvasGroup is needed because the fades use it without a check. hasOwnBackdrop must be set
// before OnCreate runs, which reads it to choose the shade and to decide on a picture.
Template::Function Card(bool hasOwnBackdrop) {
    return [=](SceneObject& layer) -> SceneObject& {
        SceneObject& card = AddRect(layer, "New life").object();
        card.Add<CanvasGroup>();
        card.Add<UINewLifeController>().hasOwnBackdrop = hasOwnBackdrop;
        return card;
    };
}

const RegisterTemplate CARDS[] = {{"ui/UINewLife", Card(false)}, {"ui/UINewLifeNoGarden", Card(true)}};

}   // namespace

// The path must be one of those registered above, or of another template that carries this
// component.
UINewLifeController& UINewLifeController::Create(std::string_view path) {
    return *Template::Find(path).Make(ui().object()).Get<UINewLifeController>();
}

UINewLifeController& UINewLifeController::Show(const ItemInfo& item) {
    UINewLifeController& card = Create();
    // Looks the item up by its type, because the card keeps a reference that isn't const, for
    // OnGone.
    card.Init(ItemInfo::FindItem(item.type));
    return card;
}

// Changes a copy of the label's present style, so that whatever isn't set here, such as the font,
// stays as it was.
Label& UINewLifeController::Emphasise(Label& label, float size, const Color& color) {
    TextStyle style = label.Style();
    style.size = size;
    style.color = color;
    style.align = TextAlign::Center;
    style.glow = Look::NIGHT.WithAlpha(0.7f);
    style.glowWidth = 5;
    label.SetStyle(style);
    return label;
}

void UINewLifeController::OnCreate() {
    // Adds a shade behind the words, which also keeps taps off the garden.
    object().Add<Image>().SetStyle({.top = Look::NIGHT.WithAlpha(hasOwnBackdrop ? 0.94f : 0.35f),
                                    .bottom = Look::NIGHT.WithAlpha(hasOwnBackdrop ? 0.86f : 0)});
    // Only this kind of card gets an icon. On the other one it stays null, and SetImage does
    // nothing.
    if (hasOwnBackdrop) {
        icon = Look::AddIcon(object(), nullptr, 220);
        icon->rect().PlaceAt(CENTER, {0, -10}, {220, 220});
        icon->object().SetActive(false);
    }
    SceneObject& words = Look::AddColumn(object(), "words", 6);
    RectOf(words).PlaceAt(TOP, {0, -48}, {600, 110});
    msg = Emphasise(Look::AddText(words, ""), 18, Look::TEXT);
    name = Emphasise(Look::AddTitle(words, ""), 46, Look::LIFE);
    btnConfirm = Look::AddButton(object(), "w_new_life_confirm", Look::MAIN, [this] { Exit(); });
    RectOf(btnConfirm->object()).PlaceAt(BOTTOM, {0, 56}, {200, 52});
    btnConfirm->object().SetActive(false);
}

// Ends only the fade before it: the count on a card, for example, goes on while the card leaves.
Tween UINewLifeController::FadeTo(float to) {
    CanvasGroup& group = *Get<CanvasGroup>();
    // Starts from the alpha of this moment: a card that is confirmed at 0.4 fades from 0.4 to 0
    // without a jump, still over a full second.
    fading = DriveValue(*this, group.Alpha(), to, 1_s, [&group](float alpha) { group.SetAlpha(alpha); }).InRealTime();
    return fading;
}

// -- The words of the card

void UINewLifeController::Begin(const std::string& nameText, const std::string& msgText, Duration delay) {
    newLifeInstance = this;
    name->SetText(nameText);
    msg->SetText(msgText);
    btnConfirm->object().SetActive(false);
    // Must come before FadeTo, which reads the present alpha as its start, even if the fade itself
    // is delayed.
    Get<CanvasGroup>()->SetAlpha(0);
    FadeTo(1).Delay(delay);
}

void UINewLifeController::Init(const std::string& nameText, const std::string& msgText) {
    Begin(nameText, msgText, 1_s);
}

void UINewLifeController::Init(ItemInfo& setInfo, const std::string& overrideName) {
    // Without this, Exit would have no item for OnGone. Cards that are filled with bare texts
    // raise nothing.
    SetInfo(setInfo);
    Init(overrideName.empty() ? setInfo.DisplayName() : overrideName, TextOf(MessageFor(setInfo)));
    bool isInvention = setInfo.cost().b > 0;
    if (isInvention) SetConfirmText(LocalizedUiText::Get("d_continue"));   // some of them are terrible
}

void UINewLifeController::InitGlitch(const std::string& nameText, const std::string& msgText) {
    glitchText = nameText;
    Init(TextGlitcher::GlitchText(nameText), msgText);
}

void UINewLifeController::OnFixedStep() {
    // Scrambles the kept original each time, not the last result, so the name doesn't drift away
    // from its letters.
    if (!glitchText.empty()) name->SetText(TextGlitcher::GlitchText(glitchText));
}

// The name given here is soon replaced, by question marks or by the running years. The count takes
// 5 seconds and doesn't wait for the fade, which starts after 1.5.
void UINewLifeController::InitExtinct(const std::string& nameText, const std::string& msgText, const Stage& stage) {
    Begin(LocalizedCase::ToUpperLocalized(nameText), msgText, 1.5_s);
    if (stage.stageId == "Cockroach") return name->SetText(AsDate("???"));
    Tween years = DriveValue(*name, stage.lastMillionYearsAgo, stage.currentMillionYearsAgo, 5_s,
                             [this](float value) { SetBottomText(value); });
    if (stage.stageId != "Human Activity") return;
    // Stops the count before its end and shows the text for today. Without the cancelling, the
    // count would write over that text.
    CallLater(*name, 3.1_s, [this, years]() mutable {
        years.Cancel();
        SetCustomBottomText();
    });
}

// The sign chooses the wording and the number loses it: -3.6 becomes 4 with the term for years
// from now. Only exactly 0 gives the term for today, which SetCustomBottomText relies on.
void UINewLifeController::SetBottomText(float millionYearsAgo) {
    int whole = std::abs(int(std::nearbyint(millionYearsAgo)));   // halves go to the even neighbour
    const char* term = millionYearsAgo > 0 ? NamesOfEvents::YEARS_AGO : NamesOfEvents::YEARS_FROM_NOW;
    if (millionYearsAgo == 0) term = NamesOfEvents::TODAY;
    name->SetText(AsDate(LocalizedUiText::Format(term, Counted{double(whole), MakeReadableMillions(whole)})));
}

void UINewLifeController::SetImage(const Sprite* sprite) {
    if (!icon) return;
    icon->SetSprite(sprite);
    icon->object().SetActive(sprite != nullptr);
}

void UINewLifeController::SetInfo(ItemInfo& item) { info = item; }

// -- The player confirms

void UINewLifeController::SetConfirmText(const std::string& text) { btnConfirm->SetText(text); }

// After Exit the button stays away, even if a timer from EnableInputAfterTime is still to come.
void UINewLifeController::EnableInput() { btnConfirm->object().SetActive(!isComplete); }

void UINewLifeController::EnableInputAfterTime(float delay) {
    HudState before = ui().hud ? ui().hud->GetState() : HudState::Unloaded;
    CallLater(*this, Duration::Seconds(delay), [this, before] {
        EnableInput();
        if (ui().hudCanvasGroup) ui().hudCanvasGroup->FadeIn(0.5_s);
        if (ui().hud) ui().hud->SetState(before, 1_s);
    }).InRealTime();
}

bool UINewLifeController::TryClickOK() {
    // The visible button is the only sign that the card may be confirmed, so a second call during
    // the fade out returns false.
    if (!btnConfirm->object().IsActive()) return false;
    Exit();
    return true;
}

void UINewLifeController::Exit() {
    isComplete = true;
    newLifeInstance = nullptr;
    btnConfirm->object().SetActive(false);
    FadeTo(0).Then([this] {
        if (!GameScene::IsEventScene() && ui().hudCanvasGroup) ui().hudCanvasGroup->FadeIn(0.5_s);
        object().Destroy();
        if (info) OnGone.Raise(*info);
    });
}

}   // namespace game
