#include "beyond/sky/labels/BeyondLabelOverride.h"

#include "engine/canvas/Label.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

int BeyondLabelOverride::CaseAt(double distanceSquared) const {
    auto isAhead = [=](const LabelOverrideCase& one) { return distanceSquared < one.minDistance * one.minDistance; };
    return int(std::ranges::find_if(extraCases, isAhead) - extraCases.begin()) - 1;
}

const std::string& BeyondLabelOverride::ResolveLabelCase(int whichCase) const {
    bool isCase = whichCase >= 0 && whichCase < std::ssize(extraCases);
    const std::string& label = isCase ? extraCases[size_t(whichCase)].label : customLabel;
    if (!useTranslationKey) return label;
    const std::string& translated = localization().Get(label);
    return translated.empty() ? label : translated;
}

const std::string* BeyondLabelOverrideCacher::Resolve(double distanceSquared) {
    if (!labelOverride) return nullptr;
    int whichCase = labelOverride->CaseAt(distanceSquared);
    if (whichCase == lastCase && languageVersion == localization().Version()) return nullptr;
    lastCase = whichCase;
    languageVersion = localization().Version();
    return &labelOverride->ResolveLabelCase(whichCase);
}

// -- Fonts

BeyondFontOutlineConfig& BeyondFontOutlineConfig::OfTheGame() {
    static BeyondFontOutlineConfig config = [] {
        BeyondFontOutlineConfig made;
        // Letters of many strokes are thinner, to stay readable.
        made.languageCases = {{"default", {.dilate = 0.125f, .outline = 0.125f}},
                              {"ja", {.dilate = 0, .outline = 0.1f}}};
        made.langageAliases = {{"ja", {"ko", "zh-CN", "zh-TW", "th", "hi"}}};
        return made;
    }();
    return config;
}

void BeyondFontOutlineConfig::PostInitOnce() {
    const BeyondFontPerLanguageData* fallback = GetFallbackPayload();
    if (!fallback) LogError("Missing fallbackcase!");
    for (auto& [id, data] : languageCases) {
        if (!data.useScaleDefault) continue;
        if (!data.useBaseId.empty() && !LookupLanguagePayload(data.useBaseId))
            LogError("LangCase={}, baseId={}: base not found!", id, data.useBaseId);
        if (!fallback) continue;
        data.runtimeDilate = (data.dilate != 0 ? data.dilate : 1) * fallback->dilate * data.scaleDefault;
        data.runtimeOutline = (data.outline != 0 ? data.outline : 1) * fallback->outline * data.scaleDefault;
    }
}

void BeyondLabelFontPatcher::OnLanguageChanged() {
    constexpr float BOLD_FROM = 0.1f;
    auto* label = Get<Label>();
    if (!label) {
        LogError("missing label binding!");
        return SetEnabled(false);
    }
    const BeyondFontPerLanguageData* data =
        BeyondFontOutlineConfig::OfTheGame().LookupLanguagePayload(localization().Code());
    if (!data) return;
    TextStyle style = label->Style();
    style.color = label->GetColor();
    style.bold = data->dilate >= BOLD_FROM;
    style.outline = Look::NIGHT.WithAlpha(0.85f);
    style.outlineWidth = data->outline * style.size;
    label->SetStyle(style);
}

}   // namespace game
