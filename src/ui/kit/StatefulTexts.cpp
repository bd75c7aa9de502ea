/*
 * Writes the text and the colour that belong to a state into labels. Init checks the lists before
 * the base sets the first state. Later a new state, or a change of language seen in OnFrame, leads
 * to HandleStateChange, which looks up the mapping, resolves one text and gives it to each live
 * target.
 */
#include "ui/kit/StatefulTexts.h"

#include "engine/base/Log.h"
#include "text/Localization.h"
#include "text/TextEdits.h"

namespace Quill::UI::Stateful {

using game::Utility::PatternSequences;
using game::Utility::ReplacePatternSequenceTerms;

// -- A text for each state

void StatefulText::Init() {
    CheckStates(states);
    if (!FindLocalComponentIfNeeded(targets)) return FailInit("No valid text targets");
    if (!applyColor && !applyText) return FailInit("!applyColor && !applyText");
    // Uses up any change from before the setup, so that OnFrame reacts only to later ones.
    translations.ConsumeHasChanged();
    StatefulBehavior::Init();
}

void StatefulText::OnFrame() {
    if (!translations.ConsumeHasChanged()) return;
    // Cleared before Reapply, so that a term which the new language lacks too is reported again.
    reported.clear();
    Reapply();
}

bool StatefulText::HandleStateChange(int, int newState, const std::string&, bool) {
    const StateMapping* mapping = FindState(newState, states);
    // An ignored state counts as answered, while an unknown one gives false and makes SetState log
    // an error.
    if (!mapping || mapping->ignoreState) return mapping != nullptr;
    std::string text = applyText ? ResolveText(*mapping) : "";
    if (applyText && useReplacer) text = useReplacer(text);
    for (const engine::Ref<engine::Label>& target : targets) {
        if (target && applyColor) target->SetColor(mapping->setTint);
        if (target && applyText) target->SetText(text);
    }
    return true;
}

std::string StatefulText::ResolveText(const StateMapping& mapping) {
    std::string text = mapping.setString;
    if (useTerms && mapping.term.empty()) {
        // The insertion succeeds once for each state, so rewriting the text doesn't repeat the
        // warning.
        if (reported.insert(mapping.stateId).second)
            engine::LogWarning("Missing term for StatefulText; hardcoded={}", text);
        return text;
    }
    if (useTerms) {
        text = game::localization().Get(mapping.term);
        if (text.empty()) {
            if (reported.insert(mapping.stateId).second)
                engine::LogWarning("missing translation for key: {}, hardcoded: {}", mapping.term, mapping.setString);
            text = fmt::format("ERR: [{}]: {}", game::localization().Code(), mapping.term);
        }
    }
    return ReplacePatternSequenceTerms(text, PatternSequences::SequenceNumbers, replacementStartIndex, replacements);
}

}   // namespace Quill::UI::Stateful
