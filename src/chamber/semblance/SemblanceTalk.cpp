#include "chamber/semblance/SemblanceTalk.h"

#include "presentation/audio/AudioController.h"
#include "presentation/effects/FrameTime.h"
#include "text/LocalizedUiText.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

void DialogSemblenceMapRoom::OnStart() {
    if (highlight) highlightScl = highlight->Scale();
}

void DialogSemblenceMapRoom::OnFrame() {
    if (highlight && highlight->IsActive()) highlight->SetScale(highlightScl * (1 + 0.08f * FrameTime::Wave(12)));
}

void DialogSemblenceMapRoom::OnPointerClick(PointerEvent& event) {
    if (!event.IsPrimary()) return;
    Partone();
    AudioController::getSingleton().PlaySfx("selectAscensionTile"_sound);
}

static void ShowPage(std::string text, const char* picture, std::function<void()> next) {
    ui().ShowDecisionPanel({.bodyText = std::move(text),
                            .spriteURL = picture,
                            .spriteHeight = 110,
                            .buttonParams = {AnswerButton(Look::DISMISS, "w_ok", std::move(next))}});
}

void DialogSemblenceMapRoom::Partone() { ShowPage("sty_maproom_1", "sprites/ui/treeflip", PartTwo); }

void DialogSemblenceMapRoom::PartTwo() {
    ShowPage(LocalizedUiText::Format("sty_maproom_2", "<sprite=3>"), "sprites/ui/glassData", {});
}

}   // namespace game
