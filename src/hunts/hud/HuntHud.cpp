#include "hunts/hud/HuntHud.h"

#include "core/GameController.h"
#include "engine/base/Clocks.h"
#include "hunts/hud/HuntLook.h"
#include "hunts/rules/Hunt.h"
#include "text/LocalizedTime.h"
#include "text/LocalizedUiText.h"
#include "ui/kit/Refresher.h"
#include "ui/kit/SmallWidgets.h"

using namespace engine;

namespace game {

SceneObject& Holiday_button::AddTo(SceneObject& column, const std::string& title, const Color& color,
                                   const std::string& season, std::function<void()> onPress) {
    auto& button = AddMeter<Holiday_button>(column, title.c_str(), color, std::move(onPress));
    button.window = Season::WindowOf(season);
    SceneObject& words = *button.name->object().Parent();
    words.Get<HorizontalLayout>()->SetSpacing(7);
    Look::AddIcon(words, FindSprite("seasons/signs/" + season), 17, color).object().SetSiblingIndex(0);
    Look::KeepToOneLine(*button.name, Look::SMALLEST_SIZE);   // names of seasons are long words in some languages
    AddHoverName(button.object(), title);
    RefreshEvery(button.object(), 0.5_s, [&button] { button.UpdateProgress(); });
    return button.object();
}

// On the last day of the season, the time left is written in words.
void Holiday_button::UpdateProgress() {
    TimePoint now = clocks().Utc();
    CalendarWindow::Dates dates = window.Around(now);
    double left = std::max((dates.endDate - now).Seconds(), 0.0);
    Fold(left > 86'400);
    name->object().SetActive(left <= 86'400);
    Look::SetTerm(*note, LocalizedTime::FormatCountdown(left));
    bar->SetFillAmount(dates.PartLeft(now));
}

SceneObject& AddHuntTracker(SceneObject& column, const HuntLook& look) {
    SceneObject& row = Look::AddRow(column, "tracker");
    Label& label = Look::AddChip(row, "left", Look::GLASS);
    auto update = [&look, &label] {
        GameViewID view = GameController::currentViewID;
        const Hunt& hunt = look.hunt;
        int left = look.tracksByView ? hunt.LeftIn(view) : hunt.row.count - hunt.GetEventProgress();
        Look::SetTerm(label, LocalizedUiText::Format(look.Term("tracker"), left));
        bool isInEngine = view == GameViewID::ASCENSION && look.tracksByView;
        label.object().Parent()->SetActive(view != GameViewID::TREE && !isInEngine);
    };
    look.hunt.updateObjects.Connect(&row, update);
    localization().OnLanguageChanged.Connect(&row, update);
    GameController::OnViewChange.Connect(&row, [update](GameViewID) { update(); });
    update();
    return row;
}

}   // namespace game
