#pragma once

#include "engine/scene/SceneObject.h"

namespace engine {

// A function that puts an object together, under a resource path: `static RegisterTemplate row("UI/Store/Row", Row);`
// Fields that name a thing to make copies of have this type.
class Template {
public:
    using Function = std::function<SceneObject&(SceneObject& parent)>;

    Template() = default;
    Template(std::string path, Function function) : path(std::move(path)), function(std::move(function)) {}
    // Finds a template by its path, whatever the case. A missing template is logged once, and a stand-in takes its
    // place.
    static Template Find(std::string_view path);
    static bool Has(std::string_view path);
    // Replaces the function under a path, or removes it, and answers the old one.
    static Function Replace(const std::string& path, Function function);

    const std::string& Path() const { return path; }
    explicit operator bool() const { return function != nullptr; }

    // The hooks of the new object run when it is complete; the hooks of a hidden object run when it is shown.
    SceneObject& Make(SceneObject& parent) const;
    SceneObject& MakeHidden(SceneObject& parent) const;

private:
    std::string path;
    Function function;
};

struct RegisterTemplate {
    RegisterTemplate(std::string path, Template::Function function);   // a path that is taken stops the start
};

}   // namespace engine
