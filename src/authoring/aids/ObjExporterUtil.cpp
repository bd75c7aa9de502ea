/*
 * Turns a mesh into OBJ text in memory and writes it to a file in one go, so that a mesh which
 * can't be recorded leaves no file behind. The counts gathered on the way end up in the success
 * message.
 */
#include "authoring/aids/ObjExporterUtil.h"

#include "core/DebugAnswer.h"
#include "engine/render/Mesh.h"
#include "engine/system/Files.h"

using namespace engine;

namespace Tarn::Util::Exporter::ObjExporterUtil {

// Appends to `text` without clearing it, but starts `stats` afresh.
bool RecordObjMesh(const Mesh& mesh, std::string_view name, std::string& text, MeshStats& stats) {
    const std::vector<uint32_t>& corners = mesh.indices;
    stats = {mesh.vertices.size(), corners.size() / 3};
    // Checked before anything is appended, so `text` is untouched on failure.
    if (corners.size() % 3 != 0) {
        LogError("tris not divisible by 3: {}, remainder={}", corners.size(), corners.size() % 3);
        return ++stats.numErrors, false;
    }
    auto out = std::back_inserter(text);
    // A line break within the name would start a new statement in the OBJ file, so it becomes a
    // space.
    fmt::format_to(out, "#Quill Exported Obj\n# placeholder line\n\no {}\n#VERTS x {}\n",
                   ReplaceAll(std::string(name), "\n", " "), stats.vertexCount);
    for (const Vertex& v : mesh.vertices) fmt::format_to(out, "v {} {} {}\n", v.position.x, v.position.y, v.position.z);
    fmt::format_to(out, "\n#UVS x{}\n", stats.vertexCount);
    for (const Vertex& v : mesh.vertices) fmt::format_to(out, "vt {} {}\n", v.uv.x, v.uv.y);
    fmt::format_to(out, "\n#normals x{}\n", stats.vertexCount);
    for (const Vertex& v : mesh.vertices) fmt::format_to(out, "vn {} {} {}\n", v.normal.x, v.normal.y, v.normal.z);
    fmt::format_to(out, "\n#tris x{}/3 = {}\n", corners.size(), stats.triangleCount);
    // Positions, UVs and normals are written in the same vertex order, so one number serves for
    // all three. OBJ counts from 1: corners 0, 1, 2 become "f 1/1/1 2/2/2 3/3/3".
    for (size_t i = 0; i < corners.size(); i += 3)
        fmt::format_to(out, "f {0}/{0}/{0} {1}/{1}/{1} {2}/{2}/{2}\n", corners[i] + 1, corners[i + 1] + 1,
                       corners[i + 2] + 1);
    text += '\n';
    return true;
}

bool ExportObjMeshFile(const std::filesystem::path& path, const Mesh& mesh, std::string_view name) {
    std::string text;
    MeshStats stats;
    if (!RecordObjMesh(mesh, name, text, stats) || !WriteFile(path, text)) return false;
    game::DebugAnswer::Say("successfully wrote mesh to {}, verts={}, tris={}, errors={}, length={}", path.string(),
                           stats.vertexCount, stats.triangleCount, stats.numErrors, text.size());
    return true;
}

}   // namespace Tarn::Util::Exporter::ObjExporterUtil
