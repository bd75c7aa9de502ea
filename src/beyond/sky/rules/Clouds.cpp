/*
 * Scatters the specks of a cloud after a recipe, and works out the glow of the Milky Way.
 * ScatterCloud asks a Scatterer for specks one by one; each is placed by the recipe's form, may be
 * dropped in a hole, is then shifted by currents, and gets its size and colour. One generator,
 * seeded from the recipe, feeds these steps, so an added or removed draw changes the specks after
 * it. GalacticGlow draws nothing at random, but shares the noise in Clumps.
 */
#include "beyond/sky/rules/Clouds.h"

#include "core/Geometry.h"
#include "engine/base/RandomPlaces.h"

using namespace engine;

namespace game {

namespace {

using Form = CloudRecipe::Form;

// The place of a speck. `outwards` is 0 at the middle or the start, and 1 at the edge.
struct Spot {
    Vector3 place;
    float outwards;
};

float Noise(const Vector3& place) { return PerlinNoise(place.x + 31, place.y + 17, place.z + 53); }

// Each octave is finer by 2.1 and weaker by 0.6. With noise from 0 to 1, two octaves stay within
// 0.5 * 1.6 = 0.8 of 0.
float Clumps(const Vector3& place, int octaves) {
    float sum = 0, weight = 1, scale = 1;
    for (int i = 0; i < octaves; ++i, weight *= 0.6f, scale *= 2.1f) sum += weight * (Noise(place * scale) - 0.5f);
    return sum;
}

class Scatterer {
public:
    explicit Scatterer(const CloudRecipe& recipe) : recipe(recipe), dice(recipe.seed) {
        if (recipe.form == Form::Web) SpinWeb();
    }

    std::optional<Speck> Next() {
        auto [place, outwards] = NextSpot();
        auto own = float(recipe.seed % 97);
        // A higher `holes` raises the bar that the noise must clear: 0.1 puts it at -0.25, 1 at
        // 0.2. The bell blurs the rims. Testing before the currents act lets these bend the holes
        // as well.
        if (recipe.holes > 0 &&
            Clumps(place * recipe.holeScale + own, 2) + 0.1f * Bell() < 0.5f * (recipe.holes - 0.6f))
            return std::nullopt;
        if (recipe.wisp > 0) {
            Vector3 at = place * recipe.wispScale;
            // Offsets 11 and 23 give each axis noise of its own. Neighbours get similar shifts, so
            // the cloud is drawn into strands, not blurred.
            place += Vector3(Clumps(at, 2), Clumps(at + 11.f, 2), Clumps(at + 23.f, 2)) * (2 * recipe.wisp);
        }
        // Only a few specks are large and bright.
        float rare = Even() * Even();
        Color color = Mix(recipe.inner, recipe.outer, std::clamp(outwards + 0.12f * Bell(), 0.f, 1.f));
        // Two even draws multiply to 0.25 on average, so the mean size stays 0.65 + 1.4 * 0.25 = 1
        // times the recipe's.
        return Speck{place, recipe.size * (0.65f + 1.4f * rare), color.Faded(0.45f + 0.55f * Even())};
    }

private:
    float Even() { return float(dice.Value()); }
    float Bell() { return (Even() + Even() + Even() - 1.5f) * 2; }   // always within 3 of 0
    Vector3 Blur() { return {Bell(), Bell(), Bell()}; }
    // The tiny addend keeps a draw of exactly 0 from being normalized, which would divide by 0.
    Vector3 Direction() { return glm::normalize(RandomWithinOne<Vector3>(dice) + 1e-6f); }
    static Vector3 Around(float angle) { return AngleUtil::Vec2ToXZ(AngleUtil::CircleCoordsRad(angle)); }
    Vector3 AnyWayAround() { return Around(Even() * AngleUtil::TwoPi); }
    static Spot FromMiddle(const Vector3& place) { return {place, 2 * glm::length(place)}; }

    Spot NextSpot() {
        float part = Even(), thick = recipe.thick;
        switch (recipe.form) {
            case Form::Ball: return FromMiddle(Blur() * 0.15f);
            case Form::Core: return FromMiddle(Direction() * (0.5f * part * (0.25f + 0.75f * part * Even())));
            case Form::Fill: return FromMiddle(RandomWithinOne<Vector3>(dice) * 0.5f);
            case Form::Shell: return {Direction() * (0.5f - thick * (1 - part)), part};
            case Form::Ring: {
                Vector3 off = Blur() * (thick / 2);
                return {AnyWayAround() * (0.5f - thick + off.x) + Vector3(0, off.y, 0), 0.5f + off.x / thick * 0.7f};
            }
            case Form::Disc:
                return {AnyWayAround() * (0.5f * std::pow(part, 0.7f)) + Vector3(0, Bell() * thick / 2, 0), part};
            case Form::Arm: return OnArm(part);
            case Form::Cone: return {Vector3(0, 0.5f * part, 0) + Blur() * (thick * (0.08f + part) / 2), part};
            case Form::Lobes: {
                float height = 0.5f * part * (dice.Chance(0.5) ? 1 : -1);
                return {AnyWayAround() * (thick * std::sqrt(part * (2 - 1.15f * part))) + Vector3(0, height, 0), part};
            }
            case Form::Path: return OnPath(part);
            case Form::Web: return OnWeb(part);
        }
        return {};
    }

    // The spiral matches those of the galaxy's shader and of the star file.
    Spot OnArm(float part) {
        constexpr float BAR = 0.2f, PITCH = 14;
        float radius = glm::mix(recipe.from, recipe.to, part);
        // A logarithmic spiral: the angle is 0 at radius 0.2 and ln 2 / tan 14°, about 2.78, at
        // 0.4. Halving the radius fits a galaxy of radius 1 into the unit cloud.
        Vector3 middle = Around(std::log(radius / BAR) / std::tan(glm::radians(PITCH))) * (radius / 2);
        return {middle + Blur() * Vector3(1, 0.25f, 1) * (recipe.thick / 2), part};
    }

    Spot OnPath(float part) {
        if (recipe.via.size() < 2) return {};
        float steps = part * float(recipe.via.size() - 1);
        // The cap matters at part 1: with 4 points `steps` is 3, and step 2 mixed fully still ends
        // at the last point.
        auto step = std::min(size_t(steps), recipe.via.size() - 2);
        Vector4 at = glm::mix(recipe.via[step], recipe.via[step + 1], steps - float(step));
        return {Vector3(at) + RandomWithinOne<Vector3>(dice) * at.w, part};
    }

    // A web of knots, each with threads to its nearest neighbours.
    void SpinWeb() {
        constexpr size_t NEIGHBOURS = 3;
        // A `thick` of 0.25 gives 32 knots. There are at least 4, since the sort below needs a
        // knot and its 3 neighbours.
        std::vector<Vector3> knots(std::max(size_t(0.5f / std::pow(recipe.thick, 3.f)), NEIGHBOURS + 1));
        for (Vector3& knot : knots) knot = RandomWithinOne<Vector3>(dice) * 0.5f;
        std::vector<Vector3> near = knots;
        for (const Vector3& knot : knots) {
            std::ranges::partial_sort(near, near.begin() + NEIGHBOURS + 1, {},
                                      [&](const Vector3& other) { return glm::dot(other - knot, other - knot); });
            // Index 0 is the knot itself, at distance 0.
            for (size_t i = 1; i <= NEIGHBOURS; ++i) threads.emplace_back(knot, near[i]);
        }
    }

    Spot OnWeb(float part) {
        auto [from, to] = dice.Pick(threads);
        float along = part * part;
        // Colours reach the edge a quarter of the way in from either knot; Next clamps what is
        // above 1.
        return {glm::mix(from, to, along) + Blur() * (recipe.thick * 0.035f), std::min(along, 1 - along) * 4};
    }

    const CloudRecipe& recipe;
    Random dice;
    std::vector<std::pair<Vector3, Vector3>> threads;
};

}   // namespace

std::optional<Form> CloudRecipe::FormNamed(std::string_view name) {
    // The order has to match that of Form, because the index is cast to it.
    static constexpr std::array NAMES = {"ball", "core", "fill",  "shell", "ring", "disc",
                                         "arm",  "cone", "lobes", "path",  "web"};
    auto found = std::ranges::find(NAMES, name);
    return found == NAMES.end() ? std::nullopt : std::optional(Form(found - NAMES.begin()));
}

std::vector<Speck> ScatterCloud(const CloudRecipe& recipe) {
    constexpr int MOST_TRIES_FOR_EACH = 8;
    Scatterer scatterer(recipe);
    std::vector<Speck> specks;
    // Holes can use up the tries, so fewer specks than `count` may come back.
    for (int tries = recipe.count * MOST_TRIES_FOR_EACH; tries > 0 && std::ssize(specks) < recipe.count; --tries) {
        if (std::optional<Speck> speck = scatterer.Next()) specks.push_back(*speck);
    }
    return specks;
}

Color GalacticGlow(float longitude, float latitude) {
    auto bell = [](float away, float width) { return std::exp(-away * away / (width * width)); };
    Vector3 way = AngleUtil::SphericalCoordsRad(glm::radians(longitude), glm::radians(latitude));
    // Longitude isn't wrapped, so it has to come as -180 to 180: 350 would count as far from the
    // middle.
    float bulge = bell(longitude, 24) * bell(latitude, 11), inner = bell(longitude, 85);
    float light = (0.34f + 0.4f * inner) * bell(latitude, 6 + 3 * inner) + 0.17f * bell(latitude, 16) + 0.6f * bulge;
    light *= std::max(0.8f + 1.1f * Clumps(way * 7.f, 3), 0.15f);
    // Dust darkens the middle of the band, and reaches out of it in tongues.
    float lane = bell(latitude - 0.5f - 7 * Clumps(way * 5.f + 9.f, 3), 2.2f + 1.6f * inner);
    // Dust takes at most 0.92 of the light.
    light *= 1 - lane * std::clamp(0.35f + 0.4f * inner + Clumps(way * 12.f + 4.f, 2), 0.f, 0.92f);
    return Mix(Color::Hex(0x8a9cf0), Color::Hex(0xffd6ae), std::min(0.35f * inner + bulge, 1.f))
        .WithAlpha(std::min(light, 1.f));
}

}   // namespace game
