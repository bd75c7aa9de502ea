/*
 * Plays the first hour of the whole game with a simulated player and adds up how long each piece
 * of music is heard. A handler on purchases notes which fanfare begins and when it ends; a second
 * one after each step of the player books the passed time on that fanfare or on the music of the
 * place. Both share the counters of the test, so they are set before Play. Fanfares have to stay
 * below 15 % of the hour, which is 540 seconds.
 */
#include "economy/Calculator.h"
#include "engine/system/Resources.h"
#include "items/ItemInfo.h"
#include "presentation/audio/AudioController.h"
#include "support/WholeGame.h"
#include "support/players/SomebodyWhoPlays.h"
#include "tree/gardens/reveal/Reveal.h"

using namespace game;

using FirstHourOfMusic = WholeGame;

static std::set<std::string> ItemsOfGardens() {
    std::set<std::string> items;
    for (const std::string& file : engine::resources().List("gardens")) {
        for (const engine::DataNode& garden : *engine::resources().Data(file)) {
            for (const engine::DataNode& line : garden.Children()) {
                if (line.Key() == "item") items.insert(line.Word(1));
            }
        }
    }
    return items;
}

// Everything new in a garden begins a fanfare; after it the music of the place returns.
TEST_F(FirstHourOfMusic, BelongsToThePiecesOfTheAges) {
    OpenWithoutScene();
    AudioController& audio = AudioController::getSingleton();
    SomebodyWhoPlays player;
    std::string fanfare;
    double fanfareEnds = 0, heardUntil = 0, ofFanfares = 0;
    int fanfares = 0;
    engine::ScopedConnection news = Calculator::OnPurchase.Connect([&, items = ItemsOfGardens()](auto& purchase) {
        if (!purchase.isFirstEver || !items.contains(purchase.item->type)) return;
        PlaySoundEffectForUnlock(purchase.item->type);
        fanfare = audio.CurrentBgmID();
        std::vector<engine::AudioClip*> takes = audio.TryGetSfxInfo(fanfare)->GetAllClips();
        // The takes are counted round: with three of them the fourth fanfare has the length of the
        // first again. There must be at least one take.
        fanfareEnds = player.secondsPlayed + takes[size_t(fanfares++) % takes.size()]->Length();
    });
    std::map<std::string, double> heard;   // seconds
    player.afterEachStep = [&] {
        double passed = player.secondsPlayed - std::exchange(heardUntil, player.secondsPlayed);
        bool isFanfare = player.secondsPlayed < fanfareEnds;
        heard[isFanfare ? fanfare : audio.GetIDForBgm()] += passed;
        if (isFanfare) ofFanfares += passed;
    };
    player.Play(3600);

    for (auto& [id, seconds] : heard) fmt::print("{:16}{:4.0f} % of the first hour\n", id, seconds / 36);
    fmt::print("{} fanfares: {:.0f} %\n", fanfares, ofFanfares / 36);
    EXPECT_LT(ofFanfares, 0.15 * 3600);
}
