#include "events/rules/EventFolders.h"

#include "engine/system/ContentFolder.h"
#include "engine/system/DataFile.h"
#include "engine/system/Files.h"
#include "engine/system/FilesOfFolders.h"
#include "missions/rules/MissionContent.h"

namespace game {

using namespace engine;

namespace {

constexpr const char* RECORD = "event.txt";

template <class Value>
using Fields = std::map<std::string_view, Value LTEData::*>;

const Fields<std::string> WORDS = {{"title", &LTEData::titleTxt},
                                   {"subject", &LTEData::subjectTxt},
                                   {"logline", &LTEData::loglineKey},
                                   {"credits", &LTEData::creditsText},
                                   {"assets", &LTEData::creditedAssetsText},
                                   {"sign", &LTEData::spriteURL},
                                   {"banner", &LTEData::keyArtBanner},
                                   {"pattern", &LTEData::eventPattern},
                                   {"start", &LTEData::treeStartNode},
                                   {"music", &LTEData::bgm},
                                   {"interlude", &LTEData::bgmInterlude},
                                   {"link", &LTEData::linkWord},
                                   {"content_warning", &LTEData::contentWarning},
                                   {"secret", &LTEData::secretGenerator},
                                   {"nanobots_wait", &LTEData::nanobotHome}};
const Fields<int> NUMBERS = {
    {"episode", &LTEData::episodeNumber}, {"benchmark", &LTEData::maxBenchmarkScore}, {"turn", &LTEData::turn}};
const Fields<double> AMOUNTS = {{"reveal_wait", &LTEData::revealWait}, {"tap", &LTEData::tapValue}};
const Fields<bool> MARKS = {{"mini", &LTEData::isMini},
                            {"grid", &LTEData::usesGrid},
                            {"taps_pay_any", &LTEData::tapsPayAnyCurrency},
                            {"counts_money", &LTEData::countsMoney},
                            {"growing_music", &LTEData::restartsMusicAtReveal},
                            {"missions_unlock_generators", &LTEData::missionsUnlockGenerators}};

void ReadColors(const DataNode& line, std::initializer_list<Color*> colors) {
    size_t word = 0;
    for (Color* color : colors) {
        std::optional<Color> read = Color::Parse(line.Word(++word));
        if (read) *color = *read;
        else line.Report(fmt::format("this line has {} colours", colors.size()));
    }
}

void ReadCurrency(LTEData& event, const DataNode& line) {
    auto place = size_t(event.currencyCount);
    if (place == event.currencyKeys.size()) return line.Report("an event has at most four currencies");
    event.currencyKeys[place] = line.Word(1);
    event.currencySprites[place] = line.Word(2);
    ++event.currencyCount;
}

void ReadEnd(LTEData& event, const DataNode& line) {
    if (line.Word(1) == "died_out") event.generatorEnd = GeneratorEnd::DiedOut;
    else if (line.Word(1) == "outgrown") event.generatorEnd = GeneratorEnd::Outgrown;
    else line.Report("generators end \"died_out\" or \"outgrown\"");
    event.survivingGenerator = line.Word(2);
}

void ReadExtinction(LTEData& event, const DataNode& line) {
    Extinction& extinction = event.extinctions.emplace_back();
    extinction = {.id = line.Word(1),
                  .generator = line.Word(2),
                  .percentLost = line.Int(3),
                  .dangerTerm = line.Word(5),
                  .messageTerm = line.Word(6),
                  .isUndecided = line.Word(7) == "undecided"};
    if (auto color = Color::Parse(line.Word(4))) extinction.color = *color;
    else line.Report("the fourth word is a colour");
}

std::vector<std::string> WordsAfterKey(const DataNode& line) {
    std::vector<std::string> words;
    for (size_t i = 1; i < line.Size(); ++i) words.push_back(line.Word(i));
    return words;
}

void ReadLine(LTEData& event, const DataNode& line) {
    const std::string& key = line.Key();
    auto& [deep, low, high, warm] = event.night;
    if (WORDS.contains(key) && !line.Has(1)) line.Report(fmt::format("\"{}\" lacks its word", key));
    else if (WORDS.contains(key)) event.*WORDS.at(key) = line.Word(1);
    else if (NUMBERS.contains(key)) event.*NUMBERS.at(key) = line.Int(1);
    else if (MARKS.contains(key)) event.*MARKS.at(key) = true;
    else if (AMOUNTS.contains(key)) event.*AMOUNTS.at(key) = line.Number(1);
    else if (key == "exported") event.loadMode = EventMode::PersistentData;
    else if (key == "currency") ReadCurrency(event, line);
    else if (key == "colours") ReadColors(line, {&event.accent, &event.glass});
    else if (key == "night") ReadColors(line, {&deep, &low, &high, &warm});
    else if (key == "music_from") event.musicOfItems.emplace_back(line.Word(1), line.Word(2));
    else if (key == "generators_end") ReadEnd(event, line);
    else if (key == "extinction") ReadExtinction(event, line);
    else if (key == "nanobots") event.nanobots = Vector3(line.Number(1), line.Number(2), line.Number(3));
    else if (key == "story") event.storyItems = WordsAfterKey(line);
    else line.Report(fmt::format("an event has no \"{}\"", key));
}

std::vector<LTEData::Badge> BadgesOf(const RankRule& rule) {
    std::vector<LTEData::Badge> badges;
    if (rule.ranks.empty()) return badges;
    for (const Mission& mission : rule.ranks.front().missions) {
        if (mission.prizeType != Reward::Kind::Badge) continue;
        const LTEData::Badge* badge = Badge_Info::LoadedDatabase().FindBadge(mission.prizeID);
        if (badge && !std::ranges::count(badges, badge->itemId, &LTEData::Badge::itemId)) badges.push_back(*badge);
    }
    return badges;
}

DialogCollection DialogOf(const DataNode& line) {
    DialogCollection story{{{}}};
    story.dialogCollection.front().dialog = WordsAfterKey(line);
    return story;
}

void ReadLine(Lte_PrefabData& scene, const DataNode& line) {
    const std::string &key = line.Key(), &item = line.Word(1);
    if (key == "opening") scene.startScene = DialogOf(line);
    else if (key == "closing") scene.endScene = DialogOf(line);
    else if (key == "final") scene.finalCSInfo = item;
    else if (key == "icon") scene.currencyUnlocks.push_back({item, std::clamp(line.Int(2), 1, 4) - 1, line.Word(3)});
    else if (key == "sound") scene.soundUnlocks.push_back({item, line.Word(2)});
    else if (key == "knowledge") scene.knowledgeUnlocks.push_back({item, line.Word(2), line.Word(3)});
    else if (key == "popup") scene.popups.push_back({item, line.Word(2)});
    else if (key == "caption") scene.captions.push_back({item, line.Word(2), line.Word(3)});
    else if (key == "announces_generators") scene.announcesGenerators = true;
    else if (key == "announces_trophies") scene.announcesTrophies = true;
    else line.Report(fmt::format("the scene of an event has no \"{}\"", key));
}

}   // namespace

LTEData MasterLtEDatabase::ReadRecord(const DataNode& record, RankRule missions) {
    LTEData event{.LTE_Name = record.Word(1),
                  .badges = BadgesOf(missions),
                  .currencyCount = 0,
                  .rankData = std::make_shared<RankRule>(std::move(missions)),
                  .creditsText = "lte_credits",
                  .creditedAssetsText = "lte_credits_assets"};
    event.titleTxt = event.OwnId("title");
    event.subjectTxt = event.OwnId("subject");
    event.loglineKey = event.OwnId("logline");
    event.spriteURL = event.OwnPath("sign");
    event.keyArtBanner = event.OwnPath("banner");
    event.eventPattern = event.OwnPath("pattern");
    for (const DataNode& line : record.Children()) ReadLine(event, line);
    event.currencyOneKey = event.currencyKeys[0];
    event.currencyTwoKey = event.currencyKeys[1];
    return event;
}

std::vector<LTEData> MasterLtEDatabase::ReadFolders(const std::filesystem::path& parent) {
    std::vector<LTEData> events;
    for (const auto& path : FilesOfFolders(parent, RECORD)) {
        DataFile missions = DataFile::Load(path.parent_path() / "missions.txt");
        for (const DataNode& node : DataFile::Load(path)) {
            if (node.Key() == "scene") continue;
            if (node.Key() == "event" && node.Word(1) == path.parent_path().filename())
                events.push_back(ReadRecord(node, MissionContent::ReadRanks(missions)));
            else node.Report("expected \"event\" and the name of its folder, or \"scene\"");
        }
    }
    auto latest = std::ranges::max_element(events, {}, &LTEData::episodeNumber);
    if (latest != events.end()) latest->isNewEvent = true;
    return events;
}

const std::vector<LTEData>& MasterLtEDatabase::lteData() {
    static const std::vector<LTEData> all = ReadFolders(ContentFolder() / "events");
    return all;
}

std::filesystem::path MasterLtEDatabase::FolderOf(std::string_view key) { return ContentFolder() / "events" / key; }

std::optional<Lte_PrefabData> MasterLtEDatabase::FindLtePrefabData(std::string_view key) {
    if (!IsPlainFileName(key) || !exists(FolderOf(key) / RECORD)) return {};
    Lte_PrefabData scene{.lteName = std::string(key)};
    for (const DataNode& node : DataFile::Load(FolderOf(key) / RECORD)) {
        if (node.Key() != "scene") continue;
        for (const DataNode& line : node.Children()) ReadLine(scene, line);
    }
    return scene;
}

}   // namespace game
