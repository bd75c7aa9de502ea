// Somebody who can't read presses, drags, types, turns the window, sets the clock and pulls the plug.
//
// MONKEY_FRAMES and MONKEY_SEED make it a long run, and MONKEY_SAVES names a folder of saves to begin from as well,
// such as the canned ones:   MONKEY_FRAMES=100000 MONKEY_SAVES=… deep-time-tests --gtest_filter='*Monkey*'

#include "core/GameController.h"
#include "core/GameScene.h"
#include "economy/Calculator.h"
#include "economy/TapIncome.h"
#include "engine/base/Random.h"
#include "engine/canvas/Pointers.h"
#include "engine/canvas/Reach.h"
#include "engine/render/Screen.h"
#include "game/Preloader.h"
#include "items/Achievement.h"
#include "items/ItemLiterals.h"
#include "items/ItemUnlocks.h"
#include "missions/rules/MissionController.h"
#include "missions/rules/PrimaryMissionController.h"
#include "online/rules/backend/Claims.h"
#include "rewards/rules/ClaimRecord.h"
#include "rewards/rules/DailyRewards.h"
#include "rewards/rules/PrizeQueue.h"
#include "save/SaveFileIO.h"
#include "save/SaveSearch.h"
#include "save/SaveSystem.h"
#include "save/SavedValue.h"
#include "simulations/hub/Doors.h"
#include "support/files/KeptSaves.h"
#include "support/players/FollowingHints.h"
#include "tree/views/GameView.h"
#include "tree/views/TapEmptySpace.h"
#include "ui/Turns.h"
#include "ui/UIManager.h"
#include "ui/panels/UIBasePanel.h"

using namespace engine;

namespace game {

namespace {

int Setting(const char* name, int otherwise) { return std::getenv(name) ? std::atoi(std::getenv(name)) : otherwise; }

// The games from which the monkey may start: a new one, those that are kept from older versions, and the saves of the
// folder.
std::vector<std::filesystem::path> StartingPoints() {
    std::vector<std::filesystem::path> files = KeptSaves();
    files.emplace_back();
    if (const char* folder = std::getenv("MONKEY_SAVES"))
        for (const auto& entry : std::filesystem::recursive_directory_iterator(folder))
            if (entry.path().extension() == ".gd") files.push_back(entry.path());
    std::ranges::sort(files);
    return files;
}

// What the player was given, and how many things are marked as claimed for good.
struct Moment {
    double varadodiz = 0, logits = 0, claims = 0;
    auto operator<=>(const Moment&) const = default;

    static Moment Now() { return {Calculator::bank().c, "stat_durire"_item->owned(), CountClaims()}; }

private:
    static double CountClaims() {
        double claims = 0;
        for (const auto& [id, item] : ItemInfo::items()) {
            if (item->category == CategoryType::ACHIEVEMENT) claims += item->owned() >= Achievement::CLAIMED;
            if (item->category == CategoryType::ASCENSION) claims += item->owned();
        }
        MissionController& missions = *MissionController::GetMissionController();
        claims += double(std::ranges::count_if(missions.missions(), &Mission::collected));
        if (const PrimaryMissionController* chapters = missions.PrimaryMissions())
            claims += double(std::ranges::count_if(chapters->Unit().AllMissions(), &MissionsV2::Mission::collected));
        return claims;
    }
};

// Something here changes with every claim, also of what comes again after a while.
std::vector<double> MarksOfClaims(const Moment& now) {
    std::vector<double> marks{now.claims, double(DailyRewards::instance().AvailableReward()),
                              "idle_riduvi"_item->owned(), "stat_daily_riduvi_day"_item->owned(),
                              "stat_dispatch_complete"_item->owned()};
    // Tutorials and the first reboot mark what they give by flags of these kinds, and bars pay for each rank once.
    for (const auto& [id, item] : ItemInfo::items()) {
        if (id.ends_with("_tut_started") || id.ends_with("_prize_claimed")) marks.push_back(item->owned());
        marks.push_back(item->maxLevelReached);
    }
    for (const auto& [key, state] : SaveSystem::statesDictionary()) marks.push_back(state);
    OrderedMap<std::string, std::string> values;
    SavedValueBase::WriteAll(values);
    marks.push_back(values["owesFluxVaradodiz"] == "True");
    marks.push_back(double(std::hash<std::string>()(values["lastEventPlayedForPrize"])));
    for (const RankSaveData& rank : SaveSystem::save().eventRanks)
        marks.push_back(double(std::ranges::count_if(rank.missions, &MissionSaveData::collected)));
    const std::string* visits = SaveSystem::save().customVars.Find(ClaimRecord::KEY_ONE_TIME_REWARD_CLAIMS);
    if (visits) marks.push_back(double(visits->size()));
    return marks;
}

class Monkey : public FollowingHints, public testing::WithParamInterface<std::filesystem::path> {
protected:
    ~Monkey() override { screen().Resize(1280, 720); }

    void Stretch(int frames) {
        for (long end = FramesPlayed() + frames; FramesPlayed() < end && !HasFailure();) {
            Act();
            for (int left = Roll(1, 6); left > 0; --left) Step();
        }
    }

    // Plays with sense again: reads what is open, taps, buys, and goes home.
    void ExpectTheGameToGoOn() {
        Settle();
        ExpectToTapAndBuy();
        if (GameScene::IsMainSim()) return;
        UIExitLteButton::OnPressedJoin();
        PassUntil([] { return GameScene::IsMainSim(); });
        Settle();
        ExpectToTapAndBuy();
    }

    // Begins the same game again, after the monkey has given it up: otherwise the rest would be played with a new one.
    void BeginAnew() {
        PullThePlug();
        for (const std::string& file : Files()) std::filesystem::remove_all(folder / file);
        Begin();
    }

    void Begin() {
        if (!GetParam().empty()) std::filesystem::copy_file(GetParam(), SaveFileIO::GetSaveSlotFilename(0));
        moments.clear();
        hasGivenUp = false;
        Open();
    }

    long FramesPlayed() const { return framesOfEarlierRuns + clocks().FrameCount(); }

    bool hasGivenUp = false;   // they have deleted their game, begun it anew, or gone back to an older one
    Random dice{uint64_t(Setting("MONKEY_SEED", 1))};

private:
    int Roll(int from, int to) { return from + int(dice.Value() * (to - from + 1)); }
    Vector2 Anywhere() { return {Roll(0, screen().width - 1), Roll(0, screen().height - 1)}; }

    void Step() {
        Frame(0.05);
        input().BeginFrame();
        for (; linesRead < gameLog.Lines().size(); ++linesRead) {
            const LogLine& line = gameLog.Lines()[linesRead];
            constexpr const char* OLDER_GAME = "Save Restore Saftey Check FAILED";
            if (hasGivenUp && line.text.find(OLDER_GAME) != std::string::npos) {
                ExpectError(OLDER_GAME);
                continue;
            }
            EXPECT_NE(line.level, LogLevel::Error) << "in frame " << FramesPlayed() << ": " << line.text;
        }
        if (SaveSystem::HasGame()) CheckPrizes();
        giftsOfTheService = 0;
    }

    // A prize and the mark of its claim come in the same frame: otherwise it could be claimed again. Boxes are left
    // out, because they are bought and pay what luck brings.
    void CheckPrizes() {
        Moment now = Moment::Now();
        std::vector<double> marks = MarksOfClaims(now);
        if (std::exchange(lastStart, GameScene::StartCount()) == GameScene::StartCount() && marks == lastMarks &&
            !PrizeQueue::IsWaiting()) {
            double prizes = std::max(now.varadodiz - last.varadodiz, 0.) + std::max(now.logits - last.logits, 0.);
            EXPECT_LE(prizes, giftsOfTheService) << "in frame " << FramesPlayed() << " without a mark";
        }
        last = now;
        lastMarks = std::move(marks);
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

    void Click(Vector2 place) {
        pointers().Press(LEFT_BUTTON, place);
        pointers().Release(LEFT_BUTTON, place);
    }

    void PressAControl() {
        std::vector<Control*> controls = PressableControls();
        if (controls.empty()) return Click(screen().Center());
        const SceneObject& control = controls[size_t(Roll(0, int(controls.size()) - 1))]->object();
        if (std::getenv("MONKEY_TELLS")) fmt::print("{}: {}\n", FramesPlayed(), control.name);
        if (std::optional<Vector2> middle = MiddleOf(control)) Click(*middle);
    }

    void Drag() {
        Vector2 from = Anywhere(), to = Anywhere();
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
        framesOfEarlierRuns = FramesPlayed();
        Close();
        Open();
        if (wouldSave) EXPECT_GE(Calculator::statTotal, earned * (1 - 1e-9)) << "progress was lost";
    }

    void PullThePlug() {
        framesOfEarlierRuns = FramesPlayed();
        Kill();
    }

    // What the save holds must be a moment that the game has really had: a prize with its mark, or neither.
    void KillAndOpen() {
        Step();
        int reboots = Calculator::GetMainSimPrestigeCount();
        bool wasMain = GameScene::IsMainSim();   // the other simulations count claims of their own
        PullThePlug();
        SaveFile save = FindNewestSave().save;
        Moment saved{std::stod(save.customVars["bank_c"]), save.metaVars["stat_durire"].bigOwned.ToDouble()};
        Open();
        if (hasGivenUp) return;
        saved.claims = Moment::Now().claims;
        EXPECT_TRUE(!wasMain || moments.contains(saved))
            << saved.varadodiz << " Varadodiz, " << saved.logits << " logits and " << saved.claims << " claims";
        EXPECT_GE(Calculator::GetMainSimPrestigeCount(), reboots) << "a reboot was lost";
    }

    void Settle() {
        for (int tries = 0; !*Preloader::bLoadComplete || !IsPlayerFree(); ++tries) {
            if (tries == 600) {
                UIBasePanel* panel = UIBasePanel::ActivePanel();
                FAIL() << "stuck in view " << int(*GameController::currentViewID) << " under "
                       << (panel ? panel->object().name : "no panel");
            }
            if (tries % 3 == 0) Type(Key::Escape);
            else if (tries % 3 == 1) Type(Key::Enter);
            else PressAControl();
            Pass(0.5, 0.05);
        }
    }

    void ExpectToTapAndBuy() {
        if (Calculator::isAscending && Press("start_universe")) Settle();
        if (HasFailure() || Calculator::isAscending) return;
        // A show that has just begun may end elsewhere, as that of a new shard does.
        GameViewID home = GameScene::IsMainSim() ? GameViewID::EARTH : GameViewID::TREE;
        for (int tries = 0; tries < 3 && GameController::currentViewID != home; ++tries) {
            GameController::LoadView(home);
            Pass(1, 0.05);
            Settle();
        }
        int taps = TapIncome::TapCount;
        // New players of the other simulations are to learn something else first.
        if (GameScene::IsMainSim() || GameController::CurrentView()->Get<TapEmptySpace>()->IsEnabled())
            FollowUntil([&] { return Hit(Key::Space), TapIncome::TapCount != taps; }, 60);
        ItemInfo* item = SomethingForSale();
        ASSERT_NE(item, nullptr);
        Calculator::GivePayment(item->cost());
        EXPECT_TRUE(Calculator::BuyItem(*item)) << item->type;
        EXPECT_TRUE(SaveSystem::IsAutoSaveActive());
        EXPECT_TRUE(SaveSystem::SaveBeforeLeaving());
        lastStart = 0;   // the purchase wasn't a prize
    }

    static ItemInfo* SomethingForSale() {
        for (const auto& [id, item] : ItemInfo::items())
            if (item->IsSoldInTree() && Calculator::IsItemForSale(*item) && !item->locked() &&
                !NeedsMissionUnlock(*item))
                return item;
        return nullptr;
    }

    long framesOfEarlierRuns = 0;
    size_t linesRead = 0;
    std::set<Moment> moments;
    Moment last;
    std::vector<double> lastMarks;
    int64_t lastStart = 0;   // the start of the simulation that ran at the last look
    double giftsOfTheService = 0;
    ScopedConnection service =
        Claims::OnPaid.Connect([this](const Gift& gift) { giftsOfTheService += double(gift.amount); });
    ScopedConnection replacement = SaveSystem::OnReplaced.Connect([this] { hasGivenUp = true; });
};

}   // namespace

TEST_P(Monkey, BreaksNothing) {
    constexpr int STRETCH = 1500;
    readsUnaskedPanels = true;
    Begin();
    for (int frames = Setting("MONKEY_FRAMES", STRETCH); FramesPlayed() < frames && !HasFailure();) {
        Stretch(STRETCH);
        ExpectTheGameToGoOn();
        if (hasGivenUp) BeginAnew();
        if (frames > STRETCH) fmt::print("{} frames\n", FramesPlayed()), std::fflush(stdout);
    }
}

INSTANTIATE_TEST_SUITE_P(From, Monkey, testing::ValuesIn(StartingPoints()),
                         [](const auto& start) { return start.param.empty() ? "nothing" : LettersOf(start.param); });

}   // namespace game
