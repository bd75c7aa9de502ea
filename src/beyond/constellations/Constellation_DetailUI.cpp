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
    switch (spectralType.empty() ? 'G' : spectralType.front()) {
        case 'O':
        case 'B': return {Color::Hex(0x9cd2ff), Color::Hex(0x007fff)};
        case 'A': return {WHITE, Color::Hex(0xcbf9ff)};
        case 'F': return {Color::Hex(0xfffbe6), Color::Hex(0xffcd14)};
        case 'K': return {Color::Hex(0xffa975), Color::Hex(0xc55214)};
        case 'M': return {Color::Hex(0xff7d5c), Color::Hex(0xff0b00)};
        case 'L': return {Color::Hex(0xff7d4d), Color::Hex(0x8c0007)};
        case 'T': return {Color::Hex(0xff3800), Color::Hex(0x5b0000)};
        default: return {Color::Hex(0xffe07a), Color::Hex(0xffa975)};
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

static SceneObject& AddStar(SceneObject& parent, const Tints& tints) {
    constexpr float SIZE = 96;
    SceneObject& room = AddRect(parent, "star").object();
    room.Add<LayoutElement>().SetPreferredHeight(SIZE + 48);
    Image& glow = AddRect(room, "glow").PlaceAt(CENTER, {0, 0}, Vector2(SIZE * 0.8f)).object().Add<Image>();
    glow.SetStyle({.top = tints.glow, .bottom = tints.glow, .radius = SIZE, .glow = tints.glow, .glowWidth = 36});
    AddModelPreview(room, Vector2(SIZE), {"star", [tints](SceneObject& stage) -> SceneObject& {
                                              return AddStarSphere(stage, tints.face, 1);
                                          }});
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
