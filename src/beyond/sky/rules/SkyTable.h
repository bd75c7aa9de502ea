#pragma once

#include "beyond/sky/rules/CelestialCoordinate.h"
#include "beyond/sky/rules/OrbitalElements.h"
#include "beyond/sky/rules/Ramps.h"
#include "beyond/sky/rules/Units.h"

namespace engine {
class DataFile;
}

namespace game {

// What stands in the solar garden, as content/sky/bodies.txt has it; docs/sky.md explains the lines. Lengths without
// the name of a unit are in units of the engine.
struct SkyTable {
    struct Length {
        double amount = 0;
        std::string unit = "Gm";
    };
    struct Belt {
        Length radius;
        double width = 0, period = 0;
        int rocks = 0;
    };
    struct Body {
        std::string id;
        bool isScenery = false;   // has no item and no label

        std::string parent;
        bool circlesEquator = false;
        std::optional<OrbitalElements> orbit;
        std::string orbitUnit;
        double phase = 0;
        std::optional<Length> lagrange;   // the distance behind its parent
        std::optional<CelestialCoordinate> place;
        bool isBackdrop = false;   // looks equally far away from everywhere

        Length diameter;
        double shown = 0;
        float frame = 1;   // a factor on `shown`: the size that the camera keeps in the picture
        double spinHours = 0;
        float tilt = 0;
        bool isLocked = false, isGalactic = false, isSun = false, isComet = false;
        engine::Vector3 turn{0};

        std::vector<int> layers;
        int importance = 3;
        engine::Color color;
        std::optional<Ramps::Band> seen;
        std::vector<std::pair<double, std::string>> labels;   // each label shows from this distance of the camera on
        std::vector<std::string> hides;

        std::optional<Belt> belt;
        std::string host;   // the look of the star that lights the body
        int fieldStars = 0, flows = 0;
    };
    struct Floor {
        std::string name;
        bool isGalactic = false;   // lies in the plane of the Milky Way, around its middle
        std::vector<float> rings;
        Ramps::Band seen;
        int minLevel = -1, maxLevel = -1, rank = -1;
        std::vector<std::string> drops;
    };

    UnitsManager::UnitsScale scale;
    std::vector<UnitConversionRule::RuleDefinition> units;
    CelestialCoordinate galacticPole, galacticCenter;
    std::vector<Body> bodies;   // parents before their children
    std::vector<Floor> floors;

    static const SkyTable& OfTheGame();
    // A row with a fault is named in the log and left out, with all bodies that circle it.
    static SkyTable Read(const engine::DataFile& file);

    const Body* Find(std::string_view id) const;
    std::optional<double> InEngineUnits(const Length& length) const;   // none with an unknown unit
    // The Milky Way's plane is that of x and z, and its bar lies along x.
    engine::Quaternion GalacticFrame() const;
};

}   // namespace game
