#pragma once

#include "core/ChangeNotifiers.h"
#include "engine/canvas/Label.h"
#include "text/TextEdits.h"
#include "ui/kit/StatefulBehavior.h"

namespace Quill::UI::Stateful {

// Runs the texts of labels through the screen's converter, in every state. The first text of a label stays its
// template, and each state fills the template's placeholders anew.
class StatefulTextReplacementTarget : public StatefulBehavior {
public:
    std::vector<engine::Ref<engine::Label>> extraTextTargets;   // labels in addition to the one on this object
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

// Fills placeholders of its own, beside those of the screen.
class StatefulCustomTextReplacer : public StatefulTextReplacementTarget {
public:
    struct CustomTextRule {
        game::Utility::PatternSequences sequence = game::Utility::PatternSequences::SequenceNumbers;
        int firstTermIndex = 0;
        std::vector<std::string> replacements{};
        bool useMainReplacer = false;   // afterwards the screen's converter changes the text, too
        bool disabled = false;
    };
    std::vector<CustomTextRule> rules;

    void AssignTextConverter(StatefulTextConverter converter) override;

private:
    std::string PatchedReplacerFunc(std::string input) const;

    StatefulTextConverter mainReplacer;
};

}   // namespace Quill::UI::Stateful
