#pragma once

#include "engine/figures/FigureData.h"
#include "figures/Blueprint.h"

namespace figures {

// All meshes of a figure, in all sizes.
engine::FigureData MeshFigure(Blueprint blueprint);

}   // namespace figures
