#include "events/extinct/ExtinctionCard.h"

#include "engine/canvas/Canvas.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Template.h"
#include "events/rules/Extinctions.h"
#include "items/ItemInfo.h"
#include "presentation/audio/AudioController.h"
#include "text/LocalizedUiText.h"
#include "tree/gardens/reveal/UINewLifeController.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

namespace {

constexpr const char* PATH = "ui/UINewLifeExtinction";
constexpr Color ALARM = Color::Hex(0xff6a5a);

const RegisterTemplate card(PATH, [](SceneObject& layer) -> SceneObject& {
    return Template::Find("ui/UINewLife").Make(layer).Add<UiNewLifeController_Extinct>().object();
});

SceneObject& AddPage(SceneObject& card, std::string name) {
    SceneObject& page = Look::AddColumn(card, std::move(name), 4);
    RectOf(page).PlaceAt(TOP, {0, -32}, {600, 110});
    page.Add<CanvasGroup>();
    return page;
}

}   // namespace

UiNewLifeController_Extinct& UiNewLifeController_Extinct::Create() {
    return *UINewLifeController::Create(PATH).Get<UiNewLifeController_Extinct>();
}

void UiNewLifeController_Extinct::OnCreate() {
    constexpr auto Emphasise = UINewLifeController::Emphasise;
    partOne = AddPage(object(), "warning");
    msg = Emphasise(Look::AddText(*partOne, ""), 20, Look::TEXT);
    dangerText = Emphasise(Look::AddTitle(*partOne, ""), 42, ALARM);
    partTwo = AddPage(object(), "result");
    name = Emphasise(Look::AddText(*partTwo, "lte_extinction_lost"), 20, Look::TEXT);
    deathText = Emphasise(Look::AddTitle(*partTwo, ""), 64, ALARM);
}

void UiNewLifeController_Extinct::ShowPages(float warning) const {
    partOne->Get<CanvasGroup>()->SetAlpha(warning);
    partTwo->Get<CanvasGroup>()->SetAlpha(1 - warning);
    partTwo->SetActive(warning < 1);
}

void UiNewLifeController_Extinct::Init(const std::string& nameText, const std::string& msgText, float amt,
                                       const ItemInfo& info) {
    const Extinction* extinction = Extinctions::Find(info.type);
    Look::SetTerm(*dangerText, extinction ? extinction->dangerTerm : "lte_extinction_warning");
    Look::SetTerm(*msg, extinction ? extinction->messageTerm : msgText);
    if (!extinction) Look::SetTerm(*name, nameText);
    Get<UINewLifeController>()->Begin("", "", 2_s);
    Get<UINewLifeController>()->SetConfirmText(LocalizedUiText::Get("d_continue"));
    ShowPages(1);

    DriveValue(*this, 0, amt, 4.5_s, [this](float lost) {
        deathText->SetText(LocalizedUiText::Format("lte_extinction_percent", int(std::nearbyint(lost))));
    }).Delay(5.5_s);
    DriveValue(*this, 1, 0, 0.5_s, [this](float warning) { ShowPages(warning); }).Delay(6_s);
    ScaleTo(deathText->object(), 1.5f, 0.25_s).Delay(10_s).Then([this] { ScaleTo(deathText->object(), 1, 0.5_s); });
    if (extinction && extinction->isUndecided) CallLater(*this, 10.1_s, [this] { deathText->SetText("???"); });

    AudioController::getSingleton().PlayBgmInterlude("bgmLteExtinctStinger"_sound);
    AudioController::getSingleton().PlaySfx("Alert"_sound, 0.3f);
}

}   // namespace game
