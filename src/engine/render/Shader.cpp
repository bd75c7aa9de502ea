#include "engine/render/Shader.h"

#include <numeric>
#include <sstream>

#include "engine/base/Clocks.h"
#include "engine/base/Log.h"
#include "engine/system/ContentFolder.h"
#include "engine/system/Files.h"

namespace engine {

namespace {

std::map<std::pair<std::string, std::vector<std::string>>, std::unique_ptr<Shader>>& Programs() {
    static std::map<std::pair<std::string, std::vector<std::string>>, std::unique_ptr<Shader>> programs;
    return programs;
}

GpuObject frameBuffer;   // holds the FrameValues

constexpr const char* STAND_IN = R"(
#ifdef VERTEX
in vec3 position;
uniform mat4 place;
void main() { gl_Position = viewProjection * (place * vec4(position, 1)); }
#else
out vec4 result;
void main() { result = vec4(1, 0.3, 0.8, 1); }
#endif
)";

// The text of each shader, by its path. All are read at once: after an update of the game, the files would no longer
// fit the program that still runs.
std::map<std::string, std::string> ReadAllShaders() {
    std::map<std::string, std::string> texts;
    std::filesystem::path folder = ContentFolder() / "shaders";
    std::error_code none;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder, none))
        if (std::optional<std::string> text = ReadFile(entry)) texts[entry.path().lexically_relative(folder)] = *text;
    return texts;
}

std::optional<std::string> ReadShader(const std::string& name) {
    static const std::map<std::string, std::string> texts = ReadAllShaders();
    auto found = texts.find(name + ".glsl");
    if (found == texts.end()) return {};
    std::istringstream file(found->second);
    constexpr std::string_view INCLUDE = "#include \"";
    std::string text, line;
    for (int next = 2; std::getline(file, line); ++next) {
        if (line.starts_with(INCLUDE)) {
            std::string shared = "shared/" + line.substr(INCLUDE.size(), line.rfind('"') - INCLUDE.size());
            line = fmt::format("#line 1\n{}#line {}", ReadShader(shared).value_or("#error no " + shared + "\n"), next);
        }
        text += line + '\n';
    }
    return text;
}

// Compiles one stage. Answers the compiler's complaint, or nothing.
std::string Compile(GLuint program, GLenum stage, const std::vector<std::string>& keywords, const std::string& text) {
    std::string head = "#version 330 core\n";
    if (stage == GL_VERTEX_SHADER) head += "#define VERTEX\n";
    for (const std::string& keyword : keywords) head += "#define " + keyword + "\n";
    static const std::string common = ReadShader("common").value_or("");
    head += common + "\n#line 1\n";

    GLuint shader = glCreateShader(stage);
    const char* parts[] = {head.c_str(), text.c_str()};
    glShaderSource(shader, 2, parts, nullptr);
    glCompileShader(shader);
    GLint compiled = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &compiled);
    std::string fault;
    if (!compiled) {
        char log[2000] = "";
        glGetShaderInfoLog(shader, sizeof log, nullptr, log);
        fault = log[0] ? log : "no reason given";
    }
    glAttachShader(program, shader);
    glDeleteShader(shader);
    return fault;
}

}   // namespace

const Shader& Shader::Find(const std::string& name, const std::vector<std::string>& keywords) {
    auto& program = Programs()[{name, keywords}];
    if (!program) program.reset(new Shader(name, keywords));
    return *program;
}

void Shader::ForgetAll() {
    Programs().clear();
    frameBuffer = {};
}

Shader::Shader(const std::string& name, const std::vector<std::string>& keywords) {
    // The places of the vertices' attributes, the same in all shaders. Shapes have a format of their own.
    static constexpr const char* ATTRIBUTES[] = {"position", "normal",     "uv",         "color",        "finish",
                                                 "beatSine", "beatCosine", "breathSine", "breathCosine", "lift",
                                                 "tint",     "life",       "place"};

    auto build = [&](const std::string& text) {
        program = GpuObject(GpuObject::Program);
        std::string fault = Compile(program.Name(), GL_VERTEX_SHADER, keywords, text);
        if (fault.empty()) fault = Compile(program.Name(), GL_FRAGMENT_SHADER, keywords, text);
        if (!fault.empty()) return fault;
        for (GLuint i = 0; i < std::size(ATTRIBUTES); ++i) glBindAttribLocation(program.Name(), i, ATTRIBUTES[i]);
        glLinkProgram(program.Name());
        GLint linked = 0;
        glGetProgramiv(program.Name(), GL_LINK_STATUS, &linked);
        if (linked) return std::string();
        char log[2000] = "";
        glGetProgramInfoLog(program.Name(), sizeof log, nullptr, log);
        return std::string(log[0] ? log : "it could not be linked");
    };

    std::optional<std::string> text = ReadShader(name);
    std::string fault = text ? build(*text) : "there is no such file";
    if (!fault.empty()) {
        LogError("[Render] Shader \"{}\" draws in plain pink: {}", name, fault);
        build(STAND_IN);
    }

    GLuint frame = glGetUniformBlockIndex(program.Name(), "Frame");
    if (frame != GL_INVALID_INDEX) glUniformBlockBinding(program.Name(), frame, 0);

    drawsCopies = glGetAttribLocation(program.Name(), "place") >= 0;
    Use();
    GLint count = 0;
    glGetProgramiv(program.Name(), GL_ACTIVE_UNIFORMS, &count);
    int places = 0;
    for (GLint i = 0; i < count; ++i) {
        char uniform[256];
        GLint size = 0;
        GLenum type = 0;
        glGetActiveUniform(program.Name(), GLuint(i), sizeof uniform, nullptr, &size, &type, uniform);
        GLint location = Location(uniform);
        if (location < 0) continue;   // a value of the frame, which has no place of its own
        bool isTexture = type == GL_SAMPLER_2D_ARRAY || type == GL_SAMPLER_2D_ARRAY_SHADOW;
        if (isTexture) {
            std::vector<GLint> all(size_t(size), 0);
            std::iota(all.begin(), all.end(), places);
            glUniform1iv(location, size, all.data());
        }
        std::string_view plain(uniform);
        values.push_back({PropertyId(plain.substr(0, plain.find('['))), type, location, isTexture ? places : -1});
        if (isTexture) places += size;
    }
}

Vector4 FrameValues::Now() {
    // Shaders count time from 0 again twice a day: after a week, a float would be so coarse that things move in jerks.
    constexpr double HALF_DAY = 12 * 60 * 60;
    return {std::fmod(clocks().Time(), HALF_DAY), std::fmod(clocks().RealTime(), HALF_DAY), 0, 0};
}

void FrameValues::Send() const {
    if (!frameBuffer) frameBuffer = GpuObject(GpuObject::BufferObject);
    glBindBufferBase(GL_UNIFORM_BUFFER, 0, frameBuffer.Name());
    glBufferData(GL_UNIFORM_BUFFER, sizeof *this, this, GL_STREAM_DRAW);
}

}   // namespace engine
