/*
 * Builds a panel around a star, with a ring, its name and a column of facts. Show() creates
 * everything invisible and starts Type(), which fades the panel in and then writes the facts one
 * after another. Hide() stops that routine wherever it is and removes the panel.
 */
#include "beyond/starbox/LootboxStarUI.h"

#include "engine/canvas/Canvas.h"
#include "stores/cards/CardWidgets.h"
#include "text/LocalizedUiText.h"
#include "ui/kit/Look.h"
#include "ui/kit/TextEffects.h"

using namespace engine;

namespace game {

using LocalizedUiText::Format;

LootboxStarUI& LootboxStarUI::Show(SceneObject& parent, const LootboxStarData& data) {
    SceneObject& object = AddRect(parent, "star data").object();
    CanvasGroup& group = object.Add<CanvasGroup>();
    group.SetAlpha(0);
    group.SetBlocksPointer(false);

    // Types 0, 1 and 2 get rings of 200, 300 and 400; others get 300.
    float size = data.type >= 0 && data.type <= 2 ? 200.f + 100.f * float(data.type) : 300;
    SceneObject& reticule = AddRect(object, "reticule").PlaceAt(CENTER, {0, 0}, {size, size}).object();
    // With a clear fill and such a large radius, only a round border is left to see.
    reticule.Add<Image>().SetStyle(
        {.top = CLEAR, .bottom = CLEAR, .radius = size, .border = Look::TEXT.WithAlpha(0.35f)});
    AddCenteredText(reticule, data.starName, 30, Look::TEXT).rect().PlaceAt(TOP, {0, 58}, {640, 44});
    SceneObject& column = Look::AddColumn(reticule, "facts", 3);
    RectOf(column).PlaceAt(BOTTOM, {0, -12}, {640, 90}).SetPivot(TOP);

    LootboxStarUI& panel = object.Add<LootboxStarUI>();
    panel.StartRoutine(
        panel.Type({Format("s_lootbox_star_type", CapitalizedTerm(data.Kind()), data.spectralType),
                    Format("s_lootbox_lightyears", data.distance), Format("s_lootbox_luminosity", data.luminosity),
                    data.solarMass.empty() ? Format("fact_line", LocalizedUiText::Get("s_starbox_4"), "???")
                                           : Format("s_solar_mass", data.solarMass)},
                   column));
    return panel;
}

// The lines are taken by value because the routine runs on after the caller's temporaries are
// gone.
Routine LootboxStarUI::Type(std::vector<std::string> lines, Ref<SceneObject> column) {
    co_await RealTime{1_s};
    co_await (fading = FadeTo(*Get<CanvasGroup>(), 1, 1_s).InRealTime());
    co_await RealTime{0.5_s};
    for (const std::string& line : lines) {
        Typewriter& writer = AddCenteredText(*column, "", Look::TEXT_SIZE, Look::TEXT).object().Add<Typewriter>();
        writer.timeBetweenChars = 0.02_s;
        // Waiting here keeps the next line from starting before this one is written.
        co_await writer.Show(line, 0.03_s);
    }
}

void LootboxStarUI::Hide() {
    // Otherwise the routine could go on adding lines, or start its fade-in, while the panel
    // vanishes.
    StopRoutines();
    fading = FadeTo(*Get<CanvasGroup>(), 0, 0.2_s);
    ScaleTo(object(), 2, 0.2_s);
    // The delay equals the length of both tweens, so change the three together.
    object().Destroy(0.2_s);
}

}   // namespace game
