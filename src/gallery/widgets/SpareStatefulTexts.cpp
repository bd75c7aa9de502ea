/*
 * Writes converted texts into labels while keeping each label's template apart from the result. A
 * converter arrives through AssignTextConverter and is used at the next sync, which a state
 * change, a new translation or Init starts. The custom replacer puts its own function in the
 * converter's place and calls the screen's converter from there.
 */
#include "gallery/widgets/SpareStatefulTexts.h"

#include "engine/base/Log.h"

namespace Quill::UI::Stateful {

using game::Utility::ReplacePatternSequenceTerms;

void StatefulTextReplacementTarget::Init() {
    // Init writes the labels itself, so a change already pending need not write them again at the
    // first frame.
    translations.ConsumeHasChanged();
    StatefulBehavior::Init();
    for (const auto& target : extraReplacementTargets) {
        if (target) target->TryInitOnce();
    }
    DoSyncText(false);
}

void StatefulTextReplacementTarget::OnFrame() {
    // Not recursive, for the other targets watch the translations themselves.
    if (translations.ConsumeHasChanged()) DoSyncText(false);
}

bool StatefulTextReplacementTarget::HandleStateChange(int, int, const std::string&, bool) {
    if (debugMe) engine::LogError("debugging this statefulttextreplacementarget!: {}", object().name);
    DoSyncText(true);
    return true;
}

void StatefulTextReplacementTarget::AssignTextConverter(StatefulTextConverter converter) {
    for (const auto& target : extraReplacementTargets) {
        if (target) target->AssignTextConverter(converter);
    }
    useReplacer = std::move(converter);
}

void StatefulTextReplacementTarget::DoSyncText(bool recursive) {
    Write(Get<engine::Label>());
    for (const engine::Ref<engine::Label>& label : extraTextTargets) Write(label.Get());
    if (!recursive) return;
    // Targets must not refer to each other in a circle, or this recursion would not end.
    for (const auto& target : extraReplacementTargets) {
        if (target) target->DoSyncText(true);
    }
}

void StatefulTextReplacementTarget::Write(engine::Label* label) {
    if (!label) return;
    Written& last = written[label];
    // Say the pattern "{0} left" became "3 left". While the label still reads "3 left", the next
    // sync converts the pattern again; if it reads "Done", that becomes the new pattern.
    if (label->Text() != last.text) last.pattern = label->Text();   // somebody has given the label another text since
    last.text = useReplacer ? useReplacer(last.pattern) : last.pattern;
    label->SetText(last.text);
}

void StatefulCustomTextReplacer::AssignTextConverter(StatefulTextConverter converter) {
    mainReplacer = std::move(converter);
    // The other targets may outlive this one.
    StatefulTextReplacementTarget::AssignTextConverter([self = engine::Ref(*this)](const std::string& input) {
        return self ? self->PatchedReplacerFunc(input) : input;
    });
}

std::string StatefulCustomTextReplacer::PatchedReplacerFunc(std::string input) const {
    bool hasRule = false;
    for (const CustomTextRule& rule : rules) {
        if (rule.disabled) continue;
        hasRule = true;
        // Rules work in their order, each on the text that the one before it left.
        input = ReplacePatternSequenceTerms(std::move(input), rule.sequence, rule.firstTermIndex, rule.replacements);
        if (rule.useMainReplacer && mainReplacer) input = mainReplacer(input);
    }
    // Without an enabled rule the screen's converter still runs; with one, it runs only for the
    // rules that ask for it.
    return !hasRule && mainReplacer ? mainReplacer(input) : input;
}

}   // namespace Quill::UI::Stateful
