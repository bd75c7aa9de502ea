#include "boosts/boost/BoostViews.h"

#include "boosts/rules/Boost.h"
#include "core/ConstantColors.h"
#include "core/SimulationTraits.h"
#include "economy/BoostTime.h"
#include "engine/canvas/Layout.h"
#include "engine/motion/Turns.h"
#include "engine/pictures/InlineSprites.h"
#include "engine/pictures/Sprite.h"
#include "engine/render/Particles.h"
#include "items/EventData.h"
#include "presentation/effects/light/Pulses.h"
#include "text/Localization.h"
#include "text/LocalizedCase.h"
#include "text/LocalizedTime.h"
#include "text/LocalizedUiText.h"
#include "text/TextDef.h"
#include "ui/kit/SmallWidgets.h"

using namespace engine;

namespace game {

namespace {

constexpr Color BOOSTED = Constants::COLOR_BOOST, OVERDRIVE = Constants::COLOR_BAR_ACTIVE_BOOST2;

constexpr const char* SIGN_OF_EVENT = "SignOfEvent";   // among the pictures for texts

// The sign on the button. Each event has one of its own.
std::string ShownSign(std::string usual) {
    return LTEData::playing ? fmt::format("<sprite name={}>", SIGN_OF_EVENT) : usual.erase(0, 1);   // a space
}

int SecondsLeft() { return int(std::ceil(std::min(BoostTime::Current().MinutesLeft() * 60, 1e9))); }

}   // namespace

// -- The button on the HUD

UIWatchVideo& UIWatchVideo::AddTo(SceneObject& column) {
    return AddMeter<UIWatchVideo>(
        column, "Boost", BOOSTED, ADBoostButton::OnAdBoostButtonPressed, [](UIWatchVideo& meter) {
            Look::SetTerm(*meter.name, "");
            Look::KeepToOneLine(*meter.name);
            AddHoverName(meter.object(), "w_boost");
            const LTEData* event = LTEData::playing;
            if (const Sprite* sign = event ? FindSprite(event->spriteURL) : nullptr)
                ReplaceInlineSprite(SIGN_OF_EVENT, *sign);
            localization().OnLanguageChanged.Connect(&meter, [&meter] { meter.untilUpdate = 0; });
        });
}

void UIWatchVideo::OnFrame() {
    untilUpdate -= clocks().RealDeltaTime();
    if (SecondsLeft() != shownSeconds || untilUpdate <= 0) UpdateStatus();
    if (shownSeconds == 0) bar->SetAlpha(AlphaInOut::alphaValue());
}

void UIWatchVideo::UpdateStatus() {
    untilUpdate = 1;
    shownSeconds = SecondsLeft();
    bool isOverdrive = BoostTime::Current().MinutesLeft() > BoostTime::OVERDRIVE_MINUTES;
    Look::SetBarColor(*bar, isOverdrive ? OVERDRIVE : BOOSTED);
    if (shownSeconds == 0) {
        std::string sign = ShownSign(RunningTraits().boost.sign);
        bool isFree = ADBoostButton::HasFreeBoost();   // a press begins the free hour
        Fold(!isFree);
        name->SetText(isFree ? fmt::format("{} {}", sign, LocalizedUiText::Get("boost_free_note")) : sign);
        note->SetText(isFree ? "" : LocalizedCase::ToUpperLocalized(LocalizedUiText::Get("w_ready")));
        note->SetColor(Look::NOTE);
        return bar->SetFillAmount(1);
    }
    Fold(false);
    name->SetText(LocalizedUiText::Format(isOverdrive ? "boost_in_overdrive" : "boost_running",
                                          ShownSign(TextDef::getBoostStatus())));
    note->SetText(LocalizedTime::FormatCountdown(shownSeconds));
    note->SetColor(isOverdrive ? Constants::COLOR_BAR_ACTIVE_BOOST_TEXT : BOOSTED);
    bar->SetFillAmount(float(BoostTime::Current().MinutesLeft() / BoostTime::MaxMinutes()));
}

// -- The bar on a panel

SceneObject& AdBoostUI::AddTo(SceneObject& panel) {
    SceneObject& column = Look::AddColumn(panel, "boost status", 6);
    SceneObject& bars = Look::AddRow(column, "bars", 3);
    auto addZone = [&](const Color& color, double minutes) -> Image& {
        Image& bar = Look::AddBar(bars, color, 14);
        bar.object().Parent()->Get<LayoutElement>()->SetFlexible({float(minutes), LayoutElement::UNSET});
        return bar;
    };
    SceneObject& words = Look::AddRow(column, "words");
    column.Add<AdBoostUI>([&](AdBoostUI& status) {
        status.progressBar = addZone(BOOSTED, BoostTime::OVERDRIVE_MINUTES);
        status.overdriveBar = addZone(OVERDRIVE, BoostTime::MaxMinutes() - BoostTime::OVERDRIVE_MINUTES);
        status.txtTime = Look::AddName(words, "");
        AddRect(words, "gap").object().Add<LayoutElement>().SetFlexible({1, LayoutElement::UNSET});
        status.fourXText = Look::AddNote(words, LocalizedUiText::Get("boost_rises"));
        status.remaining = TextCache<int>([](int seconds) {
            return LocalizedUiText::Format("boost_time_remaining", LocalizedTime::FormatCountdown(seconds));
        });
    });
    return column;
}

void AdBoostUI::OnFrame() {
    constexpr double ZONE = BoostTime::OVERDRIVE_MINUTES;
    double left = BoostTime::Current().MinutesLeft();
    progressBar->SetFillAmount(float(left / ZONE));
    overdriveBar->SetFillAmount(float((left - ZONE) / (BoostTime::MaxMinutes() - ZONE)));
    remaining.UpdateText(*txtTime, SecondsLeft());
    txtTime->SetColor(left > ZONE ? Color::Hex(0x48adcc) : Look::TEXT);
    fourXText->object().SetActive(left <= ZONE);
}

// -- The sparks in the world

ShowHideOnBoost& ShowHideOnBoost::AddTo(SceneObject& view, float radius) {
    SceneObject& holder = view.AddChild("boost");
    auto addRing = [&](const char* name, float reach, Vector3 tilt) -> SceneObject& {
        SceneObject& ring = holder.AddChild(name);
        ring.SetRotation(Euler(tilt));
        ring.Add<ParticleSystem>([&](ParticleSystem& sparks) {
            sparks.source = ParticleStyle::Source::Circle;
            sparks.extent = Vector3(radius * reach);
            sparks.isInWorld = false;
            sparks.rate = 30;
            sparks.speed = 0;
            sparks.around = 40;
            sparks.lifetime = {2, 4};
            sparks.size = {radius * 0.012f, radius * 0.035f};
            sparks.color = {{0, BOOSTED.WithAlpha(0)}, {0.3f, BOOSTED}, {1, BOOSTED.WithAlpha(0)}};
        });
        return ring;
    };
    return holder.Add<ShowHideOnBoost>([&](ShowHideOnBoost& shown) {
        shown.go = addRing("far sparks", 1.4f, {72, 0, 12});
        shown.planetEffect = addRing("near sparks", 1.12f, {72, 0, 12});
    });
}

void ShowHideOnBoost::OnFixedStep() {
    if (go) go->SetActive(ADBoostButton::isBoosted());
    if (planetEffect) planetEffect->SetActive(ADBoostButton::isBoosted() && planetEffectOn);
}

}   // namespace game
