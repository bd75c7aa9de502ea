#include "beyond/constellations/UIDisplaystarfragments.h"

#include "beyond/rules/Constellations.h"
#include "core/GameViewID.h"
#include "text/LocalizedUiText.h"
#include "ui/kit/Look.h"
#include "ui/kit/Refresher.h"
#include "ui/kit/ShowGate.h"

using namespace engine;

namespace game {

void UIDisplaystarfragments::AddTo(SceneObject& parent) {
    SceneObject& bank = Look::AddRow(parent, "fragments");
    Label &fragments = Look::AddChip(bank, "", Look::DISMISS), &whole = Look::AddChip(bank, "", Look::LEVEL);
    RefreshEvery(bank, 0.2_s, [&] {
        using namespace Constellations;
        fragments.SetText(fmt::format("<sprite=36> {}", Fragments()));
        whole.SetText(LocalizedUiText::Format("s_constellation_unlock", GetFinishedConstellationNum(),
                                              GetTotalNumberConstellations()));
    });
    ShowWhile(bank, Gates::InViews({GameViewID::GARDEN_CONSTELLATION}));
}

}   // namespace game
