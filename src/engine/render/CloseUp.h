#pragma once

#include "engine/system/ReadAhead.h"

namespace engine {

class Mesh;

// The finest triangles of a mesh, which are in memory only while a camera is close to it. For all figures in the
// gardens together, they would take four times the memory of everything else.
class CloseUp {
public:
    using Reader = std::function<std::shared_ptr<const Mesh>()>;   // answers null if the mesh can't be read

    explicit CloseUp(Reader read) : read(std::move(read)) {}
    CloseUp(const CloseUp&) = delete;
    ~CloseUp();

    // The fine mesh; null while another thread reads it. It stays in memory until nobody has asked for it for some
    // seconds.
    const Mesh* Find();
    // Reads the fine mesh at once, for the caller alone.
    std::shared_ptr<const Mesh> Read() const { return mesh || !read ? mesh : read(); }

private:
    static void LetGoOfForgotten();

    Reader read;
    std::optional<ReadAhead<std::shared_ptr<const Mesh>>> reading;
    std::shared_ptr<const Mesh> mesh;
    double lastAskedFor = 0;
};

// The finest size of a mesh, for code that builds something else from its triangles.
std::shared_ptr<const Mesh> FinestOf(std::shared_ptr<const Mesh> mesh);

}   // namespace engine
