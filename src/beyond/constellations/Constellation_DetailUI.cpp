#include "beyond/constellations/Constellation_DetailUI.h"

#include "beyond/rules/Constellations.h"
#include "beyond/rules/StarDatabase.h"
#include "items/ItemInfo.h"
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

static SceneObject& AddStar(SceneObject& parent, const Tints& tints) {
    constexpr float SIZE = 72;
    SceneObject& room = AddRect(parent, "star").object();
    room.Add<LayoutElement>().SetPreferredHeight(SIZE + 48);
    Image& disc = AddRect(room, "disc").object().Add<Image>();
    disc.rect().PlaceAt(CENTER, {0, 0}, Vector2(SIZE));
    disc.SetStyle({.top = tints.face, .bottom = tints.face, .radius = SIZE, .glow = tints.glow, .glowWidth = 28});
    return room;
}

static std::string Facts(const StarData& star, const ItemInfo& constellation) {
    std::vector<std::string> lines = {Format("s_star_in", constellation.DisplayName())};
    if (*star.CompanionTerm()) lines.push_back(Get(star.CompanionTerm()));
    if (!star.distance.empty()) lines.push_back(Format("s_distance_ly", star.distance));
    if (!star.solarMass.empty()) lines.push_back(Format("s_solar_mass", star.solarMass));
    else if (!star.starRadius.empty()) lines.push_back(Format("s_solar_radius", star.starRadius));
    return fmt::to_string(fmt::join(lines, "\n"));
}

void Show(const ItemInfo& constellation, std::string_view name) {
    const StarData* star = StarDatabase::Loaded().Find(ConstellationFigure::Of(constellation).key, name);
    if (!star) return;
    auto addStar = [star](SceneObject& parent) -> SceneObject& { return AddStar(parent, TintsOf(star->spectralType)); };
    ui().ShowDecisionPanel(
        {.headerText = StarDatabase::LocalName(star->starName),
         .subheaderText = *star->GetStarType() ? std::optional<std::string>(star->GetStarType()) : std::nullopt,
         .bodyText = Facts(*star, constellation),
         .objParams = {{.made = {"star", addStar}, .siblingOrder = 1}},
         .pause = false,
         .showCloseButton = true,
         .dismissOnBackgroundTouch = true});
}

}   // namespace game::Constellation_DetailUI
