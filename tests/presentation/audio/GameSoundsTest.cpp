#include "engine/canvas/Canvas.h"
#include "presentation/audio/AudioController.h"
#include "presentation/audio/AudioTrace.h"
#include "presentation/audio/GameSounds.h"
#include "support/FreshItems.h"
#include "support/Goods.h"
#include "support/Stage.h"
#include "ui/kit/Look.h"

using namespace engine;
using namespace game;

namespace {

class GameSounds : public Stage {
protected:
    GameSounds() {
        SoundPurchases(scene);
        AudioController::getSingleton().SetSfxMuted(false);
        AudioTrace::Clear();
        AudioTrace::Recording = true;
    }
    ~GameSounds() override { AudioTrace::Recording = false; }

    // What was asked for since the last look.
    static std::string Heard() {
        std::string heard;
        for (size_t i = AudioTrace::Count(); i-- > 0;) {
            if (!heard.empty()) heard += ' ';
            const std::string& clip = AudioTrace::Get(i).clipName;
            heard += clip.substr(0, clip.find('.'));   // "tap.2" is another take of "tap"
        }
        AudioTrace::Clear();
        return heard;
    }
};

}   // namespace

TEST_F(GameSounds, WhateverIsPressedAnswers) {
    SceneObject& column = Look::AddColumn(AddCanvas(scene, "canvas").object(), "column", 8);
    RectOf(column).Fill();
    Look::AddButton(column, "button", Look::MAIN, [] {});
    Look::AddTab(column, "tab", nullptr, [] {});
    Look::AddRowButton(column, "row", [] {});
    Look::AddToggle(column, "toggle");
    Look::AddDropDown(column, "list").SetOptions({"one", "two"});
    Frame();
    for (auto [name, sound] : {std::pair("button", "buttonTap"),
                               {"tab", "selectHUD"},
                               {"row", "buttonTap"},
                               {"toggle", "selectHUD"},
                               {"list choice", "selectHUD"}}) {
        EXPECT_TRUE(Press(name));
        Frame();
        EXPECT_EQ(Heard(), sound) << name;
    }
}

TEST_F(GameSounds, PurchasesTellWhatBecameOfThem) {
    FreshItems items;
    ItemInfo& item = Goods({.baseCost = Cry::MakeA(1)});
    Calculator::RestoreBank(Cry::MakeA(100));
    for (const char* sound : {"buy", "buy", "upgrade"}) {
        EXPECT_TRUE(Calculator::BuyItem(item));
        EXPECT_EQ(Heard(), sound);
    }
    Calculator::RestoreBank({});
    EXPECT_FALSE(Calculator::BuyItem(item));
    EXPECT_EQ(Heard(), "locked");
    EXPECT_FALSE(Calculator::BuyItem({.item = &item, .inBackground = true}));
    EXPECT_EQ(Heard(), "") << "machines work in silence";
}
