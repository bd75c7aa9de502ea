#pragma once

#include "beyond/sky/rules/Clouds.h"
#include "engine/render/Mesh.h"

namespace game {

// A square for each speck, which the shader "sky_cloud" turns to the camera.
std::shared_ptr<engine::Mesh> MakeCloud(std::span<const Speck> specks);

// Two meshes of the sky as seen from the Earth, both one unit across: the stars, and the band of the Milky Way, which
// lies in the plane of x and z with its middle along x.
std::shared_ptr<engine::Mesh> MakeStarsOfTheEarth();
std::shared_ptr<engine::Mesh> MakeGalacticBand();

// A square of one unit, bent into a bowl (above 0), a saddle (below) or not at all.
std::shared_ptr<engine::Mesh> MakeSheet(float curvature);

std::filesystem::path StarFolder();   // where the build puts its star files

}   // namespace game
