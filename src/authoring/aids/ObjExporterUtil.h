#pragma once

namespace engine {
class Mesh;
}

// Writes a mesh as an OBJ file, for whoever wants to look at it in a modelling tool.
namespace Tarn::Util::Exporter::ObjExporterUtil {

struct MeshStats {
    size_t vertexCount = 0, triangleCount = 0;
    int numErrors = 0;
};

// Both answer false, with the reason in the log, for a mesh that isn't made of whole triangles.
bool RecordObjMesh(const engine::Mesh& mesh, std::string_view name, std::string& text, MeshStats& stats);
bool ExportObjMeshFile(const std::filesystem::path& path, const engine::Mesh& mesh, std::string_view name);

}   // namespace Tarn::Util::Exporter::ObjExporterUtil
