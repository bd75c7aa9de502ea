#include "events/extinct/GlobePainter.h"

#include "presentation/PlanetMap.h"

using namespace engine;

namespace game {

namespace {

constexpr Color ICE = Color::Hex(0xeef6fa), LAVA = Color::Hex(0xff6a1e, 0);   // a lower alpha lets the lava glow more

// `place` is a pixel of the planet's map, and `latitude` is 1 at the poles.
Color GroundAt(const GlobeLook& look, const uint8_t* place, float latitude) {
    using glm::smoothstep;
    // The map has the heights of today's continents and of the single continent before them, which sinks as today's
    // rise.
    float height = std::max(float(place[1]) / 255 - 0.25f * look.apart * look.apart,
                            float(place[0]) / 255 - 0.42f * (1 - look.apart)) -
                   look.seaLevel;
    float rough = float(place[2]) / 255, land = smoothstep(0.495f, 0.505f, height);
    Color color = look.sea.Times(0.7f + 0.6f * smoothstep(0.3f, 0.5f, height));
    if (land > 0) {
        Color ground = Mix(look.wild, look.dry, smoothstep(0.45f, 0.7f, rough + (height - 0.55f)));
        color = Mix(color, ground.Times(0.75f + 0.5f * rough), land);
    }
    if (look.ice > 0)
        color = Mix(color, ICE, smoothstep(1 - look.ice, 1.03f - look.ice, latitude + (rough - 0.5f) * 0.3f));
    if (look.lava > 0)
        color = Mix(color, LAVA, land * (1 - smoothstep(0.f, 0.09f * look.lava, std::abs(rough - 0.5f))));
    return color;
}

}   // namespace

std::shared_ptr<const Texture> PaintGlobe(const GlobeLook& look) {
    std::shared_ptr<const Texture> map = EarthMap();
    auto paint = [look, map](int) {
        std::vector<uint8_t> pixels(size_t(map->Width() * map->Height() * 4));
        uint8_t* pixel = pixels.data();
        for (int y = 0; y < map->Height(); ++y) {
            float latitude = std::abs(2 * (float(y) + 0.5f) / float(map->Height()) - 1);
            for (int x = 0; x < map->Width(); ++x, pixel += 4) {
                uint32_t packed = GroundAt(look, map->Pixel(x, y), latitude).Packed();
                std::memcpy(pixel, &packed, 4);
            }
        }
        return pixels;
    };
    auto texture = std::make_shared<Texture>(map->Width(), map->Height(), PixelFormat::Color, 1, paint);
    texture->repeats = true;
    return texture;
}

}   // namespace game
