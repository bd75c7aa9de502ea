#pragma once

#include "engine/canvas/Button.h"
#include "engine/canvas/Label.h"

namespace engine {

// Shows one of several options; a click opens the list of all. The list lies over everything on the canvas, below this
// object or, where there is no room, above it, and never off the canvas; a list that is too long can be scrolled. A
// press anywhere else closes it.
class DropDown final : public Control, public PointerClickHandler {
public:
    // How the list looks: its panel, on which rows are stacked, and a row that can be clicked.
    std::function<SceneObject&(SceneObject& layer)> makeList;
    std::function<SceneObject&(SceneObject& list, const std::string& option, bool isChosen)> makeRow;
    Ref<Label> caption;

    const std::vector<std::string>& Options() const { return options; }
    void SetOptions(std::vector<std::string> options);

    int Value() const { return value; }   // -1 while there are no options
    void SetValue(int value);
    void SetValueSilently(int value);   // without telling anybody
    Event<int> OnChanged;

    void Open();
    void Close();
    bool IsOpen() const { return layer && !layer->IsDestroyed(); }
    SceneObject* List() const { return layer.Get(); }   // null while the list is closed

    void OnPointerClick(PointerEvent& event) override;
    void OnDisable() override;

private:
    void PlaceList(CanvasRect& list);

    std::vector<std::string> options;
    int value = -1;
    Ref<SceneObject> layer;
};

}   // namespace engine
