#include "tree/gardens/life/GardenObject.h"

#include "engine/figures/Figure.h"
#include "engine/motion/Turns.h"
#include "engine/physics/Collider.h"
#include "items/ItemDefs.h"
#include "items/ItemInfo.h"
#include "presentation/CameraHandlerTarget.h"
#include "social/cosmetics/Skins.h"
#include "stores/rules/Artifacts.h"
#include "tree/views/GameViewTechTree.h"

using namespace engine;

namespace game {

// Items that the table of models doesn't know may have a recipe under their id.
static std::string ModelPathOf(const ItemInfo& item) {
    const std::string* listed = ItemDefs::TryGetModelURL(item.type);
    return listed && HasFigure(*listed) ? *listed : "model/" + item.type;
}

GardenObject& GardenObject::Add(SceneObject& parent, ItemInfo& item, Look look) {
    SceneObject& object = parent.AddChild(item.type);
    SceneObject& body = object.AddChild("body");
    object.Add<CameraHandlerTarget>([&](CameraHandlerTarget& target) {
        target.overrideTarget = body;
        target.followCamDist4 = 1.5f + look.size * 2.6f;
        target.followHeight3 = target.followCamDist4 * 0.42f;
        target.fov = 40;
        target.overlayRadiusScalar = 1.2f;
    });
    return object.Add<GardenObject>([&](GardenObject& added) {
        added.item = item;
        added.look = std::move(look);
    });
}

void GardenObject::OnCreate() {
    if (!item) return;
    Dress();
    if (HasSkins(item->type)) Artifacts::OnCosmeticChange.Connect(this, [this](ItemInfo&) { Dress(); });
}

void GardenObject::Dress() {
    if (!item) return;
    std::string path(WornModelOf(item->type));
    if (path.empty()) path = look.model.empty() ? ModelPathOf(*item) : look.model;
    for (const auto& old : Body().Children()) old->Destroy();
    SceneObject& model = FindModel(path, item->icon()).Make(Body());
    Vector3 size(look.size);
    if (auto* figure = model.Get<Figure>()) {
        figure->FitInto(look.size);
        size = figure->Bounds().Size() * model.Scale();
        model.SetPosition({0, -figure->Bounds().Center().y * model.Scale().y, 0});
    }
    model.SetRotation(Euler({0, look.yaw, 0}));
    Body().SetPosition({0, size.y / 2, 0});
    BoxCollider& box = object().GetOrAdd<BoxCollider>();
    box.center = Body().Position();
    box.size = glm::max(size, Vector3(look.size * 0.6f));   // what is thin can be hit, too
}

CameraHandlerTarget& GardenObject::CamHandlerTarget() const { return *Get<CameraHandlerTarget>(); }

void GardenObject::Select() {
    selected = this;
    GameViewTechTree::SetCurrentInfo(item.Get());
    scaling = Drive(*this, 0.45_s, [this](float t) {
        float stretch = 0.22f * std::sin(t * glm::radians(540.f)) * (1 - t);
        Body().SetScale({1 - stretch / 2, 1 + stretch, 1 - stretch / 2});
    });
    OnSelectedListeners.Raise();
}

void GardenObject::GrowIn(Duration delay) {
    constexpr float TINY = 0.001f;
    Body().SetScale(TINY);
    scaling = ScaleTo(Body(), 1, 0.7_s).Delay(delay).Ease(OutBack);
}

void GardenObject::OnPointerUp(PointerEvent& event) {
    if (allowSelectGlobal && !event.isDragging) Select();
}

}   // namespace game
