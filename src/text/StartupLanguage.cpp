#include "text/StartupLanguage.h"

#include "text/TextSettings.h"

using namespace engine;

namespace game {

// "zh_TW_#Hant" gives zh, tw and hant.
static std::vector<std::string> PartsOf(std::string_view locale) {
    return Split(ReplaceAll(ReplaceAll(ToLower(locale), "#", ""), "_", "-"), '-');
}

std::string StartupLanguage::DeviceLocale() {
    if (!readsEnvironment) return "";
    for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
        const char* value = std::getenv(variable);
        if (value && *value) return {value, std::strcspn(value, ".@")};
    }
    return "";
}

std::string StartupLanguage::CodeFromLocale(std::string_view locale) {
    std::vector<std::string> parts = PartsOf(locale.substr(0, locale.find_first_of(".@")));
    if (parts.empty() || parts[0] != "zh") return "";
    auto firstOfLength = [&](size_t length) {
        auto found = std::ranges::find(parts.begin() + 1, parts.end(), length, &std::string::size);
        return found == parts.end() ? "" : *found;
    };
    std::string script = firstOfLength(4), region = firstOfLength(2);
    if (script == "hant" || script == "hans") return script == "hant" ? "zh-TW" : "zh-CN";
    if (region.empty()) return "";
    return region == "tw" || region == "hk" || region == "mo" ? "zh-TW" : "zh-CN";
}

std::string StartupLanguage::CodeFromSystemLanguage(std::string_view locale) {
    std::vector<std::string> parts = PartsOf(locale);
    const auto& spoken = Localization::Languages();
    bool isSpoken = !parts.empty() && std::ranges::count(spoken, parts[0], &Localization::Language::code) > 0;
    return isSpoken ? parts[0] : "";
}

std::string StartupLanguage::CodeFromStoreLanguage(std::string_view name) {
    static const std::map<std::string_view, const char*> CODES = {
        {"arabic", "ar"},     {"brazilian", "pt"}, {"french", "fr"},      {"german", "de"},    {"indonesian", "id"},
        {"italian", "it"},    {"japanese", "ja"},  {"koreana", "ko"},     {"latam", "es"},     {"polish", "pl"},
        {"portuguese", "pt"}, {"russian", "ru"},   {"schinese", "zh-CN"}, {"spanish", "es"},   {"tchinese", "zh-TW"},
        {"thai", "th"},       {"turkish", "tr"},   {"ukrainian", "uk"},   {"vietnamese", "vi"}};
    auto found = CODES.find(name);
    return found == CODES.end() ? "" : found->second;
}

bool StartupLanguage::Apply(const std::string& code) {
    if (code.empty() || PlayerPickedLanguage() || code == localization().Code()) return false;
    bool isTranslated =
        std::ranges::count(Localization::TranslatedLanguages(), code, &Localization::Language::code) > 0;
    return isTranslated && localization().SetLanguage(code);
}

}   // namespace game
