#include "chamber/semblance/SemblanceDialogues.h"

#include "chamber/rules/FutureBreach.h"
#include "chamber/rules/Singularity.h"
#include "chamber/semblance/SemblancePhaseMorph.h"
#include "chamber/semblance/SemblancePopup.h"
#include "chamber/semblance/SemblanceSpeech.h"
#include "engine/canvas/Pointers.h"
#include "engine/text/TextRenderer.h"
#include "presentation/figures/IconRenderer.h"
#include "presentation/figures/UIModelPreview.h"
#include "support/WholeGame.h"
#include "text/LocalizedUiText.h"
#include "tree/cinema/BallTalk.h"
#include "ui/UIManager.h"
#include "ui/kit/TextEffects.h"
#include "ui/panels/UIDecisionPanel.h"

using namespace engine;
using namespace game;

using SemblanceDialogues = WholeGame;

TEST_F(SemblanceDialogues, ThePortraitIsTheBallUntilTheCrashAndAHeadAfterIt) {
    Open();
    auto portrait = []() -> SceneObject& {
        UIDecisionPanel& panel = *ui().ShowDecisionPanel(SemblanceSays("w_intro1", "w_ok"));
        return panel.object().GetInChildren<UIRuzizudedPopup>()->iconDisplay->RendererInstance()->object();
    };
    EXPECT_TRUE(portrait().GetInChildren<BallTalk>());
    FutureBreach::CompleteFutureBreachPt1();
    auto* head = portrait().GetInChildren<RuzizudedPhaseMorph>();
    ASSERT_TRUE(head);
    EXPECT_EQ(head->SettingsPhase(), Singularity::Phase()) << "without its phase, the head is pale and in shards";
}

TEST_F(SemblanceDialogues, ThePortraitTypesItsWordsAndTakesNoRoomWithoutAny) {
    Open();
    auto& popup =
        *ui().ShowDecisionPanel(SemblanceSays("w_intro1", "w_ok"))->object().GetInChildren<UIRuzizudedPopup>();
    popup.SetText("I have thought about this for a long time, and I am not done.");
    Pass(0.3);
    EXPECT_FALSE(popup.typeWriter->IsFinished());
    popup.CompleteText();
    EXPECT_TRUE(popup.typeWriter->IsFinished() && popup.typeWriter->object().IsActive());
    popup.SetText("");
    EXPECT_FALSE(popup.typeWriter->object().IsActive());
}

TEST_F(SemblanceDialogues, ALineOnAPanelIsClosedByATouchBesideItOrTheBackKey) {
    StartProgram();
    world().Load("gallery story");
    Pass(0.2);
    for (bool byKey : {false, true}) {
        ASSERT_TRUE(Tap("on a panel"));
        Pass(1);
        ASSERT_TRUE(UIBasePanel::HasActivePanels());
        if (byKey) {
            UIBasePanel::ActivePanel()->GoBack();
        } else {
            pointers().Press(LEFT_BUTTON, {5, 5});
            pointers().Release(LEFT_BUTTON, {5, 5});
        }
        Pass(1);
        EXPECT_FALSE(UIBasePanel::HasActivePanels());
    }
}

TEST_F(SemblanceDialogues, ALineInTheSceneStaysSevenSecondsHoweverOftenItIsAskedFor) {
    StartProgram();
    world().Load("gallery story");
    Pass(0.2);
    ASSERT_TRUE(Tap("in the scene"));
    auto& speaker = *FindLoadedObject("in the scene")->Get<SemblenceTreeDialogueManager>();
    PassUntil([&] { return speaker.typeWriter->IsFinished(); });
    Pass(5);
    ASSERT_TRUE(Tap("in the scene"));
    EXPECT_TRUE(speaker.typeWriter->object().IsActive());
    Pass(2);
    EXPECT_FALSE(speaker.typeWriter->object().IsActive());

    speaker.typeWriter = nullptr;
    speaker.i2Override = "w_intro1";
    ASSERT_TRUE(Tap("in the scene"));
    EXPECT_EQ(speaker.treeText->Text(), LocalizedUiText::Get("w_intro1"));
    Pass(7);
    EXPECT_FALSE(speaker.treeText->object().IsActive());

    ASSERT_TRUE(Tap("about the chamber"));
    EXPECT_TRUE(Tap("w_ok"));
    EXPECT_TRUE(Tap("w_ok")) << "a second panel follows";
}
