#pragma once

#include "engine/scene/Component.h"
#include "text/PerLanguageAssetConfig.h"
#include "text/TranslatedBehavior.h"

namespace game {

// A component of a body whose label isn't the name of its item, or changes with the camera's distance: from afar, the
// Sun's label is "Solar System".
class BeyondLabelOverride final : public engine::Component {
public:
    struct LabelOverrideCase {
        std::string label;
        double minDistance = 0;
    };
    std::string customLabel;
    bool useTranslationKey = false;              // all labels of the body are terms
    std::vector<LabelOverrideCase> extraCases;   // the nearest first

    int CaseAt(double distanceSquared) const;   // -1 for customLabel
    const std::string& ResolveLabelCase(int whichCase) const;
    const std::string& GetText() const { return customLabel; }
    void SetText(std::string label) { customLabel = std::move(label); }

    // --- For tests and tools

    const std::string& ResolveLabel(double distanceSquared) const { return ResolveLabelCase(CaseAt(distanceSquared)); }
};

// Tells a label when its override has another text.
class BeyondLabelOverrideCacher {
public:
    explicit BeyondLabelOverrideCacher(BeyondLabelOverride& source) : labelOverride(source) {}
    const std::string* Resolve(double distanceSquared);   // null while case and language are as they were

private:
    engine::Ref<BeyondLabelOverride> labelOverride;
    int lastCase = -1, languageVersion = -1;
};

// How heavy labels and their outlines are in a language, in parts of the letters' size.
struct BeyondFontPerLanguageData {
    float dilate = 0, outline = 0;
    // With `useScaleDefault`, dilate and outline are factors on those of the default case, and 0 counts as 1.
    bool useScaleDefault = false;
    float scaleDefault = 1;
    std::string useBaseId;   // a case that must exist; "" if there is none
    float runtimeDilate = 0, runtimeOutline = 0;
};

class BeyondFontOutlineConfig final : public PerLanguageAssetConfig<BeyondFontPerLanguageData> {
public:
    static BeyondFontOutlineConfig& OfTheGame();

private:
    void PostInitOnce() override;
};

// Keeps the label beside it readable over stars and nebulae, in every language.
class BeyondLabelFontPatcher final : public TranslatedBehavior {
public:
    void OnLanguageChanged() override;
};

}   // namespace game
