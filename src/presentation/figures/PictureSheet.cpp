#include "presentation/figures/PictureSheet.h"

#include "engine/render/Camera.h"
#include "engine/render/Texture.h"

using namespace engine;

namespace game {

namespace {

// The texture is cut into pages, and each page into places of one size. An empty page can be cut anew.
constexpr int SIZE = 2048, PAGE = 512, IN_ROW = SIZE / PAGE;

struct Page {
    int pixels = 0;   // of a place
    std::vector<bool> isTaken;
    size_t count = 0;   // of places that are taken
};
std::array<Page, IN_ROW * IN_ROW>& Pages() {
    static std::array<Page, IN_ROW * IN_ROW>& pages = *new std::array<Page, IN_ROW * IN_ROW>;   // scenes may end later
    return pages;
}

// A page with room for a picture of this size; an empty one only if there is no other.
Page* FindRoom(int pixels) {
    Page* empty = nullptr;
    for (Page& page : Pages()) {
        if (page.count == 0) empty = &page;
        else if (page.pixels == pixels && page.count < page.isTaken.size()) return &page;
    }
    return empty;
}

}   // namespace

PictureSheet::Place::~Place() {
    Pages()[page].isTaken[index] = false;
    --Pages()[page].count;
}

int PictureSheet::Place::Pixels() const { return Pages()[page].pixels; }

Rect PictureSheet::Place::Uv() const {
    int pixels = Pixels(), inRow = PAGE / pixels;
    glm::ivec2 corner(int(page) % IN_ROW * PAGE + int(index) % inRow * pixels,
                      int(page) / IN_ROW * PAGE + int(index) / inRow * pixels);
    return Rect::Of(Vector2(corner) / float(SIZE), Vector2(pixels) / float(SIZE));
}

void PictureSheet::Place::GiveTo(Camera& camera) const {
    Rect uv = Uv();
    camera.target = Picture();
    camera.area = {{uv.min.x, 1 - uv.max.y}, {uv.max.x, 1 - uv.min.y}};
    camera.keepsRest = true;
}

std::shared_ptr<const PictureSheet::Place> PictureSheet::Take(float wanted) {
    int pixels = LEAST;
    while (float(pixels) < wanted && pixels < MOST) pixels *= 2;
    Page* page = FindRoom(pixels);
    if (!page) OnFull.Raise(), page = FindRoom(pixels);
    if (!page) return nullptr;
    if (page->count == 0) {
        page->pixels = pixels;
        page->isTaken.assign(size_t(PAGE / pixels) * size_t(PAGE / pixels), false);
    }
    auto free = std::ranges::find(page->isTaken, false);
    *free = true;
    ++page->count;
    return std::make_shared<const Place>(size_t(page - Pages().data()), size_t(free - page->isTaken.begin()));
}

const std::shared_ptr<Texture>& PictureSheet::Picture() {
    static const auto& picture = *new auto(std::make_shared<Texture>(SIZE, SIZE, PixelFormat::Paint));
    return picture;
}

}   // namespace game
