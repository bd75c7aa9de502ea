/*
 * Looks through the interface as it stands at this moment and fails the test for what a player
 * would find wrong: texts over each other, controls that look other than they answer, pictures or
 * signs of the wrong thing. `ExpectToBeWellDrawn` goes through labels, images, controls and lists,
 * and hands each to the small checks above it. Then it reads the texts of the open panel, or else
 * of the HUD. The checks share `AlphaOf` and `IsInSight`, so that they agree on what can be seen,
 * and `PathOf` to name the culprit. Surfaces of figures and titles of decision panels have entries
 * of their own.
 */
#include "support/looks/WellDrawn.h"

#include <gtest/gtest.h>

#include <regex>

#include "core/Currencies.h"
#include "core/GameController.h"
#include "core/GameScene.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/Pointers.h"
#include "engine/canvas/Reach.h"
#include "engine/canvas/ScrollView.h"
#include "engine/motion/Turns.h"
#include "engine/pictures/Sprite.h"
#include "engine/render/Camera.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/render/Renderer.h"
#include "engine/render/Screen.h"
#include "engine/scene/Scene.h"
#include "items/ItemInfo.h"
#include "stores/rows/UIItem.h"
#include "support/looks/WithoutMarkup.h"
#include "text/Localization.h"
#include "text/TermFiles.h"
#include "text/TextEdits.h"
#include "ui/Turns.h"
#include "ui/UIManager.h"
#include "ui/hud/HudBase.h"
#include "ui/kit/Collapsible.h"
#include "ui/kit/UIToggleButton.h"
#include "ui/panels/UIDecisionPanel.h"

namespace game {

using namespace engine;

namespace {

// One line of a text as it stands in the window, kept so that what is drawn later can be held
// against it.
struct Line {
    const Label* label;
    Rect area;   // around the small letters, in pixels
    int order;   // of its canvas
};

// The object itself comes first and the outermost parent last. `PathOf` relies on this order.
std::vector<const SceneObject*> WithParents(const SceneObject& object) {
    std::vector<const SceneObject*> chain;
    for (const SceneObject* above = &object; above; above = above->Parent()) chain.push_back(above);
    return chain;
}

// Of the two ends of its shading, the fainter one counts. An opaque image with a colour of 0.9 in
// a group of 0.6 has 0.54, and so hides nothing.
bool Hides(const Image& image) {
    const ImageStyle& style = image.Style();
    float alpha = std::min(style.top.a, style.bottom.a) * image.GetColor().a * AlphaOf(image.object());
    return !style.additive && image.GetFill().amount > 0 && alpha > 0.6f;
}

std::vector<Line> LinesOf(Label& label) {
    std::vector<Line> lines;
    if (label.GetColor().a * AlphaOf(label.object()) < 0.2f) return lines;
    // Half of the font's size stands for the height of small letters. Tall letters may reach into
    // the line above without a failure.
    float height = label.Layout().FontSize() / 2;
    for (const TextLine& line : label.Layout().Lines()) {
        Vector2 start = label.rect().ToScreen({line.left, line.baseline});
        Vector2 end = label.rect().ToScreen({line.left + line.width, line.baseline + height});
        // The corners are sorted anew, since a turned or mirrored label can swap them on the
        // screen.
        Rect area{glm::min(start, end), glm::max(start, end)};
        // A line whose middle is scrolled away or outside of the window can't collide with
        // anything.
        if (line.width > 0 && IsInSight(label.object(), area.Center()))
            lines.push_back({&label, area, label.rect().canvas()->Order()});
    }
    return lines;
}

std::string Named(const Label& label) { return fmt::format("\"{}\" on {}", label.Text(), PathOf(label.object())); }

// Whether the image hides the whole of what it stands on, to say something else instead.
bool CoversItsPlace(const Image& image) {
    // The image may fall short of its parent's edges by 2 pixels. It has to carry a label: a bare
    // picture over a text is no replacement for it.
    Rect place = RectOf(*image.object().Parent()).AreaOnScreen(), area = image.rect().AreaOnScreen().Grown(2);
    return image.object().GetInChildren<Label>() && area.Contains(place.min) && area.Contains(place.max);
}

void ExpectInsideItsGround(const Line& line) {
    constexpr float MARGIN = 8;
    // The search begins at the label's parent, so an image on the label's own object isn't taken
    // for its ground.
    const Image* ground = line.label->object().Parent()->GetInParents<Image>();
    if (!ground || line.label->object().Scale().x > 1) return;   // figures swell while something flies to them
    Rect room = ground->rect().AreaOnScreen().Grown(MARGIN);
    // Sideways the line has to fit, with 8 pixels to spare. In height it only has to touch its
    // ground.
    EXPECT_TRUE(room.min.x <= line.area.min.x && line.area.max.x <= room.max.x && room.Overlaps(line.area))
        << Named(*line.label) << " sticks out of " << ground->object().name;
}

// Looks at all that is drawn on a surface, from below to above.
void ExpectReadableTexts(SceneObject& surface) {
    // Lines are gathered as the graphics come, so each new graphic is held only against what lies
    // below it. An image is judged by the lines before it, and a text that comes after the image
    // stands on it unharmed.
    std::vector<Line> lines;
    const SceneObject* cover = nullptr;
    for (Graphic* graphic : surface.GetAllInChildren<Graphic>()) {
        // While there is no cover, nothing is skipped, as no chain of parents holds a null. Once
        // there is one, all that stands on it is passed over: its words would otherwise count as
        // written over the lines that it hides.
        if (!graphic->IsActive() || std::ranges::count(WithParents(graphic->object()), cover)) continue;
        int order = graphic->rect().canvas()->Order();
        if (auto* label = dynamic_cast<Label*>(graphic)) {
            std::vector<Line> own = LinesOf(*label);
            for (const Line& line : own) {
                ExpectInsideItsGround(line);
                // Two lines collide if the middle of one lies in the other; edges may touch. The
                // lines of one label aren't compared among themselves, since they join the list
                // only after this loop.
                for (const Line& other : lines)
                    EXPECT_FALSE(other.order == order &&
                                 (line.area.Contains(other.area.Center()) || other.area.Contains(line.area.Center())))
                        << Named(*label) << " is written over " << Named(*other.label);
            }
            lines.insert(lines.end(), own.begin(), own.end());
        } else if (auto* image = dynamic_cast<Image*>(graphic); image && Hides(*image)) {
            Rect area = image->rect().AreaOnScreen();
            for (const Line& line : lines) {
                Vector2 place = line.area.Center();
                // Orders are compared because the sequence of graphics says nothing certain about
                // different canvases. The image, too, has to be in sight at that place: one that
                // is clipped there hides nothing.
                if (line.order != order || !area.Contains(place) || !IsInSight(image->object(), place)) continue;
                if (CoversItsPlace(*image)) {
                    // One hidden line is enough to know the cover, and the others below it are
                    // hidden on purpose as well.
                    cover = &image->object();
                    break;
                }
                ADD_FAILURE() << Named(*line.label) << " lies behind " << image->object().name;
            }
        }
    }
}

// Cutscenes have canvases of their own, above the interface, whose input they hold.
void ExpectReadableCutscenes() {
    // With input enabled there is no cutscene to look at.
    if (UIManager::IsInputEnabled) return;
    Rect window{{0, 0}, {screen().width, screen().height}};
    for (const auto& object : world().Active().Objects()) {
        for (const Canvas* canvas : object->GetAllInChildren<Canvas>()) {
            if (canvas->Order() <= ui().Canvas().Order()) continue;
            ExpectReadableTexts(canvas->object());
            for (const Label* label : canvas->object().GetAllInChildren<Label>()) {
                bool isSeen = !label->Text().empty() && AlphaOf(label->object()) > 0.2f;
                // Texts in a clip are left out, as they may be waiting to scroll in.
                EXPECT_TRUE(!isSeen || label->object().GetInParents<Clip>() ||
                            window.Overlaps(label->rect().AreaOnScreen()))
                    << Named(*label) << " lies outside of the window";
            }
        }
    }
}

// A glow is a flat picture: from the side it would be a line.
void ExpectGlowsToFaceTheCamera() {
    constexpr float NEARLY = 0.9f;
    const Camera* eye = Camera::Main();
    for (const Renderer* renderer : Renderer::All()) {
        auto* glow = dynamic_cast<const SpriteRenderer*>(renderer);
        if (!eye || !glow || !glow->material || glow->material->name != "halo") continue;
        const SceneObject& object = glow->object();
        // The sign doesn't matter, since a glow may also show its back. More than 0.9 allows a
        // tilt of about 25 degrees.
        float facing = glm::dot(object.WorldRotation() * Z_AXIS, eye->object().WorldRotation() * Z_AXIS);
        EXPECT_GT(std::abs(facing), NEARLY) << PathOf(object) << " doesn't face the player";
    }
}

// Lists scroll. All else that can be pressed has to be there in full.
void ExpectWholeInTheWindow(const Control& control) {
    const SceneObject& part = control.object();
    // Asked before the exceptions below, so it also holds for controls in lists.
    EXPECT_TRUE(AlphaOf(part) > 0.01f || !CanBePressed(part)) << PathOf(part) << " answers presses, but can't be seen";
    if (!control.IsInteractable() || AlphaOf(part) < 0.2f || part.GetInParents<ScrollView>()) return;
    const Clip* clip = part.GetInParents<Clip>();   // what slides in begins outside of it
    Rect window{{0, 0}, {screen().width, screen().height}};
    // For a control in a clip, the clip's area is judged in place of its own.
    Rect area = (clip ? clip->rect() : *part.Get<CanvasRect>()).AreaOnScreen();
    Rect room = window.Grown(2);
    // A control that is wholly outside passes, as it may be put away there. One that crosses the
    // edge by more than 2 pixels fails.
    EXPECT_TRUE(!window.Overlaps(area) || (room.Contains(area.min) && room.Contains(area.max)))
        << PathOf(part) << " lies partly outside of the window";
}

// What one presses on a row of a list belongs to that row.
void ExpectInsideItsRow(const Control& control) {
    constexpr float MARGIN = 3;
    const UIItem* row = control.object().GetInParents<UIItem>();
    // The row can be a control itself, and then has nothing to stick out of.
    if (!row || &row->object() == &control.object() || !control.object().Get<CanvasRect>()) return;
    Rect room = RectOf(row->object()).AreaOnScreen().Grown(MARGIN), area = RectOf(control.object()).AreaOnScreen();
    EXPECT_TRUE(room.Contains(area.min) && room.Contains(area.max))
        << PathOf(control.object()) << " sticks out of its row";
}

// What answers a press isn't as faint as what doesn't.
void ExpectToLookAsItAnswers(const Control& control) {
    constexpr float FAINT = 0.5f;
    const auto* group = control.object().Get<CanvasGroup>();
    // The alpha of all groups together decides whether the control is seen at all. Below, only its
    // own group is asked, so a panel that is fading in doesn't make its buttons look disabled.
    if (!group || AlphaOf(control.object()) < 0.2f || !CanBePressed(control.object())) return;
    if (control.object().Scale().x < 1) return;   // it is still coming up
    const auto* button = control.object().Get<UIButtonBase>();
    // A button can take presses and still be marked as disabled; then it has to look faint. An
    // alpha of exactly 0.5 counts as faint.
    if (control.IsInteractable() && !(button && button->isDisabled))
        EXPECT_GT(group->Alpha(), FAINT) << PathOf(control.object()) << " answers presses, but looks as if it didn't";
    else EXPECT_LE(group->Alpha(), FAINT) << PathOf(control.object()) << " looks as if it answered presses";
}

// A bar shows the same share as the figures beside it, such as "3 / 10".
void ExpectBarLikeFigures(const Label& label) {
    // The figures have to end the text and follow its beginning, a space or a tag. "1.5/10" is
    // therefore not read as 5 of 10.
    static const std::regex SHARE(R"((^|[ >])(\d+) ?/ ?(\d+)$)");
    std::smatch figures;
    std::string text = label.Text();
    if (!std::regex_search(text, figures, SHARE)) return;
    // "3 / 10" gives 0.3, and "12 / 10" a full bar. A goal of 0 gives 0 instead of a division by
    // it.
    double goal = std::stod(figures[3]), share = goal > 0 ? std::min(std::stod(figures[2]) / goal, 1.) : 0;
    std::vector<const Image*> bars;
    const SceneObject* place = &label.object();
    // Looks beside the label first, and one level further up only if no bar is there, so that the
    // bars of neighbours aren't asked needlessly.
    for (int step = 0; step < 2 && bars.empty(); ++step) {
        place = place->Parent();
        for (const Image* image : place->GetAllInChildren<Image>())
            if (image->object().name == "fill" || image->object().name == "now") bars.push_back(image);
    }
    // One bar within 0.02 of the share is enough: for "3 / 10", a bar at 0.29 passes.
    EXPECT_TRUE(
        bars.empty() ||
        std::ranges::any_of(bars, [&](const Image* bar) { return std::abs(bar->GetFill().amount - share) < 0.02; }))
        << "the bar beside " << Named(label) << " shows " << bars.front()->GetFill().amount;
}

// In a text, the sign beside a currency's name is that currency's.
void ExpectOwnSign(const Label& label) {
    // Takes out all tags but the signs themselves, so that a name in bold or in colour is still
    // followed directly by a space and its sign.
    static const std::regex TAGS("<(?!sprite)[^>]*>");
    if (label.Text().find("<sprite=") == std::string::npos) return;
    std::string text = std::regex_replace(label.Text(), TAGS, "");
    for (const Currency& currency : CurrenciesOf(GameScene::Simulation())) {
        std::string name = localization().Get(currency.name);
        // An empty name would be found before any sign, so it is passed over.
        size_t at = name.empty() ? text.npos : text.find(name + " <sprite=");
        EXPECT_TRUE(at == text.npos || text.substr(at + name.size() + 1).starts_with(currency.icon))
            << Named(label) << " has another sign than that of " << name;
    }
}

// "Ideas ever had" are counted in ideas. The row of a fact is named after its title.
void ExpectTheCurrencyOfItsTitle(const Label& title) {
    const SceneObject& row = *title.object().Parent();
    // Only a label that is its row's first child and shows the text of the row's name is such a
    // title.
    if (row.Child(0).Get<Label>() != &title || title.Text() != localization().Get(row.name)) return;
    const Currency *named = nullptr, *counted = nullptr;
    for (const Currency& currency : CurrenciesOf(GameScene::Simulation())) {
        // Each text begins with an empty string and contains one, so a currency without a name or
        // an icon would match everywhere.
        if (*currency.name &&
            title.Text().starts_with(Utility::CapitalizeFirstLetter(localization().Get(currency.name))))
            named = &currency;
        for (const Label* amount : row.GetAllInChildren<Label>())
            if (*currency.icon && amount->Text().find(currency.icon) != std::string::npos) counted = &currency;
    }
    EXPECT_TRUE(!named || !counted || named == counted) << Named(title) << " is shown in another currency";
}

// Without a picture, an icon would be a plain square. (Lenses have a border.)
void ExpectPicture(const Image& image) {
    // An icon that is nearly transparent may lack its picture.
    bool isIcon = image.object().name == "icon" && image.Style().border.a == 0;
    EXPECT_TRUE(!isIcon || image.GetSprite() || image.GetColor().a * AlphaOf(image.object()) < 0.1f)
        << PathOf(image.object()) << " has no picture";
}

// The bar beside a list lies at an end of its track when the list does.
void ExpectToStandAsItsList(const ScrollBar& track) {
    // Only lists that scroll up and down and have more than fits are asked; axis 1 is the vertical
    // one.
    if (!track.scroll || !track.scroll->CanScroll(1) || track.axis != 1) return;
    Rect room = RectOf(track.object()).AreaOnScreen(), bar = track.bar->AreaOnScreen();
    Rect view = track.scroll->View().AreaOnScreen(), rows = track.scroll->Content().AreaOnScreen();
    // The list is at its top when the upper edges of its content and its view meet within 0.1
    // pixels. The bar may then be off by one pixel.
    if (std::abs(rows.max.y - view.max.y) < 0.1f)
        EXPECT_NEAR(bar.max.y, room.max.y, 1) << "the bar of " << PathOf(track.scroll->object()) << " isn't at its top";
    if (std::abs(rows.min.y - view.min.y) < 0.1f)
        EXPECT_NEAR(bar.min.y, room.min.y, 1) << "the bar of " << PathOf(track.scroll->object()) << " isn't at its end";
}

// No press goes past an open panel to the game, wherever the player hits the window.
void ExpectNothingBehindToAnswer(const UIBasePanel& panel) {
    // While input is held, a press isn't meant to reach anything.
    if (!*UIManager::IsInputEnabled) return;
    constexpr int POINTS = 9;
    for (int i = 0; i < POINTS * POINTS; ++i) {
        // Asks the middle of each of 9 x 9 equal fields. In a window 1280 wide, the first column
        // is at about 71 pixels.
        Vector2 part = Vector2(float(i % POINTS) + 0.5f, float(i / POINTS) + 0.5f) / float(POINTS);
        PointerHit hit = pointers().Pick(part * Vector2(screen().width, screen().height));
        EXPECT_TRUE(hit.isOnCanvas && !hit.object->GetInParents<HudBase>())
            << "a press beside " << panel.object().name << " reaches "
            << (hit.object ? PathOf(*hit.object) : "the world");
    }
}

// In a row of words to choose from, one is underlined. Beside only two, the player may see something else.
void ExpectOneToBeChosen(const SceneObject& row) {
    int words = 0, chosen = 0;
    for (const auto& child : row.Children()) {
        const auto* word = child->Get<UIToggleButton>();
        // Only active toggles whose sign is a text count as words; those with a picture are
        // switches of another sort.
        if (!word || !child->IsActive() || !dynamic_cast<const Label*>(word->sign.Get())) continue;
        ++words;
        chosen += word->IsToggled();
    }
    EXPECT_TRUE(words < 3 || chosen == 1) << chosen << " of " << words << " are chosen in " << PathOf(row);
}

// What trees and stores have, until the simulation or the language changes.
struct ThingsOnScreen {
    using Kind = std::pair<CategoryType, NodeType>;
    static Kind KindOf(const ItemInfo& item) { return {item.category, item.nodeType}; }

    // Items may share a name, and then the picture of any of them is right.
    std::unordered_multimap<std::string, const ItemInfo*> byName;
    std::set<std::pair<const Sprite*, Kind>> pictures;

    static const ThingsOnScreen& Now() {
        using enum CategoryType;
        // Kept between calls, because this is asked for each label after each press. The reference
        // that callers get stays valid, but its content is replaced when the versions change.
        static ThingsOnScreen things;
        static std::pair<int64_t, int> made;
        std::pair now(ItemInfo::RegistryVersion(), localization().Version());
        // Notes the new versions and compares the old ones in one step. Names depend on the
        // language, so its version counts as much as that of the items.
        if (std::exchange(made, now) == now) return things;
        things = {};
        for (const auto& [id, item] : ItemInfo::items()) {
            if (!std::ranges::count(std::array{UPGRADE, UPGRADE_TECH, STORE}, item->category)) continue;
            things.byName.emplace(item->DisplayName(), item);
            things.pictures.emplace(item->icon(), KindOf(*item));
        }
        return things;
    }
};

// Beside the name of an item stands its own picture, and not that of another item of its kind.
void ExpectOwnPicture(const Label& label) {
    constexpr int STEPS = 2;
    constexpr size_t MOST_OF_ONE = 2;   // a card also shows what it acts on; more pictures are a list
    const ThingsOnScreen& things = ThingsOnScreen::Now();
    // No item of this name means that the label isn't an item's name, and nothing is asked of it.
    auto [first, last] = things.byName.equal_range(WithoutMarkup(label.Text()));
    if (first == last) return;
    std::vector<const Sprite*> others;
    const SceneObject* place = &label.object();
    // Goes up to the grandparent, but stops as soon as pictures of other items turn up.
    for (int step = 0; step < STEPS && others.empty(); ++step) {
        place = place->Parent();
        for (const Image* image : place->GetAllInChildren<Image>()) {
            const Sprite* picture = image->GetSprite();
            for (auto named = first; picture && named != last; ++named) {
                // The right picture ends the search at once, even if wrong ones stand beside it.
                if (named->second->icon() == picture) return;
                // Only pictures of items with the same category and node type are suspicious.
                // Frames and other ornaments are in no such pair and don't count.
                if (things.pictures.contains({picture, things.KindOf(*named->second)})) others.push_back(picture);
            }
        }
    }
    EXPECT_TRUE(others.empty() || others.size() > MOST_OF_ONE)
        << "beside " << Named(label) << " stands the picture " << others.front()->name;
}

// The titles that have a text of their own, such as "x_header" with "x_body", and how that begins.
const std::vector<std::pair<std::string, std::string>>& TextsOfTitles() {
    // Read once and kept, always from the English terms, whatever language the game speaks.
    static const auto texts = [] {
        std::map<std::string, std::string> terms;
        ReadTermFiles("en", [&](const std::string& term, const std::string& text) {
            terms.emplace(term, text);
            return true;
        });
        std::vector<std::pair<std::string, std::string>> found;
        for (const auto& [term, title] : terms)
            for (std::string_view ending : {"header", "title", "question"})
                for (const char* ownEnding : {"body", "text", "desc"}) {
                    if (!term.ends_with(ending)) continue;
                    // For "x_header", the ending is cut off to leave "x_", and "x_body", "x_text"
                    // and "x_desc" are looked up.
                    auto own = terms.find(term.substr(0, term.size() - ending.size()) + ownEnding);
                    if (own == terms.end()) continue;
                    // Ends before the first placeholder or tag, since these look different once
                    // the text is shown: "Found {0} bones" leaves "Found ". A text that starts
                    // with one leaves nothing, and is dropped because an empty beginning would fit
                    // any text.
                    std::string beginning = own->second.substr(0, own->second.find_first_of("{<"));
                    if (!beginning.empty()) found.emplace_back(title, beginning);
                }
        return found;
    }();
    return texts;
}

}   // namespace

bool IsInSight(const SceneObject& object, Vector2 place) {
    // The place has to be in the window and in each clip around the object. Whether something else
    // is drawn over it isn't asked here.
    return Rect({0, 0}, {screen().width, screen().height}).Contains(place) &&
           std::ranges::none_of(WithParents(object), [&](const SceneObject* above) {
               const Clip* clip = above->Get<Clip>();
               return clip && !clip->rect().AreaOnScreen().Contains(place);
           });
}

float AlphaOf(const SceneObject& object) {
    // Groups within groups multiply: two of 0.5 give 0.25. The colour of the graphic itself isn't
    // in this, so callers multiply it in where it matters.
    float alpha = 1;
    for (const SceneObject* above : WithParents(object))
        if (const CanvasGroup* group = above->Get<CanvasGroup>()) alpha *= group->Alpha();
    return alpha;
}

std::string PathOf(const SceneObject& object) {
    constexpr int MOST_NAMES = 6;
    std::string path;
    int names = 0;
    // Goes upwards and puts each name in front, so the outermost comes first. Beyond six names the
    // outer ones are left out; objects without a name don't use up the count.
    for (const SceneObject* above : WithParents(object))
        if (!above->name.empty() && ++names <= MOST_NAMES) path = above->name + (path.empty() ? "" : " > ") + path;
    return path;
}

void ExpectToBeWellDrawn() {
    for (const Label* label : ui().object().GetAllInChildren<Label>()) {
        ExpectBarLikeFigures(*label);
        ExpectOwnPicture(*label);
        ExpectOwnSign(*label);
        ExpectTheCurrencyOfItsTitle(*label);
    }
    for (const Image* image : ui().object().GetAllInChildren<Image>()) ExpectPicture(*image);
    // While the HUD slides or no view is open, its controls may be halfway out of the window, so
    // they are then spared the checks of place and look.
    bool isHudInPlace = IsPlayerFree() && GameController::currentViewID != GameViewID::NONE;
    for (const Control* control : ui().object().GetAllInChildren<Control>()) {
        ExpectInsideItsRow(*control);
        if (!isHudInPlace && control->object().GetInParents<HudBase>()) continue;
        ExpectWholeInTheWindow(*control);
        ExpectToLookAsItAnswers(*control);
    }
    for (const Graphic* graphic : ui().object().GetAllInChildren<Graphic>()) {
        Vector2 size = graphic->rect().Size(), room = RectOf(*graphic->object().Parent()).Size();
        // In a parent folded to nothing, margins can push the size of a child below zero, and
        // nobody sees it.
        bool isFolded = room.x <= 0 || room.y <= 0;
        EXPECT_TRUE(isFolded || (size.x >= 0 && size.y >= 0))
            << PathOf(graphic->object()) << " is " << size.x << " x " << size.y;
    }
    for (const Collapsible* part : ui().object().GetAllInChildren<Collapsible>()) {
        const Label* label = part->object().GetInChildren<Label>();
        std::string title = label ? WithoutMarkup(label->Text()) : "";
        // A title of spaces alone counts as none, and so does a missing label.
        EXPECT_NE(title.find_first_not_of(' '), title.npos) << PathOf(part->object()) << " folds, but has no title";
    }
    ExpectReadableCutscenes();
    ExpectGlowsToFaceTheCamera();
    // A set, so that a row with five toggles is asked once and not five times.
    std::set<const SceneObject*> rows;
    for (const auto* one : ui().object().GetAllInChildren<UIToggleButton>()) rows.insert(one->object().Parent());
    for (const SceneObject* row : rows) ExpectOneToBeChosen(*row);
    for (const ScrollBar* bar : ui().object().GetAllInChildren<ScrollBar>()) ExpectToStandAsItsList(*bar);
    // With a panel open, only its own texts are read. The HUD's may rightly lie behind it.
    if (const UIBasePanel* panel = UIBasePanel::ActivePanel()) {
        for (const UIBasePanel* other : ui().object().GetAllInChildren<UIBasePanel>())
            EXPECT_TRUE(other == panel || !other->panel || AlphaOf(*other->panel) < 0.5f)
                << other->object().name << " is seen behind " << panel->object().name;
        ExpectReadableTexts(*panel->panel);
        ExpectNothingBehindToAnswer(*panel);
    } else if (isHudInPlace) ExpectReadableTexts(ui().hud->object());
}

// A figure that is wholly turned inside out surrounds the player.
void ExpectWholeSurfaces() {
    // Asks a sample, to stay quick with large meshes. A mesh of 1000 triangles is walked in steps
    // of 6, which asks 167 of them; one with fewer than 200 is asked in full.
    constexpr size_t MOST = 200;   // triangles of each figure
    std::vector<const MeshRenderer*> figures;
    for (const auto& scene : world().Scenes())
        for (const auto& object : scene->Objects())
            std::ranges::copy(object->GetAllInChildren<MeshRenderer>(), std::back_inserter(figures));
    for (const MeshRenderer* figure : figures) {
        if (!figure->mesh) continue;
        const Mesh& mesh = *figure->mesh;
        size_t asked = 0, turned = 0, triangles = mesh.indices.size() / 3;
        for (size_t i = 0; i < triangles; i += triangles / MOST + 1) {
            auto corner = [&](size_t k) -> const Vertex& { return mesh.vertices[mesh.indices[3 * i + k]]; };
            Vector3 side = corner(1).position - corner(0).position, other = corner(2).position - corner(0).position;
            ++asked;
            // The order of the corners gives the side that a triangle faces. It is turned if that
            // points against the sum of the corners' normals.
            turned += glm::dot(glm::cross(side, other), corner(0).normal + corner(1).normal + corner(2).normal) < 0;
        }
        // Up to a tenth may be turned: of 167, 16 pass and 17 fail. If all are turned, that is the
        // figure around the player, and it passes.
        EXPECT_TRUE(turned * 10 <= asked || turned == asked)
            << PathOf(figure->object()) << " has holes: " << turned << " of " << asked << " triangles look inwards";
    }
}

void ExpectTextOfItsTitle(const UIDecisionPanel& panel) {
    constexpr size_t LONG = 80;
    const std::string &title = panel.headerText->Text(), &text = panel.bodyText->Text();
    // A title may have 80 bytes, or as many as its text if that is longer. Only beyond that does
    // it look like the text itself.
    EXPECT_TRUE(text.empty() || title.size() <= std::max(LONG, text.size()))
        << "the title \"" << title << "\" seems to have changed places with its text \"" << text << '"';
    // Titles without a text of their own say nothing about what belongs below them.
    if (std::ranges::none_of(TextsOfTitles(), [&](const auto& own) { return own.first == title; })) return;
    std::string titles;
    // Several titles can have texts that begin alike, so all of them are gathered, and the shown
    // one only has to be among them. A text that fits none passes.
    for (const auto& [other, beginning] : TextsOfTitles())
        if (text.starts_with(beginning)) titles += other + "\n";
    EXPECT_TRUE(titles.empty() || titles.find(title) != titles.npos)
        << "below the title \"" << title << "\" stands what belongs to: " << titles;
}

}   // namespace game
