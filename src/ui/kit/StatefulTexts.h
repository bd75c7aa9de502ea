#pragma once

#include "core/ChangeNotifiers.h"
#include "engine/canvas/Label.h"
#include "text/Utility.h"
#include "ui/kit/StatefulBehavior.h"

// Widgets that change what is written. They follow a change of the language by themselves.
namespace Quill::UI::Stateful {

class StatefulTextMeshPro : public StatefulBehavior {
public:
    struct StateMapping : StateMappingBase {
        engine::Color setTint{};
        std::string i2Key{};       // a term
        std::string setString{};   // the text itself, in place of a term
    };

    std::vector<engine::Ref<engine::Label>> targets;
    bool applyColor = true, applyText = true;
    bool useI2Keys = true;
    std::vector<StateMapping> states;
    // What stands for {100}, {101} ... in the texts.
    int replacementStartIndex = 100;
    std::vector<std::string> replacements;

    void AssignTextConverter(StatefulTextConverter converter) override { useReplacer = std::move(converter); }
    void OnFrame() override;

protected:
    void Init() override;
    bool HandleStateChange(int, int newState, const std::string&, bool) override;

private:
    std::string ResolveText(const StateMapping& mapping) const;

    StatefulTextConverter useReplacer;
    Tarn::Util::LightweightTranslationNotifier translations;
};

// Runs the texts of labels through the screen's converter, in every state. What a label said first stays its template:
// its placeholders are filled anew each time.
class StatefulTextReplacementTarget : public StatefulBehavior {
public:
    std::vector<engine::Ref<engine::Label>> extraTextTargets;   // beside the label on its own object
    std::vector<engine::Ref<StatefulTextReplacementTarget>> extraReplacementTargets;

    void AssignTextConverter(StatefulTextConverter converter) override;
    void DoSyncText(bool recursive);
    void OnFrame() override;

protected:
    void Init() override;
    bool HandleStateChange(int, int, const std::string&, bool) override;

private:
    struct Written {
        std::string pattern, text;
    };
    void Write(engine::Label* label);

    StatefulTextConverter useReplacer;
    std::map<const engine::Label*, Written> written;
    Tarn::Util::LightweightTranslationNotifier translations;
};

// Has placeholders of its own, beside those of the screen.
class StatefulCustomTextReplacer : public StatefulTextReplacementTarget {
public:
    struct CustomTextRule {
        game::Utility::PatternSequences sequence = game::Utility::PatternSequences::SequenceNumbers;
        int firstTermIndex = 0;
        std::vector<std::string> replacements{};
        bool useMainReplacer = false;   // the screen's converter comes after this rule
        bool disabled = false;
    };
    std::vector<CustomTextRule> rules;

    void AssignTextConverter(StatefulTextConverter converter) override;

private:
    std::string PatchedReplacerFunc(std::string input) const;

    StatefulTextConverter mainReplacer;
};

}   // namespace Quill::UI::Stateful
