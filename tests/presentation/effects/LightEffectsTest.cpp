#include "engine/canvas/Canvas.h"
#include "engine/canvas/Image.h"
#include "gallery/effects/SparePulses.h"
#include "items/ItemInfo.h"
#include "presentation/effects/light/Pulses.h"
#include "research/world/PredictionPicture.h"
#include "support/Stage.h"

using namespace engine;
using namespace game;

class LightEffects : public Stage {
protected:
    Image& AddImage() { return AddRect(canvas, "image").object().Add<Image>(); }
    Canvas& canvas = AddCanvas(scene, "canvas");
};

TEST_F(LightEffects, WhatPulsesIsInStepAndNeverInvisibleEvenWhileTheGameStandsStill) {
    Lock::Hold stillness = clocks().StandStill();
    Image &image = AddImage(), &frame = AddImage();
    image.object().Add<PulseUIImage>();
    frame.SetStyle({.border = Color::Hex(0xff0000)});
    auto& outline = frame.object().Add<PulseOutline>();
    for (auto [passed, alpha] : {std::pair{0.025, 0.2f}, {2.35, 0.6f}, {0.375, 1.f}, {0.75, 0.2f}}) {
        Pass(passed, 0.025);
        EXPECT_NEAR(image.GetColor().a, alpha, 1e-4f);
        EXPECT_EQ(frame.Style().border, Color::Hex(0xff0000, image.GetColor().a));
    }
    outline.Hide();
    Pass(1);
    EXPECT_EQ(frame.Style().border.a, 0);
}

TEST_F(LightEffects, ATransferSwellsToItsPeakShrinksAwayAndGivesThePictureBack) {
    ItemInfo item{ItemDefinition{}};
    Node_FX_Ref& effect = Node_FX_Ref::AddTo(scene.Add("tile"), nullptr, 1);
    SceneObject& picture = effect.prediction->object();
    Color colour = effect.prediction->GetColor();
    effect.Initialize(item);
    EXPECT_EQ(effect.prediction->GetColor(), Node_FX_Ref::Dim(colour));

    item.dVar4 = 1;
    effect.Refresh(true);
    EXPECT_FALSE(picture.IsActive());
    effect.PlayLocalDissolve(2, 0.25f);
    Pass(0.5);
    EXPECT_TRUE(picture.IsActive());
    EXPECT_NEAR(picture.Scale().x, effect.transferScale, 1e-4f);
    effect.SetTransferProgress(1);
    EXPECT_EQ(picture.Scale().x, 0);

    Pass(1.6);
    EXPECT_EQ(effect.TransferRemaining(), 0);
    EXPECT_FALSE(picture.IsActive());
    EXPECT_EQ(picture.Scale().x, 1);
    EXPECT_EQ(effect.prediction->GetColor(), colour);
    EXPECT_FALSE(effect.dissolveOutParticles->IsAlive());
}
