/*
 * Checks in each translated language that the name of a tile isn't covered by the price or count
 * of a tile near it. The game is opened once, and the items are set to one short of their full
 * number, so that they still have something for sale. Each tile's face is then filled and its
 * drawn shapes are read back as letter middles and number patches, which are compared pair by
 * pair.
 */
#include "economy/Calculator.h"
#include "support/WholeGame.h"
#include "support/looks/ShapesOf.h"
#include "support/looks/Speaking.h"
#include "tree/nodes/LifeTile.h"
#include "tree/nodes/TileFace.h"

using namespace engine;

namespace game {

namespace {

// What a tile for sale says around its lens.
struct Words {
    const ItemInfo* item;
    std::vector<Vector2> name;   // the middles of its letters
    std::vector<Rect> numbers;   // the patches of the price and the count
};

bool IsOfEngine(const ItemInfo& item) { return item.category == CategoryType::ASCENSION; }
int MostOf(const ItemInfo& item) { return item.IsGenerator() ? 100 : std::max(1, int(item.StackSize())); }

// Follows requirements of requirements too, so it ends only as long as no item needs itself by a
// detour.
bool Needs(const ItemInfo& item, const ItemInfo& other) {
    return std::ranges::any_of(item.reqInfos(), [&](const RequiredInfoParam& req) {
        return req.reqInfo && (req.reqInfo.Get() == &other || Needs(*req.reqInfo, other));
    });
}

// A tile where nothing is left to buy has neither a name nor a price.
bool AreForSaleTogether(const ItemInfo& item, const ItemInfo& other) {
    // A thing sold once is bought by the time that what needs it goes on sale, so the two labels
    // don't meet. One sold several times may still be on sale then.
    return (MostOf(item) > 1 || !Needs(other, item)) && (MostOf(other) > 1 || !Needs(item, other));
}

// Writes into the tile's own face, in the language that is in force during the call.
Words WordsOf(const LifeTile& tile) {
    const ItemInfo& item = *tile.itemInfo;
    TileFace::Content content{.state = TileState::CanBeBought,
                              .radius = TileRadius(item),
                              .nameSize = item.IsGenerator() ? TileFace::GENERATOR_NAME_SIZE : TileFace::NAME_SIZE,
                              .nameRoom = tile.nameRoom,
                              .isGenerator = item.IsGenerator(),
                              .name = item.DisplayName(),
                              .price = MakeReadableCry(Calculator::PriceOf(item, 1), {.omitsZeros = true})};
    // Things sold once show no count. For others it is as wide as it gets while one is left, such
    // as "4/5".
    if (MostOf(item) > 1)
        content.owned = item.IsGenerator() ? "100" : fmt::format("{}/{}", item.OwnedInt(), MostOf(item));
    tile.Face().SetContent(content);

    Words words{&item, {}, {}};
    Vector2 place(item.position);
    bool isName = true;   // it is drawn first, then the numbers, each on a pill
    for (const Shape& shape : ShapesOf(tile.Face())) {
        bool isLetter = shape.kind == ShapeKind::Glyph;
        if (isLetter && isName) words.name.push_back(place + Vector2(shape.origin) + shape.rect.Center());
        // Whatever is drawn before the first letter is no number, nor is anything with a texture.
        // The first plain shape after a letter ends the name, so the digits on the pills aren't
        // taken for its letters.
        if (isLetter || words.name.empty() || shape.texture) continue;
        isName = false;
        words.numbers.push_back({shape.rect.min + place, shape.rect.max + place});
    }
    return words;
}

using TileNames = WholeGame;

}   // namespace

TEST_F(TileNames, LieOnNoNumberInAnyLanguage) {
    constexpr float RIM = 0.03f;
    Open();
    std::vector<const LifeTile*> tiles;
    for (auto& [id, item] : ItemInfo::items()) {
        const auto* tile = dynamic_cast<const LifeTile*>(item->lifeTile.Get());
        if (!tile) continue;
        tiles.push_back(tile);
        item->SetOwned(MostOf(*item) - 1);
    }
    for (const Localization::Language& language : Localization::TranslatedLanguages()) {
        // Has to live until the end of this round, as both the faces and the message take names in
        // this language.
        Speaking speaking(language.code);
        std::vector<Words> all;
        for (const LifeTile* tile : tiles) all.push_back(WordsOf(*tile));
        for (const Words& one : all) {
            for (const Words& other : all) {
                bool isNear = glm::distance(one.item->position, other.item->position) < 6;
                if (&one == &other || !isNear || IsOfEngine(*one.item) != IsOfEngine(*other.item)) continue;
                auto letters = std::ranges::count_if(one.name, [&](Vector2 letter) {
                    // The patch is made smaller by the rim, so a letter that just touches its edge
                    // doesn't count.
                    return std::ranges::any_of(other.numbers,
                                               [&](const Rect& patch) { return patch.Grown(-RIM).Contains(letter); });
                });
                // A name can be read without one letter, or without a mark above it.
                if (letters > 1 && AreForSaleTogether(*one.item, *other.item))
                    ADD_FAILURE() << one.item->type << ": " << letters << " letters of \"" << one.item->DisplayName()
                                  << "\" (" << language.code << ") lie on a number of " << other.item->type;
            }
        }
    }
}

}   // namespace game
