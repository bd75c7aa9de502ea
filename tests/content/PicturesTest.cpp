/*
 * Checks pictures both in the data files that describe them and in the pixels that are loaded for
 * them. Twins are found by putting a key into a map or set: when the key is refused, an earlier
 * picture had it, and the message can name it. Several tests end with a count that must not be
 * zero, because a loop over no files would otherwise pass. The pixel tests take a size from a data
 * file and look the sprite up by name.
 */
#include <gtest/gtest.h>

#include <regex>

#include "engine/figures/BoundingBox.h"
#include "engine/pictures/Sprite.h"
#include "engine/render/Texture.h"
#include "engine/system/ContentFolder.h"
#include "engine/system/DataFile.h"
#include "engine/system/Files.h"
#include "engine/system/FilesOfFolders.h"
#include "items/ItemInfo.h"
#include "items/ItemRegistration.h"
#include "items/ItemTiles.h"

using namespace game;

namespace {

// The share of a picture's width or height, whichever is more, that isn't mere background.
float ShareThatIsFilled(const engine::Texture& texture, int width, int height) {
    constexpr int APART = 4, STEP = 30;
    engine::BoundingBox filled;
    // Colours are weighted by their alpha, so two invisible pixels are equal whatever colour they
    // hold. For opaque ones, 200 against 160 differs by 40 * 255 and counts, while 200 against 180
    // doesn't.
    auto differ = [](const uint8_t* one, const uint8_t* other) {
        for (int i = 0; i < 4; ++i)
            if (std::abs(one[i] * one[3] - other[i] * other[3]) > STEP * 255) return true;
        return false;
    };
    // Both loops stop 4 pixels early so that the neighbours still lie within the picture.
    for (int y = 0; y + APART < height; y += APART) {
        for (int x = 0; x + APART < width; x += APART) {
            const uint8_t* pixel = texture.Pixel(x, y);
            if (differ(pixel, texture.Pixel(x + APART, y)) || differ(pixel, texture.Pixel(x, y + APART)))
                filled.Include({x, y, 0});
        }
    }
    return std::max(filled.Size().x / float(width), filled.Size().y / float(height));
}

}   // namespace

TEST(Pictures, ShowAllThatPlayersSeeAndTellTilesApart) {
    // Cuts the digits off the end: "cell_12" and "cell_3" both become "cell_" and may share a
    // drawing. An id of digits alone becomes empty, since npos + 1 is 0.
    auto series = [](const std::string& id) { return id.substr(0, id.find_last_not_of("0123456789") + 1); };
    for (SimulationOrigin simulation :
         {SimulationOrigin::MainSimulation, SimulationOrigin::Dinosaurs, SimulationOrigin::Beyond}) {
        SCOPED_TRACE(engine::NameOf(simulation));
        RegisterItems(simulation);
        // The map is new for each simulation, so the same drawing may serve in two of them.
        std::map<std::tuple<const void*, int, float, float>, std::string> tiles;   // by where their drawing lies
        for (const auto& [id, item] : ItemInfo::items()) {
            if (HasTile(*item) && item->IsSoldInTree()) {
                const engine::Sprite& icon = *item->icon();
                // A later item is compared with the first one that had the drawing, because
                // emplace leaves that entry in place.
                auto [tile, isNew] =
                    tiles.emplace(std::tuple(icon.texture, icon.page, icon.uv.min.x, icon.uv.min.y), id);
                EXPECT_TRUE(isNew || series(tile->second) == series(id))
                    << "the tiles of " << id << " and " << tile->second << " look alike";
            }
            bool isModule = id.starts_with("store_"), isInSky = item->ContainsMetaTag(MetaTag::BEYOND_CONSTELLATION);
            // Items without any of these traits may keep the placeholder picture; for the others
            // it is an error.
            bool isSeen = isModule || isInSky || item->nodeType != NodeType::NONE ||
                          item->category == CategoryType::ACHIEVEMENT || item->category == CategoryType::STORE;
            if (isSeen) EXPECT_NE(item->icon(), engine::FindInlineSprite("missing")) << id << " has no picture";
        }
    }
}

// Several files add to one atlas, and of two pictures with one name only the first is ever shown.
TEST(Pictures, HaveANameOfTheirOwnInTheirAtlas) {
    auto drawn = engine::DataFile::Load(engine::ContentFolder().parent_path() / "pictures/sprites.txt");
    std::set<std::string> paths;
    for (const engine::DataNode& atlas : drawn) {
        for (const engine::DataNode& picture : atlas.Children()) {
            // The atlas is part of the key, so the same name may occur in two atlases.
            std::string path = fmt::format("{}/{}", atlas.Word(1), picture.Key());
            EXPECT_TRUE(paths.insert(path).second) << path << " is defined twice";
        }
    }
    EXPECT_FALSE(paths.empty());
}

TEST(Pictures, TellTilesOfAnEventAndWhatIsCollectedApart) {
    std::set<std::filesystem::path> files = engine::FilesOfFolders(engine::ContentFolder() / "events", "icons.txt");
    for (const char* name :
         {"achievements", "beyond_achievements", "mesozoic_achievements", "mesozoic", "modules", "rewards"})
        files.insert(engine::ContentFolder() / fmt::format("pictures/{}.txt", name));
    int pictures = 0;
    for (const std::filesystem::path& path : files) {
        for (const engine::DataNode& atlas : engine::DataFile::Load(path)) {
            if (atlas.Word(1).starts_with("event/")) continue;   // the sign and currencies are on tiles, too
            // Begins anew with each atlas: only pictures within one atlas have to differ.
            std::map<std::string, std::string> shown;
            for (const engine::DataNode& picture : atlas.Children()) {
                std::string drawing;
                // Starts at 1 to leave out the name, which would make each row unique. The space
                // keeps "1 23" and "12 3" apart.
                for (size_t i = 1; i < picture.Size(); ++i) drawing += picture.Word(i) + " ";
                auto [other, isNew] = shown.emplace(drawing, picture.Key());
                EXPECT_TRUE(isNew) << picture.Key() << " looks like " << other->second << " in " << path;
                ++pictures;
            }
        }
    }
    EXPECT_GT(pictures, 0);
}

TEST(Pictures, OfPanelsLieFlatAndAreNoStrips) {
    int pictures = 0;
    for (const auto& file : std::filesystem::directory_iterator(engine::ContentFolder() / "pictures/coloured")) {
        for (const engine::DataNode& picture : engine::DataFile::Load(file.path())) {
            if (picture.Key() != "picture") continue;
            double width = picture.Number(2), height = picture.Number(3);
            // From square to four times as wide as high: 400 by 100 passes, 401 by 100 and 100 by
            // 101 don't.
            EXPECT_TRUE(height <= width && width <= 4 * height)
                << picture.Word(1) << " is " << width << " wide and " << height << " high";
            ++pictures;
        }
    }
    EXPECT_GT(pictures, 0);
}

// A lost sign, or a line that was copied and not changed.
TEST(Pictures, OfPanelsHaveNoTwoThingsInOnePlace) {
    for (const auto& file : std::filesystem::directory_iterator(engine::ContentFolder() / "pictures/coloured")) {
        for (const engine::DataNode& picture : engine::DataFile::Load(file.path())) {
            std::vector<std::pair<engine::Vector3, std::string>> things;
            for (const engine::DataNode& row : picture.Children()) {
                if (row.Key() != "put") continue;
                // Without a third word, or with one that begins with a letter, the row gives no
                // coordinates and the thing stands at the origin. Two such rows in one picture
                // therefore clash. A minus sign is no letter, so "-3" is read as a number. The
                // cast is needed because isalpha is undefined for negative chars.
                bool isInTheMiddle = !row.Has(2) || std::isalpha(static_cast<unsigned char>(row.Word(2)[0]));
                engine::Vector3 place(0);
                if (!isInTheMiddle) place = {row.Number(2), row.Number(3), row.Number(4)};
                // Places must be exactly equal to clash; things that merely stand close to each
                // other pass.
                for (const auto& [other, name] : things)
                    EXPECT_TRUE(place != other)
                        << row.Word(1) << " stands where " << name << " is, in " << picture.Word(1);
                things.emplace_back(place, row.Word(1));
            }
        }
    }
}

// Where one chooses or reads on, the next picture shows something else.
TEST(Pictures, OfPanelsShowSomethingElseThanTheirNeighbours) {
    int pictures = 0;
    for (const auto& file : std::filesystem::directory_iterator(engine::ContentFolder() / "pictures/coloured")) {
        std::map<std::string, std::string> shown;
        for (const engine::DataNode& picture : engine::DataFile::Load(file.path())) {
            const std::string& path = picture.Word(1);
            // The key begins with the folder of the path, so only pictures of the same folder are
            // neighbours: "room/left" and "room/right" both begin with "room".
            std::string things = path.substr(0, path.rfind('/'));
            for (const engine::DataNode& row : picture.Children())
                for (size_t i = 0; (row.Key() == "put" || row.Key() == "prop") && i < row.Size(); ++i)
                    things += " " + row.Word(i);
            auto [other, isNew] = shown.emplace(things, path);
            // Entries of another kind than "picture" are remembered too. A later picture that
            // equals one of them fails, but they themselves never do.
            EXPECT_TRUE(isNew || picture.Key() != "picture") << path << " shows the same as " << other->second;
            ++pictures;
        }
    }
    EXPECT_GT(pictures, 0);
}

// An ellipse that turns about a place elsewhere lands beside the drawing.
TEST(Pictures, AreDrawnOfPartsThatTurnWhereTheyAre) {
    // Groups 1 and 2 are the centre of the ellipse, 3 and 4 its radii, 5 and 6 the point about
    // which it turns. The angle is skipped.
    static const std::regex TURNED(
        R"re(<ellipse cx="([\d.]+)" cy="([\d.]+)" rx="([\d.]+)" ry="([\d.]+)" transform="rotate\(\S+ ([\d.]+) ([\d.]+)\))re");
    int turned = 0;
    for (const auto& file : std::filesystem::directory_iterator(engine::ContentFolder() / "pictures/drawings")) {
        std::string drawing = engine::ReadFile(file.path()).value_or("");
        for (std::sregex_iterator part(drawing.begin(), drawing.end(), TURNED), end; part != end; ++part, ++turned) {
            auto number = [&](size_t index) { return std::stof((*part)[index]); };
            // With radii of 10 and 5, the turning point may lie less than 15 from the centre: 8
            // away passes, 20 away fails.
            float away = std::hypot(number(1) - number(5), number(2) - number(6));
            EXPECT_LT(away, number(3) + number(4)) << file.path() << " has " << part->str();
        }
    }
    EXPECT_GT(turned, 0);
}

// Something seen from too far away is a dot, and from too near it is cut off. The ground may go on below.
TEST(Pictures, OfPanelsFillTheirFrame) {
    int pictures = 0;
    for (const auto& row : engine::DataFile::Load(engine::ContentFolder().parent_path() / "coloured/catalog.txt")) {
        const engine::Sprite* picture = engine::FindSprite(row.Key());
        // An assertion rather than an expectation, because the texture is dereferenced next.
        ASSERT_TRUE(picture && picture->texture) << row.Key();
        const engine::Texture& texture = *picture->texture;
        int width = row.Int(1), height = row.Int(2), cut = 0;
        EXPECT_GT(ShareThatIsFilled(texture, width, height), 0.35) << row.Key() << " shows hardly anything";
        auto isSolid = [&](int x, int y) { return texture.Pixel(x, y)[3] > 100; };
        for (int x = 0; x < width; ++x) cut += isSolid(x, 0);
        // Only the upper half of both sides is looked at, which leaves room for ground that runs
        // out of the frame below.
        for (int y = 0; y < height / 2; ++y) cut += isSolid(0, y) + isSolid(width - 1, y);
        // Either nothing touches the edge, or the picture fills it completely. For 200 by 100 that
        // is 200 + 50 * 2 = 300. Dividing before multiplying matches the loop for odd heights, and
        // the upper corners count twice on both sides of the comparison.
        EXPECT_TRUE(cut == 0 || cut == width + height / 2 * 2) << row.Key() << " is cut off at its edge";
        ++pictures;
    }
    EXPECT_GT(pictures, 0);
}

TEST(Pictures, OfTilesFillThemAndAreWhole) {
    constexpr double LEAST_INK = 0.02, LEAST_SIZE = 0.35;
    // Only every second pixel in both directions is read, so one sample stands for 4 pixels of
    // area or 2 of edge. The checks below multiply by APART accordingly.
    constexpr int APART = 2;
    int pictures = 0;
    for (const auto& atlas : engine::DataFile::Load(engine::ContentFolder().parent_path() / "pictures/sprites.txt")) {
        if (atlas.Key() != "atlas" || atlas.Word(1) == "gardens") continue;   // those are patterns
        for (const engine::DataNode& row : atlas.Children()) {
            std::string name = atlas.Word(1) + "/" + row.Key();
            const engine::Sprite* picture = engine::FindSprite(name);
            ASSERT_TRUE(picture && picture->texture) << name;
            int x0 = row.Int(2), y0 = row.Int(3), width = row.Int(4), height = row.Int(5);
            int ink = 0, atEdge = 0;
            engine::BoundingBox drawn;
            for (int y = 0; y < height; y += APART) {
                for (int x = 0; x < width; x += APART) {
                    if (*picture->texture->Pixel(x0 + x, y0 + y, row.Int(1)) < 128) continue;
                    // The last sample of a row or column may lie one pixel before the edge, hence
                    // the comparison with x + APART instead of width - 1.
                    ++ink, atEdge += x == 0 || y == 0 || x + APART >= width || y + APART >= height;
                    drawn.Include({x, y, 0});
                }
            }
            // A tile of 100 by 100 needs more than 200 pixels of ink: 51 samples stand for 204 and
            // pass.
            EXPECT_GT(ink * APART * APART, width * height * LEAST_INK) << name << " is nearly empty";
            // The longer side of the drawing is held against the longer side of the tile, so a
            // flat or narrow drawing passes if it is long enough.
            EXPECT_GT(std::max(drawn.Size().x, drawn.Size().y), std::max(width, height) * LEAST_SIZE)
                << name << " is tiny";
            // Width plus height is half of the way around. At 100 by 100, 99 samples at the edge
            // stand for 198 and pass, and 100 fail.
            EXPECT_LT(atEdge * APART, width + height) << name << " is cut off at half of its edge";
            ++pictures;
        }
    }
    EXPECT_GT(pictures, 0);
}
