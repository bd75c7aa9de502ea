#include "engine/render/CloseUp.h"

#include "engine/base/Clocks.h"
#include "engine/render/Mesh.h"

namespace engine {

static std::vector<CloseUp*>& Present() {
    static std::vector<CloseUp*>& present = *new std::vector<CloseUp*>;   // figures may outlive the other statics
    return present;
}

CloseUp::~CloseUp() {
    if (mesh) std::erase(Present(), this);
}

const Mesh* CloseUp::Find() {
    lastAskedFor = clocks().RealTime();
    if (mesh || !read) return mesh.get();
    if (!reading) {
        LetGoOfForgotten();
        reading.emplace(read);
    }
    if (!reading->IsThere()) return nullptr;
    mesh = reading->Take();
    reading.reset();
    if (mesh) Present().push_back(this);
    else read = nullptr;   // a reader that failed would fail again in every frame
    return mesh.get();
}

void CloseUp::LetGoOfForgotten() {
    constexpr double SECONDS = 10;
    std::erase_if(Present(), [](CloseUp* each) {
        bool isForgotten = clocks().RealTime() - each->lastAskedFor > SECONDS;
        if (isForgotten) each->mesh = nullptr;
        return isForgotten;
    });
}

std::shared_ptr<const Mesh> FinestOf(std::shared_ptr<const Mesh> mesh) {
    std::shared_ptr<const Mesh> finest = mesh->finer ? mesh->finer->Read() : nullptr;
    return finest ? finest : mesh;
}

}   // namespace engine
