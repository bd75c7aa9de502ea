// Is each figure of one piece, and does each animal stand on its feet?

#include <gtest/gtest.h>

#include "engine/system/ContentFolder.h"
#include "engine/system/FilesOfFolders.h"
#include "figures/Recipes.h"

using namespace figures;

namespace {

std::vector<Form> PartsOf(const Blueprint& figure) {
    std::vector<Form> parts;
    for (const Blueprint::Piece& piece : figure.pieces)
        for (const Form& form : piece.forms)
            if (form.role == Form::Role::Soft || form.role == Form::Role::Hard) parts.push_back(form);
    return parts;
}

// No less than this lies between two parts.
float DistanceBetween(const Form& one, const Form& other) {
    const BoundingBox &a = one.Bounds(), &b = other.Bounds();
    return std::max({glm::length(glm::max(glm::max(a.min - b.max, b.min - a.max), 0.f)),
                     other.Distance(a.Center()) - a.Diagonal() / 2, one.Distance(b.Center()) - b.Diagonal() / 2});
}

// What lives is of one piece, but for beads: somebody juggles, or blows bubbles. Sparks and moons float beside a thing.
void ExpectToHoldTogether(const std::vector<Form>& parts, const std::string& name, bool isAlive) {
    for (const Form& part : parts) {
        bool isBead = part.kind == Form::Kind::Ball && part.role == Form::Role::Hard && !part.isEye;
        float nearest = parts.size() > 1 ? std::numeric_limits<float>::max() : 0;
        for (const Form& other : parts) {
            if (&other != &part) nearest = std::min(nearest, DistanceBetween(part, other));
            if (nearest <= 0) break;
        }
        Vector3 at = part.Bounds().Center();
        EXPECT_LT(nearest, isAlive && !isBead ? 0.05f : 1)
            << fmt::format("{} has a part at {:.2f} {:.2f} {:.2f} that floats beside the rest", name, at.x, at.y, at.z);
    }
}

void ExpectToStand(const Blueprint& animal, const std::vector<Form>& parts, const std::string& name) {
    constexpr float UNEVEN = 0.1f, SUNKEN = 0.15f, LARGEST = 7;   // usually it is one or two units large
    std::vector<float> feet;
    for (const Mover& mover : animal.movers)
        if (mover.kind == Mover::Kind::Leg) feet.push_back(std::min(mover.root.y, mover.tip.y));
    if (!feet.empty())
        EXPECT_LT(std::ranges::max(feet) - std::ranges::min(feet), UNEVEN) << name << " has legs that are too short";
    BoundingBox whole;
    for (const Form& part : parts) whole.Include(part.Bounds());
    EXPECT_GT(whole.min.y, -SUNKEN) << name << " reaches into the ground";
    EXPECT_LT(whole.Diagonal(), LARGEST) << name << " is far larger than others";
}

}   // namespace

TEST(Recipes, MakeFiguresThatHoldTogetherAndAnimalsThatStand) {
    Recipes recipes;
    recipes.AddFolder(engine::ContentFolder() / "figures");
    for (const auto& file : engine::FilesOfFolders(engine::ContentFolder() / "events", "figures.txt"))
        recipes.Add(engine::DataFile::Load(file));
    enum class Life { Animal, Other };
    std::map<std::string, Life> living;
    const std::filesystem::path folder = engine::ContentFolder() / "figures";
    auto addLife = [&](const std::filesystem::path& file, Life kind) {
        for (const engine::DataNode& figure : engine::DataFile::Load(file)) living[figure.Word(1)] = kind;
    };
    for (const auto& file : std::filesystem::directory_iterator(folder / "animals")) addLife(file, Life::Animal);
    for (const char* file : {"sea.txt", "land.txt", "people.txt", "nanobots.txt", "secrets.txt"})
        addLife(folder / file, Life::Other);
    for (const Recipes::Entry& entry : recipes.Figures()) {
        Blueprint figure = recipes.Resolve(entry);
        std::vector<Form> parts = PartsOf(figure);
        const std::string& name = entry.paths.front();
        auto life = living.find(entry.row->Word(1));
        ExpectToHoldTogether(parts, name, life != living.end());
        if (life != living.end() && life->second == Life::Animal) ExpectToStand(figure, parts, name);
    }
    EXPECT_FALSE(recipes.Figures().empty());
}
