#include "chamber/singularity/SingularityLevelUpCutscene.h"

#include "chamber/rules/Singularity.h"
#include "ui/kit/Look.h"
#include "ui/panels/CutsceneCanvas.h"

using namespace engine;

namespace game {

// -- The bar

SingularityLevelUpUI& SingularityLevelUpUI::AddTo(SceneObject& place) {
    SceneObject& column = Look::AddColumn(place, "singularity fill", 10);
    return column.Add<SingularityLevelUpUI>([&](SingularityLevelUpUI& panel) {
        panel.fillText = Look::AddTitle(column, "");
        panel.bar = Look::AddBar(column, Look::METABITS, 10);
        panel.buttonGO =
            Look::AddButton(column, "singularity_add_shard", Look::PREMIUM, [&panel] { panel.OnPressed(); }).object();
    });
}

void SingularityLevelUpUI::Init(float startPerc, float endPerc) {
    start = startPerc;
    end = endPerc;
    Fill(start);
}

void SingularityLevelUpUI::Fill(float amount) {
    bar->SetFillAmount(amount);
    Look::SetTerm(*fillText, Singularity::PercentText(amount * 100));
}

void SingularityLevelUpUI::OnPressed() {
    if (!buttonGO->IsActive()) return;
    buttonGO->SetActive(false);
    DriveValue(*this, start, end, 1_s, [this](float amount) { Fill(amount); });
    CallLater(*this, 2.5_s, [this] { isFinished = true; });
}

// -- The cutscene

SingularityLevelUpCutscene* SingularityLevelUpCutscene::Show(float before, float after) {
    SceneObject* room = MakeRoom("singularity level up");
    if (!room) return nullptr;
    return &room->Add<SingularityLevelUpCutscene>([=](SingularityLevelUpCutscene& cutscene) {
        cutscene.startPerc = before;
        cutscene.endPerc = after;
    });
}

void SingularityLevelUpCutscene::Appear() {
    FlySemblanceIn();
    SingularityLevelUpUI::AddTo(AddPlace("fill", -160, {300, 120})).Init(startPerc, endPerc);
}

Routine SingularityLevelUpCutscene::Reveal() {
    BurstSemblance();
    co_await 1_s;
    SceneObject& button = Look::AddButton(*stage, "terminus_continue", Look::LEVEL, [this] { Close(1); }).object();
    RectOf(button).PlaceAt(CENTER, {0, -280}, {220, 52});
    co_await Until{[this] { return isClosing || WasConfirmedByKey(); }};
    if (!isClosing) Close(1);
}

void SingularityLevelUpCutscene::Close(int chips) {
    if (std::exchange(isClosing, true)) return LogInfo("reentering lootbox finish coroutine!");
    earnedChips = chips;
}

void SingularityLevelUpCutscene::Returned() {
    BurstLevelPoints(earnedChips);
    ExplainLevelsOnce(2);
}

}   // namespace game
