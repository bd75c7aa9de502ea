/*
 * Builds the table of the sky from the rows of a data file. Units, scale, pole, middle and floors
 * go straight into the table, while bodies wait until the whole file is read and are then added
 * parents first. Lengths are checked and converted during reading, so the scale and unit rows have
 * to stand above the rows that use them, and the middle above bodies placed there. A body or floor
 * with a fault is reported once and left out; the rest of the file still counts.
 */
#include "beyond/sky/rules/SkyTable.h"

#include <sstream>

#include "beyond/sky/rules/ZoomTiers.h"
#include "engine/motion/Turns.h"
#include "engine/system/Resources.h"

using namespace engine;

namespace game {

namespace {

using Body = SkyTable::Body;
using Length = SkyTable::Length;

// "6:45:09" or "-0:30"
template <class Angle>
Angle ReadAngle(std::string text) {
    std::ranges::replace(text, ':', ' ');
    // The sign is taken from the text because "-0" reads as a value equal to 0: "-0:30" gives 0,
    // 30 and the flag, which makes -0.5. Parts that are missing stay 0.
    Angle angle{.forceZeroNegative = text.starts_with('-')};
    auto& [whole, mins, sec, forceZeroNegative] = angle;
    std::istringstream(text) >> whole >> mins >> sec;
    return angle;
}

class Reader {
public:
    explicit Reader(SkyTable& table) : table(table) {}

    void Read(const DataNode& row) {
        isSound = true;
        if (row.Key() == "scale") {
            // The file holds divisors, the table factors: 1000 metres to an engine unit are kept
            // as 0.001.
            table.scale = {.Time = 1 / row.Number(2), .Distance = 1 / row.Number(1)};
        } else if (row.Key() == "unit") {
            table.units.push_back(
                {row.Word(1), row.Word(3) == "seconds" ? BaseUnit::Seconds : BaseUnit::Meters, row.Number(2)});
        } else if (row.Key() == "pole") {
            table.galacticPole = {ReadAngle<HourAngle>(row.Word(1)), ReadAngle<DMSAngle>(row.Word(2))};
        } else if (row.Key() == "middle") {
            table.galacticCenter = ReadPlace(row);
        } else if (row.Key() == "floor") {
            ReadFloor(row);
        } else if (row.Key() == "body" || row.Key() == "scenery") {
            Body body{.id = row.Word(1), .isScenery = row.Key() == "scenery"};
            for (const DataNode& line : row.Children()) ReadLine(body, line);
            if (body.shown <= 0) Fault(row, body.id + " has no diameter");
            // The row goes along for a later report, so the file must outlive the call of
            // PlaceParentsFirst.
            if (isSound) waiting.emplace_back(&row, std::move(body));
        } else {
            row.Report("no such row");
        }
    }

    // Bodies that are left over have a parent that is unknown, was left out, or circles them.
    void PlaceParentsFirst() {
        auto place = [this](const auto& entry) {
            const Body& body = entry.second;
            if (!body.parent.empty() && !table.Find(body.parent)) return false;
            table.bodies.push_back(body);
            return true;
        };
        // A pass places only bodies whose parent is already in the table. Listed as moon, planet,
        // sun, they take three passes, and a fourth that places nothing ends the loop. A circle of
        // parents ends in such a pass too.
        while (std::erase_if(waiting, place) > 0) {
        }
        for (const auto& [row, body] : waiting)
            row->Report(fmt::format("{}: its parent {} is unknown or circles it in turn; it is left out", body.id,
                                    body.parent));
    }

private:
    void Fault(const DataNode& line, std::string_view what) {
        // Only the first fault of a row is reported, as it clears the mark that this tests.
        if (std::exchange(isSound, false)) line.Report(fmt::format("{}; it is left out", what));
    }

    double UnitAt(const DataNode& line, size_t index) {
        std::optional<double> unit = table.InEngineUnits({1, line.Word(index)});
        if (!unit) Fault(line, fmt::format("\"{}\" is no unit", line.Word(index)));
        // The 1 only lets reading go on; the row is already marked as faulty.
        return unit.value_or(1);
    }
    Length ReadLength(const DataNode& line, size_t index) {
        // Called just for its check; the length stays in the unit as written.
        UnitAt(line, index + 1);
        return {line.Number(index), line.Word(index + 1)};
    }
    double InEngine(const DataNode& line, size_t index) { return line.Number(index) * UnitAt(line, index + 1); }

    CelestialCoordinate ReadPlace(const DataNode& line) {
        Length distance = ReadLength(line, 3);
        return {ReadAngle<HourAngle>(line.Word(1)), ReadAngle<DMSAngle>(line.Word(2)), distance.amount, distance.unit};
    }
    Ramps::Band ReadBand(const DataNode& line) {
        double unit = UnitAt(line, 5);
        return {line.Number(1) * unit, line.Number(2) * unit, line.Number(3) * unit, line.Number(4) * unit};
    }
    static std::vector<std::string> Words(const DataNode& line) {
        std::vector<std::string> words;
        for (size_t i = 1; i < line.Size(); ++i) words.push_back(line.Word(i));
        return words;
    }

    void ReadOrbit(Body& body, const DataNode& line) {
        Length axis = ReadLength(line, 1);
        body.orbitUnit = axis.unit;
        // Filled by position, so the words have to follow the order of the fields in
        // OrbitalElements. The axis keeps the unit of the file, noted in `orbitUnit`.
        body.orbit = {axis.amount, line.Number(3), line.Number(4), line.Number(5), line.Number(6), line.Number(7)};
        if (body.orbit->eccentrity < 0 || body.orbit->eccentrity >= 1)
            Fault(line, "this eccentricity makes no ellipse");
    }

    void ReadLine(Body& body, const DataNode& line) {
        // Lines that only set a flag; a new one needs just an entry here.
        static const std::map<std::string_view, bool Body::*> MARKS = {{"backdrop", &Body::isBackdrop},
                                                                       {"galactic", &Body::isGalactic},
                                                                       {"sun", &Body::isSun},
                                                                       {"comet", &Body::isComet}};
        const std::string& key = line.Key();
        if (auto mark = MARKS.find(key); mark != MARKS.end()) {
            body.*mark->second = true;
        } else if (key == "parent") {
            body.parent = line.Word(1);
            body.circlesEquator = line.Word(2) == "equator";
        } else if (key == "orbit") {
            ReadOrbit(body, line);
        } else if (key == "wider" && body.orbit) {
            // Has to come after "orbit"; before it, the line falls through to ReadShow and is
            // reported as unknown.
            body.orbit->semiMajorAxisRadius *= line.Number(1);
        } else if (key == "phase") {
            body.phase = line.Number(1);
        } else if (key == "lagrange") {
            body.lagrange = ReadLength(line, 1);
        } else if (key == "place") {
            body.place = line.Word(1) == "middle" ? table.galacticCenter : ReadPlace(line);
        } else if (key == "diameter") {
            body.diameter = ReadLength(line, 1);
            // Without word 4 the true diameter is shown. With words 4 and 5 a second length is
            // converted, and with 4 alone the number is already in engine units.
            body.shown = !line.Has(4) ? InEngine(line, 1) : line.Has(5) ? InEngine(line, 4) : line.Number(4);
        } else if (key == "frame") {
            body.frame = float(line.Number(1));
        } else if (key == "spin") {
            body.isLocked = line.Word(1) == "locked";
            body.spinHours = body.isLocked ? 0 : line.Number(1);
            body.tilt = float(line.Number(2));
        } else if (key == "turn") {
            body.turn = Vector3(line.Number(1), line.Number(2), line.Number(3));
        } else {
            ReadShow(body, line);
        }
    }

    void ReadShow(Body& body, const DataNode& line) {
        const std::string& key = line.Key();
        if (key == "layers") {
            for (size_t i = 1; i < line.Size(); ++i) body.layers.push_back(std::clamp(line.Int(i), 0, ZOOM_TIERS - 1));
        } else if (key == "mark") {
            body.importance = line.Int(1);
            body.color = Color::Parse(line.Word(2)).value_or(WHITE);
        } else if (key == "seen") {
            body.seen = ReadBand(line);
        } else if (key == "label") {
            body.labels.emplace_back(line.Has(2) ? InEngine(line, 2) : 0, line.Word(1));
        } else if (key == "hides") {
            body.hides = Words(line);
        } else if (key == "belt") {
            body.belt = {ReadLength(line, 1), line.Number(3), line.Number(4), line.Int(5)};
        } else if (key == "host") {
            body.host = line.Word(1);
        } else if (key == "field") {
            body.fieldStars = line.Int(1);
        } else if (key == "flows") {
            body.flows = line.Int(1);
        } else {
            // Only reported: unlike Fault, this leaves the body in.
            line.Report("no such line");
        }
    }

    void ReadFloor(const DataNode& row) {
        SkyTable::Floor floor{.name = row.Word(1)};
        for (const DataNode& line : row.Children()) {
            if (line.Key() == "rings") {
                // The last word is the unit and those after the key are rings: with 3 rings the
                // line has 5 words, the unit at index 4.
                double unit = UnitAt(line, line.Size() - 1);
                for (size_t i = 1; i + 1 < line.Size(); ++i) floor.rings.push_back(float(line.Number(i) * unit));
            } else if (line.Key() == "seen") {
                floor.seen = ReadBand(line);
            } else if (line.Key() == "levels") {
                floor.minLevel = line.Int(1);
                floor.maxLevel = line.Int(2);
            } else if (line.Key() == "rank") {
                floor.rank = line.Int(1);
            } else if (line.Key() == "galactic") {
                floor.isGalactic = true;
            } else if (line.Key() == "drops") {
                floor.drops = Words(line);
            } else {
                line.Report("no such line");
            }
        }
        if (floor.rings.empty()) Fault(row, "it has no rings");
        if (isSound) table.floors.push_back(std::move(floor));
    }

    SkyTable& table;
    std::vector<std::pair<const DataNode*, Body>> waiting;
    bool isSound = true;
};

}   // namespace

const SkyTable& SkyTable::OfTheGame() {
    // Read once, at the first call, and kept until the program ends.
    static const SkyTable table = Read(*resources().Data("sky/bodies"));
    return table;
}

SkyTable SkyTable::Read(const DataFile& file) {
    SkyTable table;
    Reader reader(table);
    for (const DataNode& row : file) reader.Read(row);
    // Must follow the loop, since a parent may stand below its children.
    reader.PlaceParentsFirst();
    return table;
}

const Body* SkyTable::Find(std::string_view id) const {
    // The pointer is into `bodies`, so adding a body may invalidate it. If an id occurs twice, the
    // first is found.
    auto found = std::ranges::find(bodies, id, &Body::id);
    return found == bodies.end() ? nullptr : &*found;
}

std::optional<double> SkyTable::InEngineUnits(const Length& length) const {
    auto unit = std::ranges::find(units, length.unit, &UnitConversionRule::RuleDefinition::fromUnitName);
    // Units of time are no lengths, so they come back empty like unknown ones.
    if (unit == units.end() || unit->baseUnit != BaseUnit::Meters) return std::nullopt;
    return length.amount * unit->toBaseUnit * scale.Distance;
}

Quaternion SkyTable::GalacticFrame() const {
    constexpr float BAR_TO_OUR_SIGHT = 27;
    // Only the directions matter here, not the distance to the middle. The turn about y stands on
    // the right, so it acts first, within the galaxy's own frame: 27 - 90 = -63 degrees.
    return LookRotation(galacticCenter.Direction().ToVec3(), galacticPole.Direction().ToVec3()) *
           AboutAxis(Y_AXIS, BAR_TO_OUR_SIGHT - 90);
}

}   // namespace game
