// Does all that the content puts into gardens stand there as it should?

#include <gtest/gtest.h>

#include "engine/system/FilesOfFolders.h"
#include "items/ItemDefs.h"
#include "support/files/Content.h"

using namespace game;
using engine::DataNode;

namespace {

// Looks at each garden that has a ground, also at those of events, with its radius. What the future builds floats
// around the Earth.
void ForEachGround(const std::function<void(const DataNode& garden, double radius)>& look) {
    // The set sorts the paths, so the gardens come in the same order on each run, and "the first
    // size found" means the same garden each time.
    std::set<std::filesystem::path> files = engine::FilesOfFolders(engine::ContentFolder() / "events", "garden.txt");
    for (const auto& file : std::filesystem::directory_iterator(engine::ContentFolder() / "gardens"))
        files.insert(file);
    for (const std::filesystem::path& file : files)
        for (const DataNode& garden : engine::DataFile::Load(file))
            if (const DataNode* ground = garden.Find("ground")) look(garden, ground->Number(1));
}

// The row has its place from this word on.
void ExpectOnGround(const DataNode& row, size_t place, double radius) {
    constexpr double AROUND = 1.5;   // a few float beside the ground
    // With a radius of 10 a place 14 from the middle passes and one at 15 fails. The message takes
    // the word before the place as the name, so place has to be at least 1.
    EXPECT_LT(std::hypot(row.Number(place), row.Number(place + 1)), radius * AROUND)
        << row.Key() << " " << row.Word(place - 1) << " stands far outside its garden";
}

// Whether there is a hollow around this place, with its floor below this height.
bool IsInHollow(const DataNode& ground, double x, double y, double height) {
    // One fitting hollow is enough. A path at -2 fits over a floor at -3, but not over one at -2,
    // and the place has to lie nearer to the middle of the hollow than its radius.
    return std::ranges::any_of(ground.Children(), [&](const DataNode& part) {
        return part.Key() == "hollow" && part.Number(4) < height &&
               std::hypot(part.Number(1) - x, part.Number(2) - y) < part.Number(3);
    });
}

}   // namespace

TEST(GardenRows, WhatLivesInAGardenIsVisitedThere) {
    int visited = 0;
    for (const auto& file : std::filesystem::directory_iterator(engine::ContentFolder() / "gardens")) {
        std::optional<GameViewID> garden;
        // Children are visited before their row, so the first item with a view, however deep it
        // stands, sets the view of the file. Items without a mapped view are passed over.
        std::function<void(const DataNode&)> visit = [&](const DataNode& row) {
            for (const DataNode& below : row.Children()) visit(below);
            auto view = row.Key() == "item" ? ItemDefs::TryGetMappedGardenView(row.Word(1)) : std::nullopt;
            if (!view) return;
            if (!garden) garden = view;
            EXPECT_EQ(*view, *garden) << row.Word(1) << " stands in " << file.path().filename();
            ++visited;
        };
        for (const DataNode& row : engine::DataFile::Load(file.path())) visit(row);
    }
    // Without this, an empty folder or another word for the key would let the test pass with
    // nothing compared.
    EXPECT_GT(visited, 100);
}

TEST(GardenRows, ThingsStandInTheirGardenAndNotInEachOther) {
    ForEachGround([](const DataNode& garden, double radius) {
        std::vector<const DataNode*> animals, figures;
        std::function<void(const DataNode&)> visit = [&](const DataNode& row) {
            if (row.Key() == "figure" || row.Key() == "prop" || row.Key() == "item") ExpectOnGround(row, 2, radius);
            // An item without a fifth word counts as one that strolls. Those that move in another
            // way may cross the place of others.
            if (row.Key() == "item" && (row.Word(5) == "strolls" || !row.Has(5))) animals.push_back(&row);
            bool stays = row.Key() == "spawns" && row.Word(2) != "until";   // others leave their place to what follows
            // Figures are gathered from the direct children of a row that stays; deeper rows are
            // still visited for their own places.
            for (const DataNode& below : row.Children()) {
                bool standsOnGround = below.Key() == "figure" && below.Number(6) == 0 && !below.Find("circles");
                if (stays && standsOnGround) figures.push_back(&below);
                visit(below);
            }
        };
        visit(garden);
        // The inner loop stops at the outer thing, so each pair is compared once and nothing with
        // itself. Sizes of 4 and 6 with a share of 0.25 ask for more than 2.5 between the centres.
        auto expectApart = [](const std::vector<const DataNode*>& things, double share) {
            for (const DataNode* one : things) {
                for (const DataNode* other : things) {
                    if (one == other) break;
                    double apart = std::hypot(one->Number(2) - other->Number(2), one->Number(3) - other->Number(3));
                    EXPECT_GT(apart, (one->Number(4) + other->Number(4)) * share)
                        << one->Word(1) << " stands in " << other->Word(1);
                }
            }
        };
        expectApart(animals, 0.25);
        expectApart(figures, 0.15);   // some are narrow, and others are built together
    });
}

TEST(GardenRows, ThingsOfAGardenHaveTheirUsualSizeAndSwimOnlyWhereItIsDeep) {
    constexpr double MOST = 6;
    std::map<std::string, double> sizes;   // by figure
    ForEachGround([&](const DataNode& garden, double radius) {
        const DataNode& ground = *garden.Find("ground");
        for (const DataNode& part : ground.Children()) {
            // Heights are taken as a share of the radius: in a garden of 20, a hill has to rise
            // above 0 and stay below 8.
            double height = part.Number(4) / radius;
            EXPECT_TRUE(part.Number(3) <= radius && std::abs(height) < 0.4 && (part.Key() != "hill" || height > 0) &&
                        (part.Key() != "hollow" || height < 0))
                << "a " << part.Key() << " of " << garden.Word(1) << " is " << part.Word(3) << " wide and "
                << part.Word(4) << " high";
        }
        std::function<void(const DataNode&)> visit = [&](const DataNode& row) {
            for (const DataNode& below : row.Children()) visit(below);
            if (row.Key() != "figure" && row.Key() != "prop" && row.Key() != "item") return;
            std::string where = row.Word(1) + " in " + garden.Word(1);
            // The first size found for a name is the measure for the later ones, and passes as 1
            // time itself. After a first size of 2, a size of 11 passes and one of 12 fails.
            double size = row.Number(4), times = size / sizes.try_emplace(row.Word(1), size).first->second;
            EXPECT_TRUE(times > 1 / MOST && times < MOST) << where << " is " << times << " times as large as elsewhere";
            if (row.Key() != "item") return;
            EXPECT_TRUE(size > radius * 0.02 && size < radius) << where << " is " << size << " large";
            // What circles at 0 or higher is in the air. What circles lower needs a hollow that is
            // deeper than its path, or it would go through solid ground.
            EXPECT_TRUE(row.Word(5) != "circles" || row.Number(7) >= 0 ||
                        IsInHollow(ground, row.Number(2), row.Number(3), row.Number(7)))
                << where << " moves through the ground";
        };
        visit(garden);
    });
    EXPECT_FALSE(sizes.empty());
}

TEST(GardenRows, WhatASeasonHidesLiesInItsGardenAndIsAsLargeAsThatOfOthers) {
    constexpr double MOST = 5, HIGHEST = 3;
    std::map<std::string, double> radii, sizes;   // by view
    ForEachGround([&](const DataNode& garden, double radius) {
        // Several gardens can share a view, so the widest counts. Each garden with a ground needs
        // a row for its view, as the result of Find is used without a check.
        double& largest = radii[garden.Find("view")->Word(1)];   // events have the view of the dinosaurs
        largest = std::max(largest, radius);
    });
    using Folder = std::filesystem::directory_iterator;
    // A folder is listed in no fixed order. The set sorts the seasons, so the same one is the
    // measure for the others on each run.
    for (const auto& season : std::set<std::filesystem::path>(Folder(engine::ContentFolder() / "seasons"), Folder())) {
        for (const DataNode& view : engine::DataFile::Load(season)) {
            if (view.Key() != "in") continue;
            double times = view.Number(2) / sizes.try_emplace(view.Word(1), view.Number(2)).first->second;
            EXPECT_TRUE(times > 1 / MOST && times < MOST) << "in " << view.Word(1) << " things of " << season.stem()
                                                          << " are " << times << " times as large as others";
            for (const DataNode& hidden : view.Children()) {
                auto radius = radii.find(view.Word(1));
                // A view for which no ground was found has no radius; its things are then compared
                // by size alone.
                if (radius == radii.end()) continue;
                ExpectOnGround(hidden, 3, radius->second);
                EXPECT_LT(std::abs(hidden.Number(5)), HIGHEST)
                    << "in " << view.Word(1) << " " << hidden.Word(2) << " is far above or below the ground";
            }
        }
    }
}
