/*
 * Keeps a list of the living saved values, which enter and leave it by constructor and destructor,
 * and passes each load and save on to them.
 */
#include "save/SavedValue.h"

#include "engine/base/Registrations.h"

namespace game {

namespace {

// Made on first use: values of other files may be there before this one's.
std::vector<SavedValueBase*>& All() {
    // Complete before the first value's constructor ends, so it is destroyed after the values at
    // file scope.
    static std::vector<SavedValueBase*> all;
    return all;
}

}   // namespace

SavedValueBase::SavedValueBase(std::string key) : key(std::move(key)) {
    // Checked before the value joins the list, or it would find itself.
    if (std::ranges::count(All(), this->key, &SavedValueBase::key) > 0)
        engine::NoteRegisteredTwice("save key", this->key);
    All().push_back(this);
}

SavedValueBase::~SavedValueBase() { std::erase(All(), this); }

void SavedValueBase::ReadAll(const engine::OrderedMap<std::string, std::string>& customVars) {
    for (SavedValueBase* value : All()) value->Read(customVars.Find(value->key));
}

void SavedValueBase::WriteAll(engine::OrderedMap<std::string, std::string>& customVars) {
    for (const SavedValueBase* value : All()) customVars.Set(value->key, value->Write());
}

}   // namespace game
