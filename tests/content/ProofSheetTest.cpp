// Writes a sheet with the texts that players read most, in one language and in English.
//
// scripts/proof names the language and the file of the sheet by PROOF and PROOF_SHEET. Without them, the test only sees
// that the game speaks one language at a time.

#include <fstream>

#include "core/GameController.h"
#include "engine/base/Random.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/Pointers.h"
#include "engine/canvas/Reach.h"
#include "engine/scene/Scene.h"
#include "engine/system/Preferences.h"
#include "engine/text/TextRenderer.h"
#include "items/ItemLiterals.h"
#include "support/looks/Speaking.h"
#include "support/looks/WithoutMarkup.h"
#include "support/looks/Words.h"
#include "support/players/FollowingHints.h"
#include "text/TranslationCheck.h"
#include "tree/cards/ItemCard.h"
#include "tree/nodes/TileFace.h"
#include "tuning/HeadStart.h"
#include "tuning/rules/autosim/AutoSimComplete.h"
#include "ui/panels/UIBasePanel.h"

using namespace engine;

namespace game {

namespace {

const char* Setting(const char* name, const char* otherwise) {
    const char* value = std::getenv(name);
    return value ? value : otherwise;
}

struct Line {
    std::string text;
    int turn = 0, timesSeen = 1;   // the look at which the text was first seen, and how often it was seen
    bool isCut = false;            // its label had no room for the end, and shows "…"
};
// The texts of each place on the screen, one after the other. Languages differ in the words, not in the places.
using Reading = std::map<std::string, std::vector<Line>>;

// A text in which only a number has changed isn't a new one.
std::string WithoutNumbers(std::string_view text) {
    std::string plain;
    for (char letter : text)
        if (!std::isdigit((unsigned char)letter) && letter != '.' && letter != ',') plain += letter;
    return plain;
}

// Units of numbers have at most two letters.
bool HasWords(std::string_view text) {
    int letters = 0;
    bool isPicture = false;
    return std::ranges::any_of(text, [&](char letter) {
        isPicture = letter == '<' || (isPicture && letter != '>');
        letters = isPicture ? 0 : std::isalpha((unsigned char)letter) || letter < 0 ? letters + 1 : 0;
        return letters > 2;
    });
}

class ProofSheet : public FollowingHints {
protected:
    // Plays the first minutes with all hints, then looks at the tree, the lists and the panels of a grown world.
    Reading Play(std::string_view code) {
        reading.clear();
        pressed.clear();
        turn = 0;
        Kill();
        for (const std::string& file : Files()) std::filesystem::remove_all(folder / file);
        preferences().Open(folder / "preferences.txt");
        clock.StartAt(TimePoint::Date(2026, 1, 1));
        engine::random().Seed(1);
        language.Switch(code);

        Open();
        FollowUntil([this] { return Look(), clocks().FrameCount() > 0 && ++steps > 240; }, 1000,
                    [this] { Hit(Key::Space); });
        steps = 0;
        ReadCards();
        PlayAhead(120 * 60);
        PassTutorials();
        UIBasePanel::CloseAllPanels();
        Pass(2, 0.05);
        for (const char* view : {"Tree", "Soup", "Ocean"}) {
            Press(view);
            Pass(2, 0.05);
            LookBehindEachButton();
        }
        return reading;
    }

    Speaking language{"en"};

private:
    void Note(const std::string& place, const std::string& text, bool isCut = false) {
        std::string key = WithoutNumbers(WithoutMarkup(text));
        if (!HasWords(key)) return;
        std::vector<Line>& lines = reading[place];
        auto known =
            std::ranges::find(lines, key, [](const Line& line) { return WithoutNumbers(WithoutMarkup(line.text)); });
        if (known == lines.end()) lines.push_back({text, turn, 1, isCut});
        else ++known->timesSeen, known->isCut |= isCut;
    }

    static std::string PlaceOf(const SceneObject& object) {
        std::string place;
        for (const SceneObject* at = &object; at; at = at->Parent()) {
            int namesakes = 0;   // neighbours of the same name, up to and with the object itself
            const SceneObject* parent = at->Parent();
            for (int i = 0; parent && &parent->Child(i) != at; ++i) namesakes += parent->Child(i).name == at->name;
            place = fmt::format("{}{}/{}", at->name, namesakes, place);
        }
        return place;
    }

    void Look() {
        ++turn;
        std::vector<const Scene*> scenes{&world().Persistent()};
        for (const auto& scene : world().Scenes()) scenes.push_back(scene.get());
        for (const Scene* scene : scenes) {
            for (const auto& object : scene->Objects()) {
                for (Label* label : object->GetAllInChildren<Label>())
                    if (MiddleOf(label->object())) Note(PlaceOf(label->object()), label->Text(), IsCut(*label));
                for (const TileFace* face : object->GetAllInChildren<TileFace>())
                    Note(PlaceOf(face->object()), face->GetContent().name);
            }
        }
    }

    static bool LeadsAway(std::string_view name) {
        constexpr std::array WORDS = {"reboot", "exit", "leave", "delete", "photo", "restart", "universe"};
        return std::ranges::any_of(WORDS, [&](std::string_view word) { return name.find(word) != name.npos; });
    }

    // Comes back to a view from wherever a button has led.
    void Return(GameViewID view) {
        Hit(Key::Escape);
        UIBasePanel::CloseAllPanels();
        Pass(0.5, 0.05);
        for (int seconds = 0; seconds < 20 && PressableControls().empty(); ++seconds) Pass(1, 0.05);
        if (PressableControls().empty()) SaveAndRestart();
        if (GameController::currentViewID == view) return;
        GameController::LoadView(view);
        Pass(2, 0.05);
    }

    // Presses each button once, and also the buttons that it brings.
    void LookBehindEachButton(const std::string& opener = "") {
        Look();
        GameViewID view = GameController::currentViewID;
        std::vector<std::string> names;
        for (const Control* control : PressableControls())
            if (pressed.insert(control->object().name).second) names.push_back(control->object().name);
        for (const std::string& name : names) {
            if (LeadsAway(name)) continue;
            bool isClosed = std::ranges::none_of(
                PressableControls(), [&](const Control* control) { return control->object().name == name; });
            if (isClosed && !opener.empty() && Press(opener)) Pass(1, 0.05);
            if (!Press(name)) continue;
            Pass(1, 0.05);
            if (opener.empty()) LookBehindEachButton(name);
            else Look();
            Return(view);
        }
    }

    // Reads the cards of all items that the player owns.
    void ReadCards() {
        ++turn;
        for (const auto& [id, item] : ItemInfo::items()) {
            std::optional<ItemCard> card =
                item->IsSoldInTree() && item->OwnsAnyAmountOf() ? DescribeItem(*item) : std::nullopt;
            if (!card) continue;
            int row = 0;
            for (const std::string& text : {card->title, card->explanation, card->description})
                Note(fmt::format("card of {}, row {}", id, ++row), text);
        }
    }

    std::set<std::string> pressed;
    Reading reading;
    int turn = 0, steps = 0;
};

struct Pair {
    Line line;
    std::string english;
};

std::vector<Pair> Compare(const Reading& shown, const Reading& english) {
    std::vector<Pair> lines;
    std::set<std::string> known;
    for (const auto& [place, texts] : shown) {
        auto same = english.find(place);
        for (const Line& line : texts) {
            if (!known.insert(WithoutNumbers(line.text)).second) continue;
            // The English text that stood there at about the same time.
            auto away = [&](const Line& other) { return std::abs(other.turn - line.turn); };
            lines.push_back({line, same == english.end() ? "?" : std::ranges::min(same->second, {}, away).text});
        }
    }
    return lines;
}

// The texts that were seen most often, in the order in which they first came.
std::vector<Pair> MostSeen(std::vector<Pair> lines, size_t count) {
    std::ranges::stable_sort(lines, std::greater(), [](const Pair& pair) { return pair.line.timesSeen; });
    lines.resize(std::min(lines.size(), count));
    std::ranges::stable_sort(lines, {}, [](const Pair& pair) { return pair.line.turn; });
    return lines;
}

std::string OnOneLine(const std::string& text) { return ReplaceAll(WithoutMarkup(text), "\n", " / "); }

void Write(std::ofstream& sheet, const std::vector<Pair>& lines) {
    for (int number = 0; const auto& [line, english] : lines)
        sheet << fmt::format("{:3}  {}\n     {}\n\n", ++number, OnOneLine(line.text), OnOneLine(english));
}

}   // namespace

TEST_F(ProofSheet, ShowsWhatPlayersReadMost) {
    std::string code = Setting("PROOF", "de"), file = Setting("PROOF_SHEET", "");
    Reading english = Play("en"), shown = Play(code);
    std::vector<Pair> all = Compare(shown, english), most = MostSeen(all, 300);
    EXPECT_GT(most.size(), 200);
    if (file.empty()) return;
    std::ofstream sheet(file);
    Write(sheet, most);
    sheet << "Too long for their places:\n\n";
    std::erase_if(all, [](const Pair& pair) { return !pair.line.isCut; });
    Write(sheet, all);
}

}   // namespace game
