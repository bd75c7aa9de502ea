#include "events/rules/Extinctions.h"

namespace game::Extinctions {

static const Extinction* FindBy(std::string Extinction::* field, std::string_view id) {
    if (!*LTEData::playing) return nullptr;
    const std::vector<Extinction>& all = (*LTEData::playing)->extinctions;
    auto found = std::ranges::find(all, id, field);
    return found == all.end() ? nullptr : &*found;
}

const Extinction* Find(std::string_view id) { return FindBy(&Extinction::id, id); }
const Extinction* ThatEnds(std::string_view generator) { return FindBy(&Extinction::generator, generator); }

int GetExtinctionValue(std::string_view id) {
    const Extinction* extinction = Find(id);
    return extinction ? extinction->percentLost : 100;
}

}   // namespace game::Extinctions
