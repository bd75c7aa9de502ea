#include "engine/figures/FigureData.h"

#include <meshoptimizer.h>

#include <cstring>

#include "engine/render/CloseUp.h"
#include "engine/render/Mesh.h"
#include "engine/system/Files.h"

namespace engine {

namespace {

// Files of figures are made and read on machines of one kind, so numbers stand in them as they do in memory.
class Writer {
public:
    std::string bytes;

    template <class T>
    void Put(const T& value) {
        bytes.append(reinterpret_cast<const char*>(&value), sizeof value);
    }
    template <class List>
    void PutList(const List& list) {
        Put(uint32_t(list.size()));
        for (const auto& value : list) Put(value);
    }
    template <class T>
    void PutPacked(const std::vector<T>& values) {
        std::vector<uint8_t> packed(meshopt_encodeVertexBufferBound(values.size(), sizeof(T)));
        packed.resize(
            meshopt_encodeVertexBuffer(packed.data(), packed.size(), values.data(), values.size(), sizeof(T)));
        Put(uint32_t(values.size()));
        PutList(packed);
    }
    // Writes the triangles. Each may begin with another of its corners afterwards.
    void PutTriangles(const Mesh& mesh) {
        std::vector<uint8_t> packed(meshopt_encodeIndexBufferBound(mesh.indices.size(), mesh.vertices.size()));
        packed.resize(
            meshopt_encodeIndexBuffer(packed.data(), packed.size(), mesh.indices.data(), mesh.indices.size()));
        Put(uint32_t(mesh.indices.size() / 3));
        PutList(packed);
    }

    // Writes the sizes from the coarsest to the finest, each in one piece, so that a reader can leave it out.
    void PutSizes(const Mesh* mesh) {
        std::vector<const Mesh*> sizes;
        for (; mesh; mesh = mesh->coarser.get()) sizes.insert(sizes.begin(), mesh);
        Put(uint8_t(sizes.size()));
        for (const Mesh* size : sizes) {
            // Blend shapes belong to the finest size, and whoever sets them needs it at once.
            Put(uint8_t(size == sizes.back() && sizes.size() > 1 && size->blendShapes.empty()));
            Writer out;
            out.PutMesh(*size);
            PutList(out.bytes);
        }
    }

private:
    void PutMesh(const Mesh& mesh) {
        PutPacked(mesh.vertices);
        PutPacked(mesh.stirs);
        PutTriangles(mesh);
        Put(uint32_t(mesh.blendShapes.size()));
        for (const BlendShape& shape : mesh.blendShapes) {
            PutList(shape.name);
            PutPacked(shape.moves);
        }
        Put(mesh.grain);
        Put(uint8_t(mesh.isForCrowds));
    }
};

class Reader {
public:
    explicit Reader(std::string_view bytes) : whole(bytes), rest(bytes) {}
    bool IsGood() const { return isGood; }

    std::string_view Take(size_t count) {
        if (count > rest.size()) isGood = false;
        if (!isGood) return {};
        std::string_view taken = rest.substr(0, count);
        rest.remove_prefix(count);
        return taken;
    }
    template <class T>
    T Get() {
        T value{};
        if (std::string_view bytes = Take(sizeof value); isGood) std::memcpy(&value, bytes.data(), sizeof value);
        return value;
    }
    std::string_view GetBytes() { return Take(Get<uint32_t>()); }
    template <class T>
    std::vector<T> GetPacked() {
        return Unpack<T>(1, meshopt_decodeVertexBuffer);
    }
    std::vector<uint32_t> GetTriangles() { return Unpack<uint32_t>(3, meshopt_decodeIndexBuffer); }

    std::shared_ptr<Mesh> GetMesh() {
        auto mesh = std::make_shared<Mesh>();
        mesh->vertices = GetPacked<Vertex>();
        mesh->stirs = GetPacked<Stir>();
        mesh->indices = GetTriangles();
        for (auto shapes = Get<uint32_t>(); shapes > 0 && isGood; --shapes)
            mesh->blendShapes.push_back({std::string(GetBytes()), GetPacked<BlendShape::Move>()});
        mesh->grain = Get<float>();
        mesh->isForCrowds = Get<uint8_t>() != 0;
        mesh->MarkChanged();
        return isGood ? mesh : nullptr;
    }

    std::shared_ptr<const Mesh> GetSizes(const std::filesystem::path& file) {
        std::shared_ptr<Mesh> sizes;
        for (auto count = Get<uint8_t>(); count > 0 && isGood; --count) {
            bool canWait = Get<uint8_t>() != 0;
            std::string_view bytes = GetBytes();
            if (canWait && sizes) {
                sizes->finer = std::make_shared<CloseUp>([file, start = bytes.data() - whole.data()] {
                    std::string all = ReadFile(file).value_or("");
                    return Reader(std::string_view(all).substr(std::min(size_t(start), all.size()))).GetMesh();
                });
                continue;
            }
            std::shared_ptr<Mesh> finer = Reader(bytes).GetMesh();
            isGood &= finer != nullptr;
            if (finer) finer->coarser = std::exchange(sizes, finer);
        }
        return sizes;
    }

private:
    template <class T>
    std::vector<T> Unpack(size_t together, int (*decode)(void*, size_t, size_t, const uint8_t*, size_t)) {
        constexpr uint32_t MOST = 1 << 23;
        auto count = Get<uint32_t>();
        std::string_view packed = GetBytes();
        if (count > MOST) isGood = false;
        if (!isGood || count == 0) return {};
        std::vector<T> values(count * together);
        auto* from = reinterpret_cast<const uint8_t*>(packed.data());
        isGood = decode(values.data(), values.size(), sizeof(T), from, packed.size()) == 0;
        return values;
    }

    std::string_view whole, rest;
    bool isGood = true;
};

}   // namespace

std::string FigureData::Write() const {
    Writer out;
    out.Put(bounds);
    out.Put(tempo);
    out.Put(pace);
    out.Put(portrait);
    out.Put(uint32_t(pieces.size()));
    for (const Piece& piece : pieces) {
        out.PutList(piece.name);
        out.Put(piece.parent);
        out.Put(piece.pivot);
        out.Put(uint8_t(piece.isHidden));
        out.PutSizes(piece.solid.get());
        out.PutSizes(piece.glass.get());
    }
    return out.bytes;
}

std::optional<FigureData> FigureData::Read(const std::filesystem::path& file) {
    std::string bytes = ReadFile(file).value_or("");
    Reader in(bytes);
    FigureData figure{.bounds = in.Get<BoundingBox>(),
                      .tempo = in.Get<float>(),
                      .pace = in.Get<float>(),
                      .portrait = in.Get<Portrait>()};
    for (auto count = in.Get<uint32_t>(); count > 0 && in.IsGood(); --count) {
        figure.pieces.push_back({std::string(in.GetBytes()), in.Get<int>(), in.Get<Vector3>(), in.Get<uint8_t>() != 0,
                                 in.GetSizes(file), in.GetSizes(file)});
    }
    if (!in.IsGood() || figure.pieces.empty()) return std::nullopt;
    return figure;
}

}   // namespace engine
