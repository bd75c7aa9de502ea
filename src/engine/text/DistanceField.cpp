#include "engine/text/DistanceField.h"

namespace engine {

namespace {

struct Crossing {
    float x;
    int turn;
};

// Which pixels lie inside: along the middle of each row, every edge that it crosses turns the winding up or down.
void MarkInside(std::span<const FontFace::Edge> edges, int width, int height, std::vector<uint8_t>& inside) {
    std::vector<std::vector<Crossing>> rows(height);
    for (const FontFace::Edge& edge : edges) {
        bool rises = edge.to.y > edge.from.y;
        const Vector2 &low = rises ? edge.from : edge.to, &high = rises ? edge.to : edge.from;
        int first = std::max(int(std::ceil(low.y - 0.5f)), 0), end = std::min(int(std::ceil(high.y - 0.5f)), height);
        for (int y = first; y < end; ++y) {
            float x = low.x + (high.x - low.x) * (float(y) + 0.5f - low.y) / (high.y - low.y);
            rows[y].push_back({x, rises ? 1 : -1});
        }
    }
    for (int y = 0; y < height; ++y) {
        std::vector<Crossing>& row = rows[y];
        std::sort(row.begin(), row.end(), [](const Crossing& a, const Crossing& b) { return a.x < b.x; });
        int winding = 0;
        size_t next = 0;
        for (int x = 0; x < width; ++x) {
            for (; next < row.size() && row[next].x <= float(x) + 0.5f; ++next) winding += row[next].turn;
            inside[y * width + x] = winding != 0;
        }
    }
}

}   // namespace

std::vector<uint8_t> DistanceField(std::span<const FontFace::Edge> edges, int width, int height, float depth) {
    // The squared distance of each pixel. An edge only changes the pixels around it.
    std::vector<float> nearest(size_t(width) * height, depth * depth);
    for (const FontFace::Edge edge : edges) {
        Vector2 low = glm::min(edge.from, edge.to) - depth, high = glm::max(edge.from, edge.to) + depth;
        int left = std::max(int(low.x), 0), right = std::min(int(high.x) + 1, width);
        int bottom = std::max(int(low.y), 0), top = std::min(int(high.y) + 1, height);
        Vector2 along = edge.to - edge.from;
        float scale = 1 / glm::dot(along, along);
        for (int y = bottom; y < top; ++y) {
            float dy = float(y) + 0.5f - edge.from.y;
            float* row = &nearest[size_t(y) * width];
            for (int x = left; x < right; ++x) {
                float dx = float(x) + 0.5f - edge.from.x;
                float t = std::min(std::max((dx * along.x + dy * along.y) * scale, 0.0f), 1.0f);
                float offX = dx - t * along.x, offY = dy - t * along.y;
                row[x] = std::min(row[x], offX * offX + offY * offY);
            }
        }
    }

    std::vector<uint8_t> inside(nearest.size());
    MarkInside(edges, width, height, inside);

    std::vector<uint8_t> pixels(nearest.size());
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            size_t from = size_t(y) * width + x;
            float distance = std::sqrt(nearest[from]) / depth * (inside[from] ? 1 : -1);
            pixels[size_t(height - 1 - y) * width + x] = uint8_t(128 + 127.5f * distance);
        }
    }
    return pixels;
}

}   // namespace engine
