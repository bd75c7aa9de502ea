/*
 * Builds the overlay that announces a chapter's discovery or completion, and counts the player's
 * confirmations. Build puts the band and both announcement lines under one CanvasGroup; the hint
 * and the button stay outside it, so fading the words leaves them alone. Init must follow Build:
 * it fills in the words, hides the button and starts the delayed fade. Taps and keys both end in
 * clickCount, which this class raises but does not reset, so a reader has to compare it with an
 * earlier value.
 */
#include "chamber/view/ChapterPanel.h"

#include "chamber/rules/ChamberGlitches.h"
#include "engine/scene/Template.h"
#include "missions/rules/MissionData.h"
#include "text/LocalizedUiText.h"
#include "ui/kit/Look.h"
#include "ui/panels/CutsceneCanvas.h"

using namespace engine;

namespace game {

static const RegisterTemplate overlay(UIMajorGlitchUnlock::TEMPLATE, UIMajorGlitchUnlock::Build);

// The line spans its parent's width less 36, and side serves as both anchor height and pivot. So y
// counts from that edge: -54 lies below the top, 46 above the bottom.
static Label& AddLine(SceneObject& parent, Vector2 side, float y, float size, const Color& color) {
    Label& label = Look::AddTitle(parent, "");
    TextStyle style = label.Style();
    style.size = style.largestSize = size;
    style.smallestSize = 14;
    style.color = color;
    style.glow = Look::NIGHT;
    style.glowWidth = 10;
    style.wraps = false;
    label.SetStyle(style);
    label.takesPointer = false;
    label.rect().SetAnchors({0, side.y}, {1, side.y}).SetPivot(side).SetAnchoredPosition({0, y});
    label.rect().SetSizeDelta({-36, size * 1.4f});
    return label;
}

// Adds a dark band behind the words, since the semblance's bright head may stand right behind them.
static SceneObject& AddBand(SceneObject& parent) {
    // The band has no height yet; Init sets it, since that depends on the number of lines.
    auto& band = AddRect(parent, "band");
    band.SetAnchors({0, 1}, {1, 1}).SetPivot(TOP).SetAnchoredPosition({0, -42});
    Image& shade = band.object().Add<Image>();
    shade.SetColor(Look::NIGHT.WithAlpha(0.82f));
    shade.takesPointer = false;
    return band.object();
}

SceneObject& UIMajorGlitchUnlock::Build(SceneObject& parent) {
    SceneObject& object = AddCutsceneCanvas(parent.scene(), "chapter overlay", 1);
    object.Add<UIMajorGlitchUnlock>([&](UIMajorGlitchUnlock& panel) {
        SceneObject& words = AddRect(object, "words").object();
        panel.cg = words.Add<CanvasGroup>();
        panel.band = AddBand(words);
        panel.name = AddLine(words, TOP, -54, 22, Look::HIGHLIGHT);
        panel.progress = AddLine(words, TOP, -88, 32, Look::TEXT);
        panel.hint = AddLine(object, BOTTOM, 46, 19, Look::TEXT);
        panel.btnConfirm =
            Look::AddButton(object, "terminus_continue", Look::LEVEL, [&panel] { ++panel.clickCount; }).object();
        RectOf(*panel.btnConfirm).PlaceAt(BOTTOM, {0, 30}, {220, 52});
        // The semblance's lines go on by a tap anywhere, so the button takes such taps, too.
        constexpr Vector2 WHOLE_SCREEN(10000);
        // As a child of the button, this area vanishes with it, so DisableInput stops taps on the
        // whole screen as well.
        panel.anywhere = AddRect(*panel.btnConfirm, "anywhere").PlaceAt(CENTER, {0, 0}, WHOLE_SCREEN).object();
        panel.anywhere->Add<LayoutElement>().SetIgnored(true);
        panel.anywhere->Add<TouchArea>();
    });
    return object;
}

void UIMajorGlitchUnlock::Init(bool chapterStart, std::string_view id) {
    int index = ChamberGlitches::GetChapterIndex(id);
    TextStyle style = name->Style();
    style.upperCase = true;
    style.characterSpacing = 8;
    if (chapterStart) style.size = style.largestSize = 24;
    name->SetStyle(style);
    // At a chapter's end, an index of 3 puts 3 into the numbered text, while 0 or less takes the
    // text without a number.
    Look::SetTerm(*name, chapterStart ? "w_schema_discovered_2"
                         : index < 1  ? "w_schema_complete"
                                      : LocalizedUiText::Format("m_chapter_complete", index));
    if (!chapterStart) Look::SetTerm(*progress, MissionsV2::Chapter::GetDisplayName(std::string(id), false));
    // With two lines the band reaches from 42 to 144 below the top, and the second line ends at
    // about 133. With one line, 56 is enough.
    RectOf(*band).SetSizeDelta({0, chapterStart ? 56 : 102});

    DisableInput();
    cg->SetAlpha(0);
    constexpr Duration DELAY = 1.5_s, FADE = 1_s, READING = 1.5_s;
    fading = FadeTo(*cg, 1, FADE).Delay(DELAY).InRealTime();
    // Whoever taps on and on reads the words all the same.
    anywhere->SetActive(false);
    // The wide area wakes after 1.5 + 1 + 1.5 = 4 seconds, but takes taps only if EnableInput has
    // shown the button as well.
    CallLater(*this, DELAY + FADE + READING, [this] { anywhere->SetActive(true); }).InRealTime();
}

void UIMajorGlitchUnlock::FadeOutCanvas() { fading = FadeTo(*cg, 0, 1_s).InRealTime(); }

void UIMajorGlitchUnlock::ShowHint(const std::string& term) { Look::SetTerm(*hint, term); }

void UIMajorGlitchUnlock::OnFrame() {
    // Keys follow the same rule as taps: they count only while the button is shown.
    if (btnConfirm->IsActive() && WasConfirmedByKey()) ++clickCount;
}

}   // namespace game
