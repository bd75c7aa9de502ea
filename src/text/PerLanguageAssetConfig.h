#pragma once

#include "engine/base/Log.h"

namespace game {

// One value for each language, such as the measures of a font. Several codes may share a value, and the case "default"
// serves all codes without one. Codes are compared exactly, and the lists are read at the first lookup.
template <class T>
class PerLanguageAssetConfig {
public:
    static constexpr std::string_view fallbackCaseId = "default";

    struct LanguageCase {
        std::string languageId;
        T payload;
    };
    struct LanguageAlias {
        std::string languageId;
        std::vector<std::string> aliases;
    };
    std::vector<LanguageCase> languageCases;
    std::vector<LanguageAlias> langageAliases;

    virtual ~PerLanguageAssetConfig() = default;

    // The id of the case that serves this language, and its value; the language itself and null if none does.
    std::pair<std::string, T*> LookupLanguagePayloadAndLangId(std::string_view langId) {
        TryInitCases();
        LanguageCase* found = Find(langId) ? Find(langId) : Find(fallbackCaseId);
        if (found) return {found->languageId, &found->payload};
        engine::LogError("ERR: no fallback and missing langId={}", langId);
        return {std::string(langId), nullptr};
    }
    T* LookupLanguagePayload(std::string_view langId) { return LookupLanguagePayloadAndLangId(langId).second; }
    T* GetFallbackPayload() { return Find(fallbackCaseId) ? &Find(fallbackCaseId)->payload : nullptr; }

protected:
    virtual void PostInitOnce() {}   // the cases are known, the aliases not yet
    virtual void PostInitAliases() {}

private:
    LanguageCase* Find(std::string_view id) {
        auto found = places.find(id);
        return found == places.end() ? nullptr : &languageCases[found->second];
    }

    void Enter(const std::string& id, size_t place) {
        if (places.emplace(id, place).second) return;
        if (id == fallbackCaseId) engine::LogError("WARN: already have a default langcase!");
        else engine::LogError("The language {} has two cases; the first counts", id);
    }

    void TryInitCases() {
        if (std::exchange(isInitialized, true)) return;
        for (size_t i = 0; i < languageCases.size(); ++i) Enter(languageCases[i].languageId, i);
        PostInitOnce();
        for (const auto& [id, aliases] : langageAliases) {
            for (const std::string& alias : aliases) {
                if (Find(id)) {
                    Enter(alias, places[id]);
                } else {
                    engine::LogError("alias: no case to alias found. aliasId='{}'; langId wanted to alias: '{}'", alias,
                                     id);
                }
            }
        }
        PostInitAliases();
    }

    std::map<std::string, size_t, std::less<>> places;
    bool isInitialized = false;
};

}   // namespace game
