#include "text/TextCache.h"

#include "text/LocalizedUiText.h"

namespace game {

std::string TranslatedTerm::Text() const { return isTranslated ? LocalizedUiText::Get(term) : term; }

StringBuilderCacher& StringBuilderCacher::StartBuilding() {
    count = 0;
    hasChanged = !isJoined;   // a change that nobody has read still counts
    isOutdated = invalidator.Update();
    return *this;
}

StringBuilderCacher& StringBuilderCacher::Add(Value value) {
    if (count == parts.size()) {
        parts.emplace_back();
    } else if (!isOutdated && parts[count].value == value) {
        ++count;
        return *this;
    }
    Part& part = parts[count++];
    part.value = std::move(value);
    part.text = std::visit([]<class Kind>(const Kind& held) { return TextCache<Kind>::DefaultText(held); }, part.value);
    hasChanged = true;
    isJoined = false;
    return *this;
}

const std::string& StringBuilderCacher::GetReadable() {
    if (isJoined && count == parts.size()) return text;
    hasChanged = true;
    parts.resize(count);
    text.clear();
    for (const Part& part : parts) text += part.text;
    isJoined = true;
    return text;
}

void StringBuilderCacher::Reset() {
    parts.clear();
    count = 0;
    hasChanged = true;
    isJoined = false;
}

}   // namespace game
