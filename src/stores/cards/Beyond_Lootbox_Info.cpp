#include "stores/cards/Beyond_Lootbox_Info.h"

#include "text/LocalizedUiText.h"
#include "text/TextEdits.h"
#include "ui/UIManager.h"

namespace game {

void Beyond_Lootbox_Info::ShowSeriesInfo(int series) {
    using LocalizedUiText::Format;
    std::string name = Format(fmt::format("stype_series_{}", series), fmt::format("<sprite name=series_{}>", series));
    std::string bodies = LocalizedUiText::Get(series == 1 ? "stype_celestial_body" : "stype_interstellar");
    ui().ShowDecisionPanel(
        {.headerText = series == 1 ? "s_population_1" : "s_population_2",
         .bodyText = Format("s_series_desc", Utility::Highlighted(name), Utility::Highlighted(bodies)),
         .pause = false,
         .showCloseButton = true,
         .dismissOnBackgroundTouch = true});
}

}   // namespace game
