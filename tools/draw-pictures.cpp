// Draws the sprites that the tables in content/pictures name, on the pages of a few sheets of masks, and writes down
// where each of them stands:
//
//     draw-pictures TABLES ICONS OUTPUT
//
// ICONS holds an SVG file for each icon. A picture that can't be drawn is reported and becomes a box with a cross.

#include <librsvg/rsvg.h>

#include <atomic>
#include <numbers>
#include <sstream>
#include <thread>

#include "engine/base/Log.h"
#include "engine/system/DataFile.h"
#include "engine/system/Files.h"
#include "engine/system/FilesOfFolders.h"

using namespace engine;
namespace fs = std::filesystem;

namespace {

constexpr int ICON = 144;   // pixels to the side of an icon: enough for the largest lens on a screen of 1440 lines
constexpr int MARGIN = 8;   // empty pixels around each, so that neighbours don't shine in when it is drawn small
constexpr int PAGE = 12 * (ICON + 2 * MARGIN);

// An icon with a sign makes room for the sign at the lower right. These are parts of the picture's side.
constexpr double BESIDE_SIGN = 0.84, SIGN = 0.42, GAP = 0.05;

// What only one kind of world shows lies on a sheet of its own, which the game lets go when the player leaves. The last
// sheet has all other atlases.
struct Sheet {
    std::string name;
    std::string_view atlases;   // how the paths of its atlases begin
};
const Sheet SHEETS[] = {{"beyond", "sprites/atlases/Beyond"},
                        {"dinosaurs", "sprites/atlases/ZizuvidiVuvure"},
                        {"events", "sprites/atlases/LTE_"},
                        {"main", ""}};

const Sheet& SheetOf(std::string_view atlas) {
    return *std::ranges::find_if(SHEETS, [&](const Sheet& sheet) { return atlas.starts_with(sheet.atlases); });
}

// The frame of an icon: a drawing around it, or one out of which the icon is cut.
struct Frame {
    std::string drawing;
    double scale = 1;   // of the icon within it
    bool cut = false;
};

// One thing to draw. Sprites that differ only in colour share it.
struct Drawing {
    std::string icon, frame, sign;
    int turn = 0;   // in degrees, clockwise
    int width = ICON, height = ICON;
    const DataNode* row = nullptr;   // the first that asked for it

    int page = 0, x = 0, y = 0;
    std::vector<uint8_t> mask;
    std::string missing;   // the icon or frame for which there was no file

    auto Key() const { return std::tie(icon, frame, sign, turn, width, height); }
};

struct SpriteRow {
    std::string name, color;
    size_t drawing;
    std::vector<std::string> border, size;
};

struct Atlas {
    std::string path;
    std::vector<SpriteRow> sprites;
};

// Draws one sheet.
class Studio {
public:
    Studio(const Sheet& sheet, fs::path tables, fs::path icons)
        : sheet(sheet), tables(std::move(tables)), icons(std::move(icons)) {}

    void ReadTables();
    void Draw();
    void Arrange();
    // Writes the sheet, and adds its sprites to the list. False if it couldn't.
    bool Write(const fs::path& folder, std::ostream& list) const;

private:
    Atlas& AtlasOf(const std::string& path);
    SpriteRow ReadSprite(const DataNode& row);
    size_t Find(Drawing wanted);
    void Draw(Drawing& drawing) const;
    void Paint(cairo_t* cairo, const std::string& name, Drawing& drawing, double scale, double aside = 0) const;
    bool Render(const std::string& name, cairo_t* cairo, double width, double height) const;

    const Sheet& sheet;
    fs::path tables, icons;
    std::vector<DataFile> files;
    std::map<std::string, Frame> frames;
    std::vector<Atlas> atlases;
    std::vector<Drawing> drawings;
    std::map<std::tuple<std::string, std::string, std::string, int, int, int>, size_t> known;
    int pages = 0;
};

void Studio::ReadTables() {
    std::vector<fs::path> paths;
    for (const auto& entry : fs::directory_iterator(tables)) {
        if (entry.path().extension() == ".txt") paths.push_back(entry.path());
    }
    std::sort(paths.begin(), paths.end());
    std::ranges::copy(FilesOfFolders(tables / "../events", "icons.txt"), std::back_inserter(paths));
    for (const fs::path& path : paths) files.push_back(DataFile::Load(path));
    for (const DataFile& file : files) {
        for (const DataNode& row : file) {
            if (row.Key() == "frame") frames[row.Word(1)] = {row.Word(2), row.Number(3, 1), row.Word(4) == "cut"};
        }
    }
    for (const DataFile& file : files) {
        for (const DataNode& row : file) {
            if (row.Key() == "frame") continue;
            if (row.Key() != "atlas") {
                row.Report("neither \"atlas\" nor \"frame\"");
                continue;
            }
            if (&SheetOf(row.Word(1)) != &sheet) continue;
            Atlas& atlas = AtlasOf(row.Word(1));
            for (const DataNode& sprite : row.Children()) atlas.sprites.push_back(ReadSprite(sprite));
        }
    }
}

// Several tables can add to one atlas.
Atlas& Studio::AtlasOf(const std::string& path) {
    auto found = std::ranges::find(atlases, path, &Atlas::path);
    return found == atlases.end() ? atlases.emplace_back(Atlas{path, {}}) : *found;
}

SpriteRow Studio::ReadSprite(const DataNode& row) {
    SpriteRow sprite{row.Key(), "", 0, {}, {}};
    Drawing drawing;
    drawing.icon = row.Word(1);
    drawing.row = &row;
    for (size_t i = 2; i < row.Size(); ++i) {
        if (row.Word(i).starts_with('#')) {
            sprite.color = row.Word(i);
        } else if (row.Word(i) == "in" && frames.contains(row.Word(i + 1))) {
            drawing.frame = row.Word(++i);
        } else if (row.Word(i) == "with") {
            drawing.sign = row.Word(++i);
        } else if (row.Word(i) == "turned") {
            drawing.turn = row.Int(++i);
        } else {
            row.Report(fmt::format("\"{}\" is neither a colour, \"in\" a frame, \"with\" a sign, nor \"turned\"",
                                   row.Word(i)));
        }
    }
    for (const DataNode& line : row.Children()) {
        std::vector<std::string> numbers;
        for (size_t i = 1; i < line.Size(); ++i) numbers.push_back(line.Word(i));
        if (line.Key() == "border" && numbers.size() == 4) {
            sprite.border = numbers;
        } else if (line.Key() == "size" && numbers.size() == 2) {
            sprite.size = numbers;
            drawing.width = std::clamp(line.Int(1), 1, PAGE / 4) * 2;
            drawing.height = std::clamp(line.Int(2), 1, PAGE / 4) * 2;
        } else {
            line.Report("neither \"border LEFT BOTTOM RIGHT TOP\" nor \"size WIDTH HEIGHT\"");
        }
    }
    sprite.drawing = Find(std::move(drawing));
    return sprite;
}

size_t Studio::Find(Drawing wanted) {
    auto [found, isNew] = known.try_emplace(wanted.Key(), drawings.size());
    if (isNew) drawings.push_back(std::move(wanted));
    return found->second;
}

void Studio::Draw() {
    std::atomic<size_t> next = 0;
    std::vector<std::jthread> threads;
    for (unsigned i = 0; i < std::clamp(std::thread::hardware_concurrency(), 1u, 4u); ++i) {
        threads.emplace_back([&] {
            for (size_t at = next++; at < drawings.size(); at = next++) Draw(drawings[at]);
        });
    }
    threads.clear();
    for (const Drawing& drawing : drawings) {
        if (!drawing.missing.empty()) drawing.row->Report(fmt::format("there is no icon \"{}\"", drawing.missing));
    }
}

void Studio::Draw(Drawing& drawing) const {
    cairo_surface_t* surface = cairo_image_surface_create(CAIRO_FORMAT_ARGB32, drawing.width, drawing.height);
    cairo_t* cairo = cairo_create(surface);
    if (!drawing.frame.empty()) {
        const Frame& frame = frames.at(drawing.frame);
        Paint(cairo, frame.drawing, drawing, 1);
        cairo_set_operator(cairo, frame.cut ? CAIRO_OPERATOR_DEST_OUT : CAIRO_OPERATOR_OVER);
        Paint(cairo, drawing.icon, drawing, frame.scale);
    } else if (!drawing.sign.empty()) {
        Paint(cairo, drawing.icon, drawing, BESIDE_SIGN, (BESIDE_SIGN - 1) / 2);
        cairo_set_operator(cairo, CAIRO_OPERATOR_CLEAR);
        cairo_arc(cairo, drawing.width * (1 - SIGN / 2), drawing.height * (1 - SIGN / 2),
                  drawing.width * (SIGN / 2 + GAP), 0, 2 * std::numbers::pi);
        cairo_fill(cairo);
        cairo_set_operator(cairo, CAIRO_OPERATOR_OVER);
        Paint(cairo, drawing.sign, drawing, SIGN, (1 - SIGN) / 2);
    } else {
        Paint(cairo, drawing.icon, drawing, 1);
    }
    cairo_surface_flush(surface);
    const uint8_t* pixels = cairo_image_surface_get_data(surface);
    int stride = cairo_image_surface_get_stride(surface);
    drawing.mask.resize(size_t(drawing.width) * drawing.height);
    for (int y = 0; y < drawing.height; ++y) {
        for (int x = 0; x < drawing.width; ++x)
            drawing.mask[size_t(y) * drawing.width + x] = pixels[y * stride + x * 4 + 3];
    }
    cairo_destroy(cairo);
    cairo_surface_destroy(surface);
}

// Puts an icon into the picture. `scale` is the icon's part of the picture's side, and `aside` how far it is moved to
// the lower right. Only the icon that the picture is named after is turned.
void Studio::Paint(cairo_t* cairo, const std::string& name, Drawing& drawing, double scale, double aside) const {
    double width = drawing.width * scale, height = drawing.height * scale;
    cairo_surface_t* ink =
        cairo_image_surface_create(CAIRO_FORMAT_ARGB32, int(std::ceil(width)), int(std::ceil(height)));
    cairo_t* pen = cairo_create(ink);
    if (!Render(name, pen, width, height)) drawing.missing = name;
    cairo_destroy(pen);

    // White is no ink: it leaves holes.
    cairo_surface_flush(ink);
    uint8_t* pixels = cairo_image_surface_get_data(ink);
    size_t size = size_t(cairo_image_surface_get_stride(ink)) * size_t(cairo_image_surface_get_height(ink));
    for (uint8_t* pixel = pixels; pixel < pixels + size; pixel += 4) {   // blue, green, red, opacity
        pixel[3] -= pixel[0];
        pixel[0] = pixel[1] = pixel[2] = 0;
    }
    cairo_surface_mark_dirty(ink);

    cairo_save(cairo);
    cairo_translate(cairo, drawing.width * (0.5 + aside), drawing.height * (0.5 + aside));
    if (name == drawing.icon) cairo_rotate(cairo, drawing.turn * std::numbers::pi / 180);
    cairo_set_source_surface(cairo, ink, -width / 2, -height / 2);
    cairo_paint(cairo);
    cairo_restore(cairo);
    cairo_surface_destroy(ink);
}

// Draws an icon, or one of our own drawings ("drawings/NAME"). False if there is none, and a box with a cross instead.
bool Studio::Render(const std::string& name, cairo_t* cairo, double width, double height) const {
    fs::path file = (name.starts_with("drawings/") ? tables : icons) / (name + ".svg");
    RsvgRectangle place{0, 0, width, height};
    RsvgHandle* image = rsvg_handle_new_from_file(file.c_str(), nullptr);
    bool isDrawn = image && rsvg_handle_render_document(image, cairo, &place, nullptr);
    if (image) g_object_unref(image);
    if (isDrawn) return true;
    cairo_set_line_width(cairo, width / 16);
    cairo_rectangle(cairo, width * 0.1, height * 0.1, width * 0.8, height * 0.8);
    cairo_move_to(cairo, width * 0.1, height * 0.1);
    cairo_line_to(cairo, width * 0.9, height * 0.9);
    cairo_move_to(cairo, width * 0.9, height * 0.1);
    cairo_line_to(cairo, width * 0.1, height * 0.9);
    cairo_stroke(cairo);
    return false;
}

// Puts the drawings in rows, the highest first.
void Studio::Arrange() {
    std::vector<Drawing*> order;
    for (Drawing& drawing : drawings) order.push_back(&drawing);
    std::stable_sort(order.begin(), order.end(), [](auto* a, auto* b) { return a->height > b->height; });
    int x = PAGE, y = PAGE, rowHeight = 0;
    for (Drawing* drawing : order) {
        if (x + drawing->width + 2 * MARGIN > PAGE) {
            x = 0;
            y += rowHeight;
            rowHeight = drawing->height + 2 * MARGIN;
        }
        if (y + rowHeight > PAGE) {
            ++pages;
            x = y = 0;
            rowHeight = drawing->height + 2 * MARGIN;
        }
        drawing->page = pages - 1;
        drawing->x = x + MARGIN;
        drawing->y = y + MARGIN;
        x += drawing->width + 2 * MARGIN;
    }
}

bool Studio::Write(const fs::path& folder, std::ostream& list) const {
    std::string masks(size_t(pages) * PAGE * PAGE, '\0');
    for (const Drawing& drawing : drawings) {
        for (int y = 0; y < drawing.height; ++y) {
            size_t row = (size_t(drawing.page) * PAGE + size_t(drawing.y + y)) * PAGE + size_t(drawing.x);
            std::copy_n(&drawing.mask[size_t(y) * drawing.width], drawing.width, &masks[row]);
        }
    }
    list << fmt::format("sheet {} {} {}\n", sheet.name, PAGE, pages);
    for (const Atlas& atlas : atlases) {
        list << fmt::format("atlas \"{}\"\n", atlas.path);
        for (const SpriteRow& sprite : atlas.sprites) {
            const Drawing& drawing = drawings[sprite.drawing];
            list << fmt::format("\t\"{}\" {} {} {} {} {}", sprite.name, drawing.page, drawing.x, drawing.y,
                                drawing.width, drawing.height);
            list << (sprite.color.empty() ? "" : " " + sprite.color) << '\n';
            if (!drawing.missing.empty()) list << fmt::format("\t\tmissing \"{}\"\n", drawing.missing);
            if (!sprite.size.empty()) list << fmt::format("\t\tsize {}\n", fmt::join(sprite.size, " "));
            if (!sprite.border.empty()) list << fmt::format("\t\tborder {}\n", fmt::join(sprite.border, " "));
        }
    }
    return WriteFile(folder / (sheet.name + ".gray"), masks);
}

}   // namespace

int main(int count, char** arguments) {
    if (count != 4) {
        fmt::print(stderr, "draw-pictures TABLES ICONS OUTPUT\n");
        return 2;
    }
    fs::path folder = arguments[3];
    fs::create_directories(folder);
    std::ostringstream list;
    for (const Sheet& sheet : SHEETS) {
        Studio studio(sheet, arguments[1], arguments[2]);
        studio.ReadTables();
        studio.Draw();
        studio.Arrange();
        if (!studio.Write(folder, list)) return 1;
    }
    return WriteFile(folder / "sprites.txt", list.str()) ? 0 : 1;
}
