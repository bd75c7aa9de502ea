#pragma once

#include "core/ChangeNotifiers.h"
#include "engine/canvas/Label.h"
#include "ui/kit/StatefulBehavior.h"

// Changes the text or the colour of labels with the state. The text also follows the player's language.
namespace Quill::UI::Stateful {

class StatefulText : public StatefulBehavior {
public:
    struct StateMapping : StateMappingBase {
        engine::Color setTint{};
        std::string term{};
        std::string setString{};   // the text itself, in place of a term
    };

    std::vector<engine::Ref<engine::Label>> targets;
    bool applyColor = true, applyText = true;
    bool useTerms = true;
    std::vector<StateMapping> states;
    // The words that take the place of {100}, {101} ... in the texts, and the first of these numbers.
    int replacementStartIndex = 100;
    std::vector<std::string> replacements;

    void AssignTextConverter(StatefulTextConverter converter) override { useReplacer = std::move(converter); }
    void OnFrame() override;

protected:
    void Init() override;
    bool HandleStateChange(int, int newState, const std::string&, bool) override;

private:
    std::string ResolveText(const StateMapping& mapping);

    StatefulTextConverter useReplacer;
    std::set<int> reported;   // the states whose term is missing in this language
    Tarn::Util::LightweightTranslationNotifier translations;
};

}   // namespace Quill::UI::Stateful
