/*
 * Makes the meshes of the sky: clouds of specks, the stars seen from the Earth, the glowing band
 * of the galaxy, and sheets. Clouds and the Earth's stars end in MakeCloud, which packs one square
 * for each speck into a single mesh and leaves the final size to the shader. The band is a grid on
 * a sphere whose colours carry the light. Stars and band lie at a distance of 0.5, so that they
 * are one unit across.
 */
#include "beyond/sky/looks/SkyMeshes.h"

#include "beyond/sky/rules/CelestialCoordinate.h"
#include "beyond/sky/rules/StarJsonConverter.h"
#include "core/Geometry.h"
#include "engine/system/ContentFolder.h"

using namespace engine;

namespace game {

// The corners lie as for a camera that looks along z, so that the mesh has about the bounds of what is seen.
std::shared_ptr<Mesh> MakeCloud(std::span<const Speck> specks) {
    constexpr int SHAPES = 251;
    // Shrinks the square to the bounds of a round speck. The shader moves the corners out again.
    constexpr float ON_THE_RIM = 0.36f;
    auto mesh = std::make_shared<Mesh>();
    mesh->vertices.reserve(specks.size() * 4);
    mesh->indices.reserve(specks.size() * 6);
    for (const Speck& speck : specks) {
        auto first = uint32_t(mesh->vertices.size());
        // Carried in the field that holds the direction in the band's corners. The shape is the
        // speck's number modulo 251, so speck 251 has shape 0 again.
        Vector3 sizeAndShape(speck.size, first / 4 % SHAPES, 0);
        uint32_t color = speck.color.Packed();
        // The corners go round the square, as the quad below joins them in this order. The corner
        // itself is passed on unshrunk, for the shader to work with.
        for (Vector2 corner : {Vector2(-1, -1), Vector2(-1, 1), Vector2(1, 1), Vector2(1, -1)})
            mesh->Add({speck.position + Vector3(corner * (speck.size * ON_THE_RIM), 0), sizeAndShape, corner, color});
        mesh->AddQuad(first, first + 1, first + 2, first + 3);
    }
    mesh->MarkChanged();
    return mesh;
}

std::filesystem::path StarFolder() { return ContentFolder().parent_path() / "stars"; }

// The file has two rows for each star: right ascension and declination in degrees; then magnitude and colour index.
std::shared_ptr<Mesh> MakeStarsOfTheEarth() {
    static const Gradient BY_INDEX = {{-0.3f, Color::Hex(0x9bb0ff)},
                                      {0.1f, Color::Hex(0xd5e0ff)},
                                      {0.6f, Color::Hex(0xfff4ea)},
                                      {1.2f, Color::Hex(0xffd2a1)},
                                      {1.8f, Color::Hex(0xffb27a)}};
    constexpr float FAINTEST = 7.5f;
    auto rows =
        StarJsonConverter::ReadStarsData_Float32x3(StarFolder() / "earth.stars").value_or(StarJsonConverter::Stars());
    std::vector<Speck> specks;
    // A last row without a partner is left out.
    for (size_t i = 0; i + 1 < rows.size(); i += 2) {
        // A star of magnitude 7.5 gets the size 0.0017 and an alpha of 0.16. One of magnitude 2.5
        // is 5 brighter, which gives 0.00395 and a full alpha.
        float brighter = FAINTEST - rows[i + 1].x;
        specks.push_back({ConvertAngleDistToPosition(rows[i].x, rows[i].y, 0.5).ToVec3(),
                          0.0017f + 0.00009f * brighter * brighter,
                          BY_INDEX.At(rows[i + 1].y).WithAlpha(std::min(0.16f + 0.17f * brighter, 1.f))});
    }
    return MakeCloud(specks);
}

std::shared_ptr<Mesh> MakeGalacticBand() {
    constexpr int COLUMNS = 360, ROWS = 56;
    constexpr float REACH = 34;   // degrees to each side
    auto mesh = std::make_shared<Mesh>();
    mesh->vertices.reserve((ROWS + 1) * (COLUMNS + 1));
    for (int row = 0; row <= ROWS; ++row) {
        // Puts the rows closer together near the middle: halfway out, at a side of 0.5, the
        // latitude is 9.35 degrees, and at 1 it is 34.
        float side = 2.f * float(row) / ROWS - 1, latitude = REACH * side * (0.4f + 0.6f * side * side);
        // The first and the last column lie in the same place, at -180 and 180 degrees, which
        // closes the ring.
        for (int column = 0; column <= COLUMNS; ++column) {
            float longitude = 360.f * float(column) / COLUMNS - 180;
            // Fades the outer quarter on each side, from full light at 0.75 to none at the edge,
            // so that the band has no visible border.
            Color light = GalacticGlow(longitude, latitude).Faded(std::min(4 * (1 - std::abs(side)), 1.f));
            Vector3 way = AngleUtil::SphericalCoordsRad(glm::radians(longitude), glm::radians(latitude));
            uint32_t corner = mesh->Add({way * 0.5f, way, {0, 0}, light.Packed()});
            // A row has COLUMNS + 1 corners, so `corner - COLUMNS - 1` is the neighbour in the row
            // before. The first row and column have no such neighbours and only add corners.
            if (row > 0 && column > 0) mesh->AddQuad(corner, corner - 1, corner - COLUMNS - 2, corner - COLUMNS - 1);
        }
    }
    mesh->MarkChanged();
    return mesh;
}

// A curvature above 0 gives a bowl, one below 0 a saddle: at -0.5 the height is 0.125 where x is
// 0.5 and y is 0, and -0.125 the other way round. A flat sheet needs no finer division than 1.
std::shared_ptr<Mesh> MakeSheet(float curvature) {
    return MakeTerrain({1, 1}, curvature == 0 ? 1 : 32,
                       [=](Vector2 at) { return std::abs(curvature) * at.x * at.x + curvature * at.y * at.y; });
}

}   // namespace game
