// Parts of the story that the game itself never shows:
//
//     deep-time --scene "gallery story" --shot story.png

#include "chamber/semblance/SemblanceDialogues.h"
#include "chamber/semblance/SemblanceTalk.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "items/ItemInfo.h"
#include "items/ItemRegistration.h"
#include "online/guests/TreeGuests.h"
#include "tree/cinema/BallTalk.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"
#include "ui/kit/TextEffects.h"

using namespace engine;

namespace game {

namespace {

// The collider has a radius of 0.9. The balls stand 3 apart, so 1.2 is left between neighbours and
// a pointer meets one ball at a time.
BallTalk& AddBall(SceneObject& shelf, const char* name, float x, BallTalk::Role role) {
    BallTalk& ball = BallTalk::AddTo(AddAt(shelf, "place", {x, 0}), BallTalk::SCREEN, role);
    ball.object().name = name;
    ball.object().Add<SphereCollider>().radius = 0.9f;
    return ball;
}

// Sets three balls side by side, each with another component to lead its talk. The items are
// registered before any of them is built.
void BuildStoryGallery(Scene& scene) {
    using enum SemblenceTreeDialogueManager::DialogueType;
    ItemInfo::Clean();
    RegisterItems(SimulationOrigin::MainSimulation);
    scene.Add("camera").Add<Camera>().object().SetPosition({0, 0, -7});
    SceneObject& shelf = scene.Add("shelf");

    BallTalk& chatty = AddBall(shelf, "on a panel", -3, BallTalk::Role::Chatty);
    chatty.byPassTalkHack = chatty.bColorChange = true;
    chatty.object().Add<SemblenceTreeDialogueManager>().term = "w_intro1";

    auto& inScene =
        AddBall(shelf, "in the scene", 0, BallTalk::Role::Prompted).object().Add<SemblenceTreeDialogueManager>();
    // This ball writes its words into the scene, in a caption below it. The caption must be made
    // before the typewriter, which is added to the caption's own object.
    inScene.dialogueType = treeText;
    inScene.term = "w_intro4";
    inScene.treeText = AddCaption(shelf, {0, -1.6f}, 0.3f, Look::TEXT);
    inScene.typeWriter = inScene.treeText->object().Add<TypeWriterPro>();

    BallTalk& prop = AddBall(shelf, "about the chamber", 3, BallTalk::Role::Prop);
    // The dialogue is given the ball's own glow to use as its highlight, so no second one is made.
    prop.object().Add<DialogSemblenceMapRoom>().highlight = prop.glow;

    // The old credits open from a button at the bottom of the screen, apart from the balls, which
    // stand in the world.
    UIButtonBase& credits = Look::AddButton(BuildUI(scene).GetPanelContainer(), "credits_old_title", Look::DISMISS,
                                            [] { ui().ShowCreditsOld(); });
    RectOf(credits.object()).PlaceAt(BOTTOM, {0, 40}, {200, 48});
}

const RegisterScene storyGallery("gallery story", BuildStoryGallery);

}   // namespace

}   // namespace game
