#include "beyond/constellations/Constellation_DetailUI.h"

#include "beyond/rules/Constellations.h"
#include "beyond/rules/StarDatabase.h"
#include "beyond/starbox/Stars.h"
#include "items/ItemInfo.h"
#include "presentation/figures/UIModelPreview.h"
#include "text/LocalizedCase.h"
#include "text/LocalizedUiText.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game::Constellation_DetailUI {

using LocalizedUiText::Format;
using LocalizedUiText::Get;

Tints TintsOf(std::string_view spectralType) {
    constexpr auto tint = [](uint32_t color, int opacity = 255) { return Color::Hex(color, float(opacity) / 255); };
    constexpr Color GLOWING_DEPTH = tint(0x005057), EDGE = tint(0xffa975), DIM = tint(0x8c0007, 99);
    switch (spectralType.empty() ? 'G' : spectralType.front()) {
        case 'O': return {GLOWING_DEPTH, tint(0x1caaff, 54), tint(0x007fff, 89), tint(0x003857)};
        case 'B': return {GLOWING_DEPTH, tint(0x1caaff, 54), tint(0x007fff, 161), tint(0x003857)};
        case 'A': return {GLOWING_DEPTH, tint(0xcbf9ff, 224), WHITE, WHITE};
        case 'F': return {tint(0x484848), tint(0xe1feff), tint(0xffcd14), EDGE};
        case 'K': return {tint(0x5b0000), tint(0xa60a00, 91), tint(0xc55214, 164), EDGE};
        case 'M': return {tint(0x351010), DIM, tint(0xff0b00), EDGE};
        case 'L': return {tint(0xff7d4d), DIM, DIM, CLEAR};
        case 'T': return {tint(0xff3800), DIM, DIM, CLEAR};
        default: return {tint(0x411000), tint(0xc53800, 49), tint(0xffcd14), EDGE};
    }
}

std::string SpectralTypeOf(const StarData& star, float colorIndex) {
    if (!star.spectralType.empty()) return star.spectralType;
    // The colour index at which each class ends, the hottest first.
    constexpr std::pair<float, const char*> CLASSES[] = {
        {-0.02f, "B"}, {0.3f, "A"}, {0.58f, "F"}, {0.81f, "G"}, {1.4f, "K"}};
    auto found = std::ranges::find_if(CLASSES, [&](auto& each) { return colorIndex < each.first; });
    return found == std::end(CLASSES) ? "M" : found->second;
}

static SceneObject& AddSphere(SceneObject& stage, const Tints& tints) {
    SceneObject& sphere = AddStarSphere(stage, WHITE, 1, "tinted star");
    for (size_t i = 0; i < tints.size(); ++i)
        sphere.Get<MeshRenderer>()->overrides.Set(fmt::format("_TintColor{}", i + 1), tints[i]);
    return sphere;
}

static SceneObject& AddStar(SceneObject& parent, const Tints& tints) {
    constexpr float SIZE = 96;
    SceneObject& room = AddRect(parent, "star").object();
    room.Add<LayoutElement>().SetPreferredHeight(SIZE + 48);
    Image& glow = AddRect(room, "glow").PlaceAt(CENTER, {0, 0}, Vector2(SIZE * 0.8f)).object().Add<Image>();
    Color light = tints[2].WithAlpha(1);
    glow.SetStyle({.top = light, .bottom = light, .radius = SIZE, .glow = light, .glowWidth = 36});
    AddModelPreview(room, Vector2(SIZE),
                    {"star", [tints](SceneObject& stage) -> SceneObject& { return AddSphere(stage, tints); }});
    return room;
}

static std::string Facts(const StarData& star, float magnitude, const ItemInfo& constellation) {
    std::vector<std::string> lines = {Format("s_star_in", constellation.DisplayName())};
    if (*star.CompanionTerm()) lines.push_back(Get(star.CompanionTerm()));
    lines.push_back(Format("s_star_magnitude", FormatNumber(magnitude, "0.0")));
    if (!star.distance.empty()) lines.push_back(Format("s_distance_ly", star.distance));
    if (!star.solarMass.empty()) lines.push_back(Format("s_solar_mass", star.solarMass));
    else if (!star.starRadius.empty()) lines.push_back(Format("s_solar_radius", star.starRadius));
    return fmt::to_string(fmt::join(lines, "\n"));
}

void Show(const ItemInfo& constellation, std::string_view name) {
    const ConstellationFigure& figure = ConstellationFigure::Of(constellation);
    const StarData* star = StarDatabase::Loaded().Find(figure.key, name);
    auto seen = std::ranges::find(figure.stars, name, &ConstellationFigure::Star::name);
    if (!star || seen == figure.stars.end()) return;
    Tints tints = TintsOf(SpectralTypeOf(*star, seen->colorIndex));
    auto addStar = [tints](SceneObject& parent) -> SceneObject& { return AddStar(parent, tints); };
    std::optional<std::string> type;
    if (*star->GetStarType()) type = LocalizedCase::CapitalizeFirstLocalized(Get(star->GetStarType()));
    ui().ShowDecisionPanel({.headerText = StarDatabase::LocalName(star->starName),
                            .subheaderText = type,
                            .bodyText = Facts(*star, seen->magnitude, constellation),
                            .objParams = {{.made = {"star", addStar}, .siblingOrder = 1}},
                            .pause = false,
                            .dismissOnBackgroundTouch = true});
}

}   // namespace game::Constellation_DetailUI
