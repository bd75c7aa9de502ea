#pragma once

#include "engine/render/Gpu.h"
#include "engine/render/Property.h"

namespace engine {

// A program for the graphics card, from content/shaders. The file is compiled twice, the first time with VERTEX
// defined; keywords are defined in both, and `#include "NAME"` puts in a file of content/shaders/shared. A shader that
// can't be read or compiled is logged with its name and draws in plain pink.
class Shader {
public:
    static const Shader& Find(const std::string& name, const std::vector<std::string>& keywords = {});

    // A `uniform` that the file declares, for textures with their place.
    struct Value {
        PropertyId id;
        GLenum type;
        GLint location;
        int texturePlace;   // -1 if the value is no texture
    };
    const std::vector<Value>& Values() const { return values; }
    bool DrawsCopies() const { return drawsCopies; }   // the object's place is no uniform, but comes with each MeshCopy
    void Use() const { glUseProgram(program.Name()); }

    void Set(const char* name, float value) const { glUniform1f(Location(name), value); }
    void Set(const char* name, const Vector2& value) const { glUniform2fv(Location(name), 1, &value.x); }
    void Set(const char* name, const Vector4& value) const { glUniform4fv(Location(name), 1, &value.x); }
    void Set(const char* name, const Matrix& value) const {
        glUniformMatrix4fv(Location(name), 1, false, &value[0][0]);
    }

    static void ForgetAll();   // called when the graphics card closes

private:
    Shader(const std::string& name, const std::vector<std::string>& keywords);
    GLint Location(const char* name) const { return glGetUniformLocation(program.Name(), name); }

    GpuObject program;
    std::vector<Value> values;
    bool drawsCopies = false;
};

// The values of the frame and its camera for all shaders, as declared in content/shaders/common.glsl.
struct FrameValues {
    Matrix viewProjection{1}, view{1}, shadowMatrix{1};
    Vector4 camera{0};            // place; w: pixels to a unit at distance 1, without perspective, at any distance
    Vector4 target{1, 1, 1, 1};   // width and height in pixels, and one over each
    Vector4 time = Now();         // game time, real time
    Vector4 sky{1}, equator{1}, ground{1};   // light from above, around and below
    Vector4 light{0, -1, 0, 0};              // where the sun's light goes; w: how dark its shadows are
    Vector4 lightColor{0};
    Vector4 fog{0};        // colour; w: 1 if there is fog
    Vector4 fogRange{0};   // start, one over length
    Vector4 rim{0};        // light along the outlines of solid things; w: how soft shadows are, in the sun's picture
    static constexpr size_t LAMPS = 8;
    struct Lamp {
        Vector4 place{0};   // w: one over its range; 0 ends the list
        Vector4 color{0};
    };
    std::array<Lamp, LAMPS> lamps{};

    void Send() const;

private:
    static Vector4 Now();
};

}   // namespace engine
