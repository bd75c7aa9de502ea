/*
 * Fills a page with three sample generator cards in a grid. BuildCards sets up the canvas, a list
 * and the grid in it, and AddCard then builds a card from top to bottom: lens, names, text, facts,
 * price and amounts. The figures come as finished texts, apart from the owned count, which also
 * drives the milestone and its bar.
 */
#include "scenes/Gallery.h"
#include "ui/Look.h"

using namespace engine;

namespace game {

namespace {

// Nothing is calculated from each: all is written by hand and has to be kept in step with each and
// owned. For the first card, 31 times 1.24K makes the 38.4K.
struct Card {
    const char *icon, *name, *kind, *text, *each, *all, *price;
    int owned;
    Color ring;
};

void AddCard(SceneObject& grid, const Card& card) {
    SceneObject& glass = Look::AddGlass(grid, fmt::format("card of {}", card.name)).object();
    VerticalLayout& layout = glass.Add<VerticalLayout>();
    layout.SetPadding({.left = 20, .right = 20, .top = 22, .bottom = 20});
    layout.SetSpacing(14);
    layout.SetSizes(StackLayout::Sizes::Stretched, StackLayout::Sizes::Preferred);

    SceneObject& middle = Look::AddRow(glass, "picture");
    middle.Get<HorizontalLayout>()->SetAlignment(CENTER);
    Look::AddLens(middle, "lens", FindSprite(fmt::format("ui/icons/{}", card.icon)), card.ring, 120);
    SceneObject& names = Look::AddColumn(glass, "names", 2);
    Look::AddTitle(names, card.name);
    Label& kind = Look::AddNote(names, card.kind);
    // The style is copied, changed and set again, so the note keeps the rest of its look and only
    // the alignment differs.
    TextStyle centered = kind.Style();
    centered.align = TextAlign::Center;
    kind.SetStyle(centered);
    Look::AddText(glass, card.text);

    SceneObject& facts = Look::AddColumn(glass, "facts");
    Look::AddFact(facts, "Owned", fmt::format("{}", card.owned));
    Look::AddFact(facts, "Each earns", card.each, Look::ENTROPY);
    Look::AddFact(facts, "All earn", card.all, Look::ENTROPY);
    Look::AddFact(facts, "Next milestone", fmt::format("{} / 50", card.owned));
    // With 31 owned the bar is filled to 0.62. Without the cast this would be an integer division,
    // which gives 0 for each count from 0 to 49.
    Look::AddBar(facts, Look::HIGHLIGHT).SetFillAmount(float(card.owned) / 50);
    Look::AddPriceButton(glass, "Grow one", fmt::format("<sprite=0> {}", card.price), nullptr);

    SceneObject& amounts = Look::AddRow(glass, "amounts", 6);
    amounts.Get<HorizontalLayout>()->SetSizes(StackLayout::Sizes::Stretched, StackLayout::Sizes::Preferred);
    for (const char* amount : {"1", "10", "100", "Max"}) {
        // The tab "1" starts as the active one. The string_view makes this a comparison of texts;
        // two plain pointers would be compared by address.
        Look::AddTab(amounts, amount, nullptr, nullptr).SetActiveMenuItem(amount == std::string_view("1"));
    }
}

}   // namespace

void Gallery::BuildCards(SceneObject& page) {
    AddPageCanvas(page);
    SceneObject& list = Look::AddList(page, "cards", 0);
    // The margins go to the parent of what AddList returns, since the returned object is the one
    // that takes the content.
    RectOf(*list.Parent()).Fill({.left = 30, .right = 12, .top = 84});
    SceneObject& grid = AddRect(list, "grid").object();
    GridLayout& layout = grid.Add<GridLayout>();
    layout.SetCellSize({326, 590});
    layout.SetSpacing(20);
    layout.SetPadding({.bottom = 30});
    layout.SetAlignment(TOP);
    AddCard(grid, {"life", "Eukaryotic cell", "Generator · Primordial soup",
                   "Two billion years ago one cell swallowed another and, instead of digesting it, moved in with it.",
                   "1.24K / s", "38.4K / s", "8.9M", 31, Look::HIGHLIGHT});
    AddCard(grid, {"ideas", "Brain", "Generator · Land animals",
                   "A kilogram and a half of fat and water that wonders what it is.", "640 / s", "7.7K / s", "140M", 12,
                   Look::AFFORDABLE});
    AddCard(grid, {"earth", "A world with a very long name", "Generator · Deep space",
                   "It turns, it falls around its sun, and nobody on it notices.", "1.02B / s", "48.9B / s",
                   "12.48 trillion", 48, Look::BEYOND});
}

}   // namespace game
