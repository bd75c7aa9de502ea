#include "presentation/PlanetMap.h"

#include <atomic>
#include <future>
#include <thread>

#include "engine/base/Random.h"
#include "engine/base/Vector.h"
#include "engine/render/Window.h"
#include "engine/system/ContentFolder.h"
#include "engine/system/DataFile.h"

using namespace engine;

namespace game {

namespace {

constexpr int WIDTH = 1024, HEIGHT = 512;
using Layer = std::vector<float>;

// Noise on the sphere, in waves of several sizes; about 0.5 in the middle.
float Noise(Vector3 p, float size, int octaves, float seed) {
    float sum = 0, weight = 0.5f, most = 0;
    for (int i = 0; i < octaves; ++i) {
        Vector3 q = p * size + seed;
        sum += weight * PerlinNoise(q.x, q.y, q.z);
        most += weight;
        weight *= 0.5f;
        size *= 2.03f;
        seed += 19;
    }
    return sum / most;
}

// Returns a layer that is 1 on land, where an odd number of coasts lies around a place.
Layer DrawCoasts() {
    Layer land(WIDTH * HEIGHT);
    for (const DataNode& coast : DataFile::Load(ContentFolder() / "earth.txt")) {
        std::vector<Vector2> corners;
        for (size_t i = 1; i + 1 < coast.Size(); i += 2) {
            corners.push_back(
                {float((coast.Number(i) + 1800) / 3600 * WIDTH), float((900 - coast.Number(i + 1)) / 1800 * HEIGHT)});
        }
        for (int y = 0; y < HEIGHT; ++y) {
            std::vector<float> crossings;
            for (size_t i = 0; i < corners.size(); ++i) {
                Vector2 a = corners[i], b = corners[(i + 1) % corners.size()];
                float middle = float(y) + 0.5f;
                if ((a.y <= middle) != (b.y <= middle))
                    crossings.push_back(a.x + (b.x - a.x) * (middle - a.y) / (b.y - a.y));
            }
            std::ranges::sort(crossings);
            for (size_t i = 0; i + 1 < crossings.size(); i += 2) {
                int end = int(std::ceil(crossings[i + 1] - 0.5f));
                for (int x = int(std::ceil(crossings[i] - 0.5f)); x < end; ++x)
                    land[size_t(y * WIDTH + (x + WIDTH) % WIDTH)] = 1;
            }
        }
    }
    return land;
}

// Replaces each pixel by the mean of the pixels around it, from west to east and from north to south.
Layer Soften(const Layer& layer, int reach) {
    auto pass = [&](const Layer& from, int stepX, int stepY) {
        Layer to(from.size());
        for (int y = 0; y < HEIGHT; ++y) {
            for (int x = 0; x < WIDTH; ++x) {
                float sum = 0;
                for (int i = -reach; i <= reach; ++i) {
                    int column = (x + i * stepX + WIDTH) % WIDTH, row = std::clamp(y + i * stepY, 0, HEIGHT - 1);
                    sum += from[size_t(row * WIDTH + column)];
                }
                to[size_t(y * WIDTH + x)] = sum / float(2 * reach + 1);
            }
        }
        return to;
    };
    return pass(pass(layer, 1, 0), 0, 1);
}

float LatitudeOf(int row) { return (0.5f - (float(row) + 0.5f) / HEIGHT) * 3.14159265f; }

// Fills a texture: `ask` returns the four values of a place on a ball of radius 1. Several threads call `ask` at a
// time.
template <class Ask>
std::vector<uint8_t> Fill(Ask ask) {
    std::vector<uint8_t> pixels(WIDTH * HEIGHT * 4);
    auto fillRow = [&](int y) {
        float latitude = LatitudeOf(y);
        for (int x = 0; x < WIDTH; ++x) {
            float longitude = (float(x) + 0.5f) / WIDTH * 6.2831853f;
            Vector3 place(std::cos(latitude) * std::cos(longitude), std::sin(latitude),
                          std::cos(latitude) * std::sin(longitude));
            size_t at = size_t(y * WIDTH + x);
            std::array<float, 4> values = ask(place, at);
            for (size_t i = 0; i < 4; ++i) pixels[at * 4 + i] = uint8_t(std::clamp(values[i], 0.f, 1.f) * 255);
        }
    };
    std::atomic<int> next = 0;
    std::vector<std::future<void>> hands;
    for (unsigned i = 0; i < std::max(std::thread::hardware_concurrency(), 1u); ++i) {
        hands.push_back(std::async(std::launch::async, [&] {
            for (int row = next++; row < HEIGHT; row = next++) fillRow(row);
        }));
    }
    for (std::future<void>& hand : hands) hand.get();
    return pixels;
}

std::vector<uint8_t> DrawEarth() {
    Layer coasts = DrawCoasts(), near = Soften(coasts, 1), far = Soften(coasts, 9);
    return Fill([&](const Vector3& place, size_t at) {
        float rough = Noise(place, 5, 5, 3);
        // The coast lies at a height of 0.5; mountains rise inland.
        float today = 0.32f + 0.36f * near[at] + (far[at] - 0.5f) * 0.14f;
        if (near[at] > 0) today += near[at] * std::max(0.f, Noise(place, 7, 4, 71) - 0.5f);
        // Long ago there was one great continent, torn by its coasts.
        float together = glm::dot(place, glm::normalize(Vector3(-0.5f, 0.15f, 0.85f)));
        float ancient =
            0.36f + 0.2f * glm::smoothstep(-0.1f, 0.9f, together) + (Noise(place, 2.4f, 6, 11) - 0.5f) * 0.95f;
        float clouds = Noise(Vector3(place.x, place.y * 2.2f, place.z) + rough * 0.25f, 3.2f, 5, 41) * 1.7f - 0.37f;
        return std::array{today, ancient, rough * 1.5f - 0.25f, clouds};
    });
}

struct Crater {
    Vector3 middle;
    float radius;
    bool isYoung;   // bright dust lies around a young crater

    float Reach() const { return isYoung ? 5 : 1.5f; }   // how far the crater changes the ground, in radii

    // How much the crater adds to the brightness of a place.
    float At(const Vector3& place) const {
        Vector3 way = (place - middle) / radius;
        if (glm::dot(way, way) > Reach() * Reach()) return 0;
        // No crater's wall is quite round, nor of one height.
        float wall = PerlinNoise(way.x * 2.2f + middle.y * 40, way.y * 2.2f + way.z * 1.7f);
        float distance = glm::length(way) + (wall - 0.5f) * 0.22f;
        float rim = std::exp(-22 * (distance - 1) * (distance - 1)) * (0.4f + 1.2f * wall);
        float floor = glm::smoothstep(1.f, 0.75f, distance);
        float dust = isYoung && distance > 1 ? 0.22f * (1 - distance / Reach()) : 0;
        return 0.08f * rim - 0.06f * floor + dust * PerlinNoise(glm::dot(place - middle, {70, 40, 55}));
    }
};

std::vector<Crater> MakeCraters() {
    constexpr int COUNT = 420;
    Random random(4);
    std::vector<Crater> craters;
    while (craters.size() < COUNT) {
        Vector3 middle(random.Range(-1.0, 1.0), random.Range(-1.0, 1.0), random.Range(-1.0, 1.0));
        if (glm::length(middle) > 1 || glm::length(middle) < 0.1f) continue;
        // Many craters are small, and few are large.
        auto radius = float(0.018 / std::pow(0.04 + random.Value(), 0.6));
        craters.push_back({glm::normalize(middle), radius, random.Chance(0.04)});
    }
    return craters;
}

// Draws dark plains on the side that looks at the earth, and craters all over.
std::vector<uint8_t> DrawMoon() {
    std::vector<Crater> craters = MakeCraters();
    std::vector<std::vector<const Crater*>> inRow(HEIGHT);
    for (int row = 0; row < HEIGHT; ++row) {
        for (const Crater& crater : craters) {
            float away = std::abs(std::sin(LatitudeOf(row)) - crater.middle.y);
            if (away <= crater.radius * crater.Reach()) inRow[size_t(row)].push_back(&crater);
        }
    }
    return Fill([&](const Vector3& place, size_t at) {
        float plains = glm::smoothstep(0.49f, 0.56f, Noise(place, 1.7f, 5, 8)) * glm::smoothstep(-0.3f, 0.4f, place.z);
        float relief = (Noise(place, 9, 5, 23) - 0.5f) * 0.4f;
        for (const Crater* crater : inRow[at / WIDTH]) relief += crater->At(place) * (1 - 0.5f * plains);
        float height = 0.78f - 0.4f * plains + relief;
        return std::array{height, height, 0.5f + 1.5f * relief, 0.f};
    });
}

std::shared_ptr<const Texture> InBackground(std::vector<uint8_t> (*draw)()) {
    // Without a window the map is drawn only if somebody reads it.
    auto how = Window::Current() ? std::launch::async : std::launch::deferred;
    auto drawn = std::async(how, draw).share();
    auto texture =
        std::make_shared<Texture>(WIDTH, HEIGHT, PixelFormat::Color, 1, [drawn](int) { return drawn.get(); });
    texture->repeats = true;
    return texture;
}

}   // namespace

std::shared_ptr<const Texture> EarthMap() {
    static const std::shared_ptr<const Texture> map = InBackground(DrawEarth);
    return map;
}

std::shared_ptr<const Texture> MoonMap() {
    static const std::shared_ptr<const Texture> map = InBackground(DrawMoon);
    return map;
}

}   // namespace game
