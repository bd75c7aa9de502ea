/*
 * Keeps the functions that build objects in one map, under their paths in lower case.
 * Registrations fill it, Find hands out a copy of an entry, and Make runs its function inside a
 * build scope.
 */
#include "engine/scene/Template.h"

#include "engine/base/Lasting.h"
#include "engine/base/Log.h"
#include "engine/base/Registrations.h"
#include "engine/base/Text.h"
#include "engine/scene/Scene.h"

namespace engine {

namespace {

// Made at the first call, so static registrations in other files can use it in whatever order they
// run.
std::map<std::string, Template>& Templates() {
    static std::map<std::string, Template> templates;
    return templates;
}

SceneObject& StandIn(SceneObject& parent) { return parent.AddChild("missing"); }

}   // namespace

RegisterTemplate::RegisterTemplate(std::string path, Template::Function function) {
    if (Template::Has(path)) {
        NoteRegisteredTwice("template", path);
    } else {
        Template::Replace(path, std::move(function));
    }
}

Template::Function Template::Replace(const std::string& path, Function function) {
    // The old entry has to go first, because emplace leaves an existing key as it is. An empty
    // function thus just removes the path.
    auto before = Templates().extract(ToLower(path));
    if (function) Templates().emplace(ToLower(path), Template(path, std::move(function)));
    return before ? std::move(before.mapped().function) : nullptr;
}

bool Template::Has(std::string_view path) { return Templates().contains(ToLower(path)); }

Template Template::Find(std::string_view path) {
    auto found = Templates().find(ToLower(path));
    if (found != Templates().end()) return found->second;
    static Lasting<std::set<std::string>> reported;
    if (reported->insert(ToLower(path)).second)
        LogError("There is no template \"{}\"; a stand-in takes its place", path);
    // The stand-in that can be seen is registered by the code that draws.
    auto standIn = Templates().find("missing");
    return Template(std::string(path), standIn == Templates().end() ? StandIn : standIn->second.function);
}

SceneObject& Template::Make(SceneObject& parent) const {
    BuildScope building;
    return function ? function(parent) : StandIn(parent);
}

SceneObject& Template::MakeHidden(SceneObject& parent) const {
    // Outlasts the scope inside Make; otherwise the hooks would run before the object is switched
    // off.
    BuildScope building;
    SceneObject& made = Make(parent);
    made.SetActive(false);
    return made;
}

}   // namespace engine
