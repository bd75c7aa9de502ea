// The lines below a figure that let it move. Most of these lines move the model within its holder, because the holder
// is moved by effects.

#include "engine/figures/Figure.h"
#include "engine/system/DataFile.h"
#include "events/garden/EventGarden.h"
#include "presentation/effects/motion/Movers.h"
#include "presentation/effects/motion/Rotators.h"
#include "tree/gardens/building/GardenLine.h"
#include "tree/gardens/building/Terrain.h"
#include "tree/gardens/life/Roaming.h"

using namespace engine;

namespace game {

using GardenLine::FloatAt;

namespace {

Figure* FigureAbove(const GardenSite& site, const DataNode& line) {
    auto* figure = site.object.GetInChildren<Figure>(Inactive::Include);
    if (!figure) line.Report("this line stands below a figure");
    return figure;
}

// The figure's place is the middle of the circle, and its yaw says where it sets out.
void ReadCircles(const GardenSite& site, const DataNode& line) {
    Figure* figure = FigureAbove(site, line);
    if (!figure) return;
    figure->SetPace(1);
    figure->object().SetPosition(figure->object().Position() - X_AXIS * FloatAt(line, 1));
    site.object.Add<RotationAxis>().speed = std::copysign(360 / std::max(FloatAt(line, 2), 1.f), FloatAt(line, 1));
}

void ReadSpins(const GardenSite& site, const DataNode& line) {
    if (Figure* figure = FigureAbove(site, line)) figure->object().Add<RotationAxis>().speed = FloatAt(line, 1);
}

void ReadBobs(const GardenSite& site, const DataNode& line) {
    Figure* figure = FigureAbove(site, line);
    if (!figure) return;
    SinMovement& bobbing = figure->object().Add<SinMovement>();
    bobbing.range = FloatAt(line, 1);
    bobbing.speed = FloatAt(line, 2, 1);
}

void ReadStrolls(const GardenSite& site, const DataNode& line) {
    if (!FigureAbove(site, line)) return;
    Stroller& stroller = site.object.Add<Stroller>();
    stroller.terrain = std::make_shared<Terrain>(site.terrain);
    stroller.home = {site.object.Position().x, site.object.Position().z};
    stroller.reach = FloatAt(line, 1);
}

const RegisterGardenPart MOVING_PARTS[] = {
    {"circles", ReadCircles}, {"spins", ReadSpins}, {"bobs", ReadBobs}, {"strolls", ReadStrolls}};

}   // namespace

}   // namespace game
