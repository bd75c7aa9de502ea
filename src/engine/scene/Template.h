#pragma once

#include "engine/scene/SceneObject.h"

namespace engine {

// A function that puts an object together, under a resource path: `static RegisterTemplate row("UI/Store/Row", Row);`
// A field that says what to make copies of holds one of these.
class Template {
public:
    using Function = std::function<SceneObject&(SceneObject& parent)>;

    Template() = default;
    Template(std::string path, Function function) : path(std::move(path)), function(std::move(function)) {}
    // The one registered under this path, whatever its case. A missing one is logged once and makes a stand-in.
    static Template Find(std::string_view path);
    static bool Has(std::string_view path);
    // Puts another function under a path, or none, and answers the one that was there.
    static Function Replace(const std::string& path, Function function);

    const std::string& Path() const { return path; }
    explicit operator bool() const { return function != nullptr; }

    // The hooks of the new object run when it is complete; those of a hidden one when it is shown.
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
