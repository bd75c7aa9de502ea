// Somebody who can't read presses, drags, types, turns the window, sets the clock and pulls the plug.
//
// MONKEY_FRAMES and MONKEY_SEED make it a long run, and MONKEY_SAVES names a folder of saves to begin from as well,
// such as the canned ones:   MONKEY_FRAMES=100000 MONKEY_SAVES=… deep-time-tests --gtest_filter='*Monkey*'

#include "core/GameController.h"
#include "core/GameScene.h"
#include "economy/Calculator.h"
#include "engine/base/Random.h"
#include "engine/canvas/Pointers.h"
#include "engine/canvas/Reach.h"
#include "engine/canvas/TextField.h"
#include "engine/render/Screen.h"
#include "game/Preloader.h"
#include "items/ItemLiterals.h"
#include "save/SaveFileIO.h"
#include "save/SaveSearch.h"
#include "save/SaveSystem.h"
#include "social/profile/NamePanels.h"
#include "support/FollowingHints.h"
#include "tutorial/hints/TutorialHint.h"
#include "ui/UIManager.h"
#include "ui/panels/UIBasePanel.h"

using namespace engine;

namespace game {

namespace {

int Setting(const char* name, int otherwise) { return std::getenv(name) ? std::atoi(std::getenv(name)) : otherwise; }

std::vector<std::string> StartingPoints() {
    std::vector<std::string> files = {""};
    if (const char* folder = std::getenv("MONKEY_SAVES"))
        for (const auto& entry : std::filesystem::recursive_directory_iterator(folder))
            if (entry.path().extension() == ".gd") files.push_back(entry.path());
    std::ranges::sort(files);
    return files;
}

// What is paid and what it was paid for. A save must hold a moment that the game has really had.
struct Moment {
    double varadodiz = 0, logits = 0;
    auto operator<=>(const Moment&) const = default;
};

class Monkey : public FollowingHints, public testing::WithParamInterface<std::string> {
protected:
    ~Monkey() override { screen().Resize(1280, 720); }

    void Stretch(int frames) {
        for (long end = framesPlayed + frames; framesPlayed < end && !HasFailure();) {
            Act();
            for (int left = Roll(1, 6); left > 0; --left) Step();
        }
    }

    // With sense again: they read what is open, go home, and tap and buy there.
    void ExpectTheGameToGoOn() {
        Settle();
        if (!GameScene::IsMainSim()) CloseAndOpen(), Settle();
        if (HasFailure() || Calculator::isAscending) return;
        GameController::LoadView(GameViewID::EARTH);
        Pass(1, 0.05);
        Settle();
        BigNumber before = Calculator::statTotal;
        pointers().Press(LEFT_BUTTON, screen().Center());
        pointers().Release(LEFT_BUTTON, screen().Center());
        Step();
        EXPECT_GE(Calculator::statTotal, before);
        Calculator::GivePayment("item_amino_acid"_item->cost());
        EXPECT_TRUE(Calculator::BuyItem(*"item_amino_acid"_item));
        EXPECT_TRUE(SaveSystem::IsAutoSaveActive());
        EXPECT_TRUE(SaveSystem::SaveBeforeLeaving());
    }

    Random dice{uint64_t(Setting("MONKEY_SEED", 1))};

private:
    int Roll(int from, int to) { return from + int(dice.Value() * (to - from + 1)); }
    Vector2 Anywhere() { return {Roll(0, screen().width - 1), Roll(0, screen().height - 1)}; }

    void Step() {
        Frame(0.05);
        input().BeginFrame();
        ++framesPlayed;
        if (!SaveSystem::HasGame()) return;
        Moment now{Calculator::bank().c, "stat_durire"_item->owned()};
        moments.insert(now);
    }

    void Act() {
        int roll = Roll(0, 999);
        if (roll < 450) PressAControl();
        else if (roll < 700) Click(Anywhere());
        else if (roll < 790) Drag();
        else if (roll < 830) pointers().Wheel(Anywhere(), {0, Roll(-3, 3)});
        else if (roll < 890) Type(Key(Roll(int(Key::A), int(Key::Slash))));
        else if (roll < 940) Type(Key::Escape);
        else if (roll < 970) input().Add({.kind = InputEvent::Text, .text = Roll(0, 1) ? "<b>{0}%s" : "عé語"});
        else if (roll < 985) screen().IsPortrait() ? screen().Resize(1280, 720) : screen().Resize(540, 960);
        else if (roll < 995) clock.PassUtc(Duration::Seconds(Roll(-3600, 2 * 86400)));
        else if (roll < 997) CloseAndOpen();
        else KillAndOpen();
    }

    // They would give up their game, which a player may do.
    static bool EndsTheGame(const SceneObject* object) {
        for (; object; object = object->Parent())
            for (const char* word : {"w_save_manager", "delete", "legacy", "mega", "resetsim"})
                if (ToLower(object->name).find(word) != std::string::npos) return true;
        return false;
    }

    void Click(Vector2 place) {
        if (EndsTheGame(pointers().Pick(place).object.Get())) return;
        pointers().Press(LEFT_BUTTON, place);
        pointers().Release(LEFT_BUTTON, place);
    }

    void PressAControl() {
        std::vector<Control*> controls = PressableControls();
        if (controls.empty()) return Click(screen().Center());
        const SceneObject& control = controls[size_t(Roll(0, int(controls.size()) - 1))]->object();
        if (std::getenv("MONKEY_TELLS")) fmt::print("{}: {}\n", framesPlayed, control.name);
        if (std::optional<Vector2> middle = MiddleOf(control)) Click(*middle);
    }

    void Drag() {
        Vector2 from = Anywhere(), to = Anywhere();
        if (EndsTheGame(pointers().Pick(from).object.Get())) return;
        pointers().Press(LEFT_BUTTON, from);
        for (float part : {0.3f, 0.7f, 1.f}) pointers().Move(LEFT_BUTTON, glm::mix(from, to, part)), Step();
        Roll(0, 4) ? pointers().Release(LEFT_BUTTON, to) : pointers().Lose(LEFT_BUTTON);
    }

    void Type(Key key) {
        for (auto kind : {InputEvent::KeyDown, InputEvent::KeyUp}) input().Add({.kind = kind, .key = key}), Step();
    }

    void CloseAndOpen() {
        bool wouldSave = SaveSystem::HasGame() && SaveSystem::IsAutoSaveActive();
        BigNumber earned = Calculator::statTotal;
        Close();
        Open();
        if (wouldSave) EXPECT_GE(Calculator::statTotal, earned * (1 - 1e-9)) << "progress was lost";
    }

    void KillAndOpen() {
        Step();
        int reboots = Calculator::GetMainSimPrestigeCount();
        Kill();
        SaveFile save = FindNewestSave().save;
        Moment saved{std::stod(save.customVars["bank_c"]), save.metaVars["stat_durire"].bigOwned.ToDouble()};
        EXPECT_TRUE(moments.contains(saved)) << saved.varadodiz << " Varadodiz and " << saved.logits << " logits";
        Open();
        EXPECT_GE(Calculator::GetMainSimPrestigeCount(), reboots) << "a reboot was lost";
    }

    void Settle() {
        for (int tries = 0; !*Preloader::bLoadComplete || !IsStageFree(); ++tries) {
            if (tries == 600) {
                UIBasePanel* panel = UIBasePanel::ActivePanel();
                FAIL() << "stuck in view " << int(*GameController::currentViewID) << " under "
                       << (panel ? panel->object().name : "no panel");
            }
            // The one question that must have an answer.
            if (auto* asked = dynamic_cast<InputName*>(UIBasePanel::ActivePanel()))
                asked->object().GetInChildren<TextField>()->SetText(fmt::format("Monkey{}", Roll(0, 999)));
            if (tries % 3 == 0) Type(Key::Escape);
            else if (tries % 3 == 1) Type(Key::Enter);
            else PressAControl();
            Pass(0.5, 0.05);
        }
    }

    long framesPlayed = 0;
    std::set<Moment> moments;
};

}   // namespace

TEST_P(Monkey, BreaksNothing) {
    constexpr int STRETCH = 1500;
    if (!GetParam().empty()) std::filesystem::copy_file(GetParam(), SaveFileIO::GetSaveSlotFilename(0));
    readsUnaskedPanels = true;
    Open();
    for (int left = Setting("MONKEY_FRAMES", STRETCH); left > 0 && !HasFailure(); left -= STRETCH) {
        Stretch(STRETCH);
        ExpectTheGameToGoOn();
    }
}

INSTANTIATE_TEST_SUITE_P(From, Monkey, testing::ValuesIn(StartingPoints()), [](const auto& start) {
    std::string name = std::filesystem::path(start.param).stem();
    std::erase_if(name, [](char letter) { return !std::isalnum(letter); });
    return name.empty() ? "nothing" : name;
});

}   // namespace game
