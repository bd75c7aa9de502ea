/*
 * Downloads the file of patch notes named in the global variables, picks the text for the player's
 * language and hands it to the caller, or none if a step fails. The global variables have to be
 * there before Load is called, because without an address it gives up at once. Details makes the
 * line with version and date from the same variables, independently of the download.
 */
#include "online/rules/news/PatchNotesController.h"

#include <pugixml.hpp>

#include "core/Constants.h"
#include "engine/base/Digits.h"
#include "engine/net/Address.h"
#include "online/rules/home/HomeLink.h"
#include "online/rules/live/GlobalVars.h"
#include "online/rules/web/ServerMono.h"
#include "text/DateDisplay.h"
#include "text/LocalizedUiText.h"

namespace game {

using namespace engine;

namespace {

// 1,048,576 bytes. The limit holds for the download and again in NotesFor, which takes text from
// any caller.
constexpr size_t LARGEST_FILE = 1 << 20;

// A language code without a region gets the first element that begins with it.
constexpr const char* ELEMENTS[] = {"en-US", "ar",    "de-DE", "es-ES", "fr-FR", "hi-IN", "id",
                                    "it-IT", "ja-JP", "ko-KR", "ms",    "pl-PL", "pt-BR", "ru-RU",
                                    "th",    "tr-TR", "uk",    "vi",    "zh-CN", "zh-TW"};

std::optional<TimePoint> ReadDate(const std::string& text) {
    std::vector<std::string> parts = Split(text, '-');
    if (parts.size() != 3) return {};
    auto year = ReadInteger<int16_t>(parts[0]);
    auto month = ReadInteger<uint8_t>(parts[1]), day = ReadInteger<uint8_t>(parts[2]);
    if (!year || !month || !day || *year < 1 || *year > 9999) return {};
    // Numbers in range may still name no real day: 2023-02-30 is refused here.
    if (!(std::chrono::year(*year) / *month / *day).ok()) return {};
    return TimePoint::Date(*year, *month, *day);
}

}   // namespace

// Hyphens are dropped on both sides, so "zhTW" and "zh-TW" both find "zh-TW". The order of
// ELEMENTS decides between several matches: "zh" gives "zh-CN". A code without a match, such as
// "en-GB", gets "en-US".
const char* PatchNotesController::ElementFor(std::string_view languageCode) {
    std::string key = ReplaceAll(std::string(languageCode), "-", "");
    auto found =
        std::ranges::find_if(ELEMENTS, [&](const char* name) { return ReplaceAll(name, "-", "").starts_with(key); });
    return found == std::end(ELEMENTS) ? ELEMENTS[0] : *found;
}

void PatchNotesController::Load(Owner owner, std::function<void(const std::optional<std::string>&)> then) {
    // Cleared before any check, so it is false even if no notes can be loaded.
    newVersion = false;
    std::string url = Server::GlobalVars::Get("notes_url");
    if (url.empty()) {
        LogInfo("No notes_url found in global vars");
        return then({});
    }
    // A bad date is only logged here. The notes still load, and Details then shows the text for a
    // missing date.
    if (!ReadDate(Server::GlobalVars::Get("notes_date"))) LogInfo("Invalid date format in global vars");
    // A relative address is appended to NOTES as it is, with no slash put between them.
    if (!url.starts_with("http://") && !url.starts_with("https://")) url.insert(0, HomeRoutes::NOTES);
    LogInfo("NOTE URL: {}", WithoutSecrets(url));
    ServerMono::Send({.url = url, .maxReplyBytes = LARGEST_FILE}, owner, [then](const HttpResponse& response) {
        // The language is read when the reply arrives, so a change during the download counts.
        if (response.result == RequestResult::Success) return then(NotesFor(response.body, localization().Code()));
        LogError("Error getting patch notes: {}", response.error);
        then({});
    });
}

std::string PatchNotesController::Details(bool hasNotes) {
    std::optional<TimePoint> date = hasNotes ? ReadDate(Server::GlobalVars::Get("notes_date")) : std::nullopt;
    return LocalizedUiText::Format("w_patch_notes_details", Constants::ReadableVersion(),
                                   date ? DateDisplay::Date(*date) : LocalizedUiText::Get("w_patch_notes_no_date"));
}

std::optional<std::string> PatchNotesController::NotesFor(std::string_view file, std::string_view languageCode) {
    auto refuse = [](std::string_view reason) {
        LogError("Error deserializing patch notes: {}", reason);
        return std::nullopt;
    };
    if (file.size() > LARGEST_FILE) return refuse("the file is too large");
    // The file is put inside one element, where XML allows no declaration of entities: a file that has some is refused.
    std::string wrapped = fmt::format("<xml>{}</xml>", file);
    pugi::xml_document document;
    pugi::xml_parse_result result =
        document.load_buffer(wrapped.data(), wrapped.size(), pugi::parse_default, pugi::encoding_utf8);
    if (!result) return refuse(result.description());
    // The first child is the added <xml> element, which gives the language elements of the file a
    // common parent.
    pugi::xml_node notes = document.first_child().child(ElementFor(languageCode));
    // English stands in for a language that the file lacks. If that is missing too, the result is
    // none, without a line in the log.
    if (!notes) notes = document.first_child().child(ELEMENTS[0]);
    if (!notes) return {};
    // The string value joins the text of all nested nodes and drops their tags: "New <b>cells</b>"
    // gives "New cells". An empty element gives "", not none.
    return std::string(Trim(pugi::xpath_query(".").evaluate_string(notes)));
}

}   // namespace game
