#include "stores/cards/Beyond_Lootbox_Info.h"

#include "text/LocalizedUiText.h"
#include "text/TextEdits.h"
#include "ui/UIManager.h"

namespace game {

static void ShowSeries(int series, const char* sign, const char* bodies) {
    using LocalizedUiText::Format;
    std::string name = Format(fmt::format("stype_series_{}", series), fmt::format("<sprite name=series_{}>", series));
    ui().ShowDecisionPanel({.headerText = fmt::format("s_population_{}", series),
                            .bodyText = Format("s_series_desc", Utility::Highlighted(name),
                                               sign + Utility::Highlighted(LocalizedUiText::Get(bodies))),
                            .pause = false,
                            .showCloseButton = true,
                            .dismissOnBackgroundTouch = true});
}

void Beyond_Lootbox_Info::ShowSeriesOneInfo() { ShowSeries(1, "<sprite=40>", "stype_celestial_body"); }
void Beyond_Lootbox_Info::ShowSeriesTwoInfo() { ShowSeries(2, "<sprite=53>", "stype_interstellar"); }

}   // namespace game
