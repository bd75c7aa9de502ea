// Is each figure of one piece, and does each animal stand on its feet?

#include <gtest/gtest.h>

#include "engine/system/ContentFolder.h"
#include "engine/system/FilesOfFolders.h"
#include "figures/Recipes.h"

using namespace figures;

namespace {

std::vector<BoundingBox> PartsOf(const Blueprint& figure) {
    std::vector<BoundingBox> parts;
    for (const Blueprint::Piece& piece : figure.pieces)
        for (const Form& form : piece.forms)
            if (form.role == Form::Role::Soft || form.role == Form::Role::Hard) parts.push_back(form.Bounds());
    return parts;
}

float DistanceBetween(const BoundingBox& one, const BoundingBox& other) {
    return glm::length(glm::max(glm::max(one.min - other.max, other.min - one.max), 0.f));
}

void ExpectToHoldTogether(const std::vector<BoundingBox>& parts, const std::string& name, float furthest) {
    for (const BoundingBox& part : parts) {
        float nearest = parts.size() > 1 ? std::numeric_limits<float>::max() : 0;
        for (const BoundingBox& other : parts)
            if (&other != &part) nearest = std::min(nearest, DistanceBetween(part, other));
        Vector3 at = part.Center();
        EXPECT_LT(nearest, furthest) << fmt::format("{} has a part at {:.2f} {:.2f} {:.2f} that floats beside the rest",
                                                    name, at.x, at.y, at.z);
    }
}

void ExpectToStand(const Blueprint& animal, const std::vector<BoundingBox>& parts, const std::string& name) {
    constexpr float UNEVEN = 0.1f, SUNKEN = 0.15f, LARGEST = 7;   // usually it is one or two units large
    std::vector<float> feet;
    for (const Mover& mover : animal.movers)
        if (mover.kind == Mover::Kind::Leg) feet.push_back(std::min(mover.root.y, mover.tip.y));
    if (!feet.empty())
        EXPECT_LT(std::ranges::max(feet) - std::ranges::min(feet), UNEVEN) << name << " has legs that are too short";
    BoundingBox whole;
    for (const BoundingBox& part : parts) whole.Include(part);
    EXPECT_GT(whole.min.y, -SUNKEN) << name << " reaches into the ground";
    EXPECT_LT(whole.Diagonal(), LARGEST) << name << " is far larger than others";
}

}   // namespace

TEST(Recipes, MakeFiguresThatHoldTogetherAndAnimalsThatStand) {
    Recipes recipes;
    recipes.AddFolder(engine::ContentFolder() / "figures");
    for (const auto& file : engine::FilesOfFolders(engine::ContentFolder() / "events", "figures.txt"))
        recipes.Add(engine::DataFile::Load(file));
    std::set<std::string> animals;
    for (const auto& file : std::filesystem::directory_iterator(engine::ContentFolder() / "figures/animals"))
        for (const engine::DataNode& figure : engine::DataFile::Load(file)) animals.insert(figure.Word(1));
    for (const Recipes::Entry& entry : recipes.Figures()) {
        Blueprint figure = recipes.Resolve(entry);
        std::vector<BoundingBox> parts = PartsOf(figure);
        const std::string& name = entry.paths.front();
        bool isAnimal = animals.contains(entry.row->Word(1));
        ExpectToHoldTogether(parts, name, isAnimal ? 0.05f : 1);   // sparks and moons float beside a thing
        if (isAnimal) ExpectToStand(figure, parts, name);
    }
    EXPECT_FALSE(recipes.Figures().empty());
}
