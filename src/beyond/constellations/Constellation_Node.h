#pragma once

#include "beyond/rules/Constellations.h"
#include "engine/canvas/Pointers.h"
#include "engine/motion/Tween.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Routine.h"

namespace game {

class GameViewConstellationGarden;
class NodeLabels;

// One constellation in its sky. A tap selects it, the next offers to light its stars; up close, a tap on a lit star
// tells about that star. It is pressed by its item's id.
class Constellation_Node final : public engine::Component, public engine::PointerClickHandler {
public:
    static Constellation_Node& AddTo(GameViewConstellationGarden& sky, ItemInfo& constellation);

    ItemInfo* Item() const { return item; }
    int StarsShown() const { return int(std::ranges::count(isShown, true)); }

    void SetSelected(bool selected);
    void SetFocused(bool focused);
    void SetNear(bool near);

    void ShowPopup();        // offers to light stars, if the player has a fragment
    void Light(int stars);   // lights the stars at once, and then shows them one after the other

    void OnPointerClick(engine::PointerEvent& event) override;
    void OnEnable() override;
    void OnFixedStep() override;

    // --- For tests and tools

    void RevealWhole();   // for the debug menu: only shows how light runs along the lines
    // A picture by its path. "set#name" names one of a set, whose pictures lie in a folder.
    static const engine::Sprite* LoadSpriteByPath(std::string pathSpec);

private:
    void Build();
    engine::SceneObject& AddButton(const char* name, const char* icon, engine::Vector2 place,
                                   std::function<void()> action);
    void AskToObserve();
    void Observe();
    engine::Routine Reveal(std::vector<std::vector<size_t>> waves, engine::Duration before, engine::Duration after);

    void ShowOwned();
    void ShowFinishIcon(float share) const;
    void UpdateDisplay();
    void DrawFigure() const;
    void WriteNames() const;

    GameViewConstellationGarden* sky = nullptr;
    ItemInfo* item = nullptr;
    const ConstellationFigure* figure = nullptr;

    std::vector<engine::Vector2> places;   // the places of the stars' names
    std::vector<bool> isShown;             // for each star, whether it is drawn as lit
    bool isSelected = false, isFocus = false, isNear = false, isObserved = false, isRevealing = false;
    float namesAlpha = 0, newLinesAlpha = 1;
    std::vector<size_t> newest;   // the stars whose lines are fading in

    engine::ShapeRenderer* shapes = nullptr;
    engine::SpriteRenderer* finishIcon = nullptr;
    NodeLabels* labels = nullptr;
    engine::SceneObject *stars = nullptr, *focusButton = nullptr, *focusedButtons = nullptr;
    engine::Tween namesFade, linesFade;
};

}   // namespace game
