#include "online/rules/home/HomeContent.h"

#include "core/TimeStamp.h"
#include "engine/base/Digits.h"
#include "engine/net/Http.h"
#include "engine/net/Json.h"
#include "engine/system/DataFile.h"
#include "engine/system/Files.h"
#include "events/rules/EventSchedule.h"
#include "online/rules/home/EventCalendar.h"
#include "online/rules/home/HomeLink.h"
#include "online/rules/news/PatchNotesController.h"

namespace game {

using namespace engine;

namespace {

// The simulation in which a reward can be paid; "" for any. None for an unknown reward.
std::optional<std::string_view> SimulationOf(std::string_view rewardType) {
    static const std::map<std::string_view, std::string_view> simulations = {
        {"Riduvi", ""},      {"Logit", ""},     {"Muta", "lte"},    {"Stone", "lte"},
        {"Silver", "lte"},   {"Gold", "lte"},   {"Diamond", "lte"}, {"Dark", "beyond"},
        {"Dwarf", "beyond"}, {"Mid", "beyond"}, {"Giant", "beyond"}};
    auto found = simulations.find(rewardType);
    return found == simulations.end() ? std::nullopt : std::optional(found->second);
}

TextsByKey TextsOf(const std::vector<DataNode>& lines) {
    TextsByKey texts;
    for (const DataNode& line : lines) texts[line.Key()] = line.Word(1);
    return texts;
}

Json::Object ToJson(const TextsByKey& texts) { return {texts.begin(), texts.end()}; }

}   // namespace

TextsByKey ReadTextsByKey(const std::filesystem::path& file) { return TextsOf(DataFile::Load(file).Nodes()); }

HomeContent::HomeContent(std::filesystem::path contentFolder)
    : folder(std::move(contentFolder)),
      variables(ReadTextsByKey(folder / "variables.txt")),
      remoteConfig(ReadTextsByKey(folder / "remote_config.txt")),
      titleData(ReadTextsByKey(folder / "title_data.txt")) {
    ReadNews();
    ReadCodes();
}

void HomeContent::ReadNews() {
    for (const DataNode& node : DataFile::Load(folder / "news.txt")) {
        std::optional<TimePoint> date = ReadIsoTime(node.Word(2));
        if (!date) {
            node.Report("a story needs an id and a date such as 2026-01-31; it is left out");
            continue;
        }
        Story& story = stories.emplace_back(node.Word(1), *date, TextsOf(node.Children()));
        story.fields.erase("language");
        for (const DataNode& line : node.Children()) {
            if (line.Key() == "language") story.translations[line.Word(1)] = TextsOf(line.Children());
        }
    }
    std::ranges::stable_sort(stories, std::greater(), &Story::date);
}

void HomeContent::ReadCodes() {
    for (const DataNode& node : DataFile::Load(folder / "codes.txt")) {
        if (SimulationOf(node.Word(2))) codes[ToLower(node.Word(1))] = {node.Word(2), node.Int(3, 1)};
        else node.Report(fmt::format("\"{}\" is no kind of reward; the code is left out", node.Word(2)));
    }
}

std::vector<TitleNewsItem> HomeContent::News(std::string_view language) const {
    std::vector<TitleNewsItem> news;
    for (const Story& story : stories) {
        auto translation = story.translations.find(language);
        TextsByKey fields = translation == story.translations.end() ? TextsByKey() : translation->second;
        fields.insert(story.fields.begin(), story.fields.end());
        Json::Object body;
        for (const auto& [name, text] : fields) {
            if (name == "gift_cubes") body.emplace_back(name, ReadInteger<int>(text).value_or(0));
            else if (name != "title") body.emplace_back(name, text);
        }
        news.push_back({story.id, fields["title"], Json(body).ToString(), story.date});
    }
    return news;
}

HttpResponse HomeContent::Answer(const HttpRequest& request, TimePoint now, const EventCalendar& calendar) const {
    const std::string& route = request.url;
    std::optional<std::string> reply;
    if (route == HomeRoutes::GLOBAL_VARIABLES) {
        reply = GlobalVariables(now, calendar);
    } else if (route == HomeRoutes::TIME) {
        reply = Json(now.UnixSeconds()).ToString();
    } else if (route == HomeRoutes::REMOTE_CONFIG) {
        reply = Json(ToJson(remoteConfig)).ToString();
    } else if (route.starts_with(HomeRoutes::LATEST_PATCH_NOTES)) {
        std::string_view language = std::string_view(route).substr(HomeRoutes::LATEST_PATCH_NOTES.size());
        if (auto notes = NotesForTesters(language)) reply = Json(Json::Object{{"notes", *notes}}).ToString();
    } else if (route == HomeRoutes::REDEEM_CODE) {
        reply = Redeem(request.body);
        if (!reply) return {RequestResult::ProtocolError, 400, "Bad Request", "HTTP 400"};
    } else if (route.starts_with(HomeRoutes::NOTES)) {
        reply = Note(route.substr(HomeRoutes::NOTES.size()));
    }
    if (!reply) return {RequestResult::ProtocolError, 404, "Not Found", "HTTP 404"};
    return {RequestResult::Success, 200, *reply, ""};
}

// A schedule in the file of variables takes the place of the calendar's.
std::string HomeContent::GlobalVariables(TimePoint now, const EventCalendar& calendar) const {
    TextsByKey all = variables;
    std::vector<std::string> entries = calendar.Entries(now, LteServer::eventAmount);
    for (const char* first :
         {LteServer::PROD_LTE_EVENT_KEY, LteServer::BETA_LTE_EVENT_KEY, LteServer::DEBUG_LTE_EVENT_KEY}) {
        for (int place = 0; const std::string& entry : entries)
            all.emplace(LteServer::ScheduleKey(first, place++), entry);
    }
    return Json(Json::Object{{"unixNow", now.UnixSeconds()}, {"data", ToJson(all)}}).ToString();
}

// The save alone knows whether a code was used: it notes that together with the reward, so that neither can get lost.
std::optional<std::string> HomeContent::Redeem(std::string_view body) const try {
    std::optional<Json> request = Json::Parse(body);
    if (!request) return {};
    auto found = codes.find(ToLower((*request)["code"].Text()));
    if (found == codes.end()) return Json(Json::Object{{"success", false}, {"reason", "invalid"}}).ToString();
    const Code& code = found->second;
    std::string_view simulation = *SimulationOf(code.rewardType);
    bool isPayable = simulation.empty() || simulation == (*request)["currentSim"].Text();
    Json::Object reply = {{"success", isPayable}, {"reward", code.reward}, {"rewardType", code.rewardType}};
    if (!isPayable) reply.emplace_back("reason", "wrong_sim");
    return Json(reply).ToString();
} catch (const JsonError&) {
    return {};
}

// A folder has a file for each language; they become the elements of one document.
std::optional<std::string> HomeContent::Note(std::string_view name) const {
    if (!IsPlainFileName(name)) return {};
    std::filesystem::path path = folder / "notes" / name;
    if (!std::filesystem::is_directory(path)) return ReadFile(path);
    std::string document;
    for (const auto& file : std::filesystem::directory_iterator(path)) {
        std::string element = PatchNotesController::ElementFor(file.path().stem().string());
        document += fmt::format("<{0}><![CDATA[{1}]]></{0}>\n", element, ReadFile(file.path()).value_or(""));
    }
    return document;
}

std::optional<std::string> HomeContent::NotesForTesters(std::string_view language) const {
    auto read = [&](std::string_view code) { return ReadFile(folder / "notes/testers" / fmt::format("{}.txt", code)); };
    std::optional<std::string> notes = IsPlainFileName(language) ? read(language) : std::nullopt;
    return notes ? notes : read("en");
}

}   // namespace game
