#pragma once

#include "online/rules/backend/BackendTypes.h"

namespace engine {
struct HttpRequest;
struct HttpResponse;
}   // namespace engine

namespace game {

class EventCalendar;

// What the home service tells every player alike: the files of content/service, which describe themselves.
class HomeContent {
public:
    explicit HomeContent(std::filesystem::path folder);

    const TextsByKey& TitleData() const { return titleData; }
    // The stories, newest first; each in this language if it has been translated.
    std::vector<TitleNewsItem> News(std::string_view language) const;

    // Answers a request to one of the routes that HomeLink.h lists.
    engine::HttpResponse Answer(const engine::HttpRequest& request, engine::TimePoint now,
                                const EventCalendar& calendar) const;

private:
    struct Story {
        std::string id;
        engine::TimePoint date;
        TextsByKey fields;
        std::map<std::string, TextsByKey, std::less<>> translations;
    };
    struct Code {
        std::string rewardType;
        int reward = 0;
    };

    void ReadNews();
    void ReadCodes();
    std::string GlobalVariables(engine::TimePoint now, const EventCalendar& calendar) const;
    std::optional<std::string> Redeem(std::string_view body) const;
    std::optional<std::string> Note(std::string_view name) const;
    // Answers English notes if there are none in this language.
    std::optional<std::string> NotesForTesters(std::string_view language) const;

    std::filesystem::path folder;
    TextsByKey variables, remoteConfig, titleData;
    std::vector<Story> stories;
    std::map<std::string, Code> codes;   // by the code in lower case
};

// The lines "key value" of a file.
TextsByKey ReadTextsByKey(const std::filesystem::path& file);

}   // namespace game
