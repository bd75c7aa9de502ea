#pragma once

#include "presentation/figures/PictureSheet.h"

namespace game {

class IconRenderer;
class ItemInfo;
class TileFace;

// Puts the figure of an item into the lens of its tile: of dark clay until the item is owned, then in its own colours.
// The figure is drawn once, into a small picture. The component belongs on the object of the face.
class TileFigure final : public engine::Component {
public:
    // Null, and nothing is added, if the item has no figure.
    static TileFigure* AddTo(engine::SceneObject& face, const ItemInfo& item);

    void OnCreate() override;
    void OnAfterFrame() override;
    void OnDisable() override;

private:
    bool IsInSight() const;
    void SetPicture(std::shared_ptr<const PictureSheet::Place> place);   // null for none
    void Build();
    void Pose();
    void PutAway();
    void RemoveStage();

    engine::Ref<TileFace> face;
    std::string path;
    std::shared_ptr<const PictureSheet::Place> picture;
    bool isOfClay = false;
    bool isDrawn = false;              // whether the picture is there
    engine::Ref<IconRenderer> stage;   // there while the figure is being drawn
};

}   // namespace game
