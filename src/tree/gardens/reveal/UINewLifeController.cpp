#include "tree/gardens/reveal/UINewLifeController.h"

#include "engine/canvas/Canvas.h"
#include "engine/scene/Template.h"
#include "items/ItemInfo.h"
#include "text/Localization.h"
#include "text/LocalizedCase.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

namespace {

std::string MessageFor(const ItemInfo& item) {
    using enum CategoryType;
    if (item.category == TROPHY) return LocalizedCase::ToUpperLocalized(localization().Get("s_trophy"));
    const char* term = "w_life_create";
    if (item.category == UPGRADE_TECH)
        term = item.ContainsMetaTag(MetaTag::FUTURE_GARDEN) ? "w_future_ach" : "w_age_ach";
    else if (item.category == RESEARCH_TECH) term = "w_tech_discovered";
    else if (item.type == "item_amino_acid") term = "w_amino_create";
    else if (item.type == "item_dna") term = "w_dna_create";
    return localization().Get(term);
}

// Large, and readable over whatever the garden shows behind it.
Label& Emphasise(Label& label, float size, const Color& color) {
    TextStyle style = label.Style();
    style.size = size;
    style.color = color;
    style.align = TextAlign::Center;
    style.glow = Look::NIGHT.WithAlpha(0.7f);
    style.glowWidth = 5;
    label.SetStyle(style);
    return label;
}

Tween Fade(SceneObject& card, float to) {
    CanvasGroup& group = *card.Get<CanvasGroup>();
    CancelTweens(card);
    return DriveValue(card, group.Alpha(), to, 1_s, [&group](float alpha) { group.SetAlpha(alpha); }).InRealTime();
}

const RegisterTemplate card("ui/UINewLife", [](SceneObject& layer) -> SceneObject& {
    SceneObject& card = AddRect(layer, "New life").object();
    card.Add<CanvasGroup>();
    card.Add<UINewLifeController>();
    return card;
});

}   // namespace

UINewLifeController& UINewLifeController::Show(const ItemInfo& item) {
    auto& card = *Template::Find("ui/UINewLife").Make(ui().object()).Get<UINewLifeController>();
    card.Init(item.DisplayName(), MessageFor(item));
    return card;
}

void UINewLifeController::OnCreate() {
    // A shade behind the words. It also keeps taps off the garden.
    object().Add<Image>().SetStyle({.top = Look::NIGHT.WithAlpha(0.35f), .bottom = Look::NIGHT.WithAlpha(0)});
    SceneObject& words = Look::AddColumn(object(), "words", 6);
    RectOf(words).PlaceAt(TOP, {0, -48}, {600, 110});
    msg = Emphasise(Look::AddText(words, ""), 18, Look::TEXT);
    name = Emphasise(Look::AddTitle(words, ""), 46, Look::LIFE);
    btnConfirm = Look::AddButton(object(), "w_new_life_confirm", Look::MAIN, [this] { Exit(); });
    RectOf(btnConfirm->object()).PlaceAt(BOTTOM, {0, 56}, {200, 52});
    btnConfirm->object().SetActive(false);
}

void UINewLifeController::Init(const std::string& nameText, const std::string& msgText) {
    newLifeInstance = this;
    name->SetText(nameText);
    msg->SetText(msgText);
    Get<CanvasGroup>()->SetAlpha(0);
    Fade(object(), 1).Delay(1_s);
}

void UINewLifeController::EnableInput() { btnConfirm->object().SetActive(true); }

bool UINewLifeController::TryClickOK() {
    if (!btnConfirm->object().IsActive()) return false;
    Exit();
    return true;
}

void UINewLifeController::Exit() {
    isComplete = true;
    newLifeInstance = nullptr;
    btnConfirm->object().SetActive(false);
    Fade(object(), 0).Then([this] { object().Destroy(); });
}

}   // namespace game
