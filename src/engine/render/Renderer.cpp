#include "engine/render/Renderer.h"

#include "engine/base/Clocks.h"
#include "engine/pictures/Sprite.h"
#include "engine/render/Camera.h"
#include "engine/render/CloseUp.h"
#include "engine/render/DrawQueue.h"
#include "engine/render/Mesh.h"
#include "engine/render/ShapeWear.h"
#include "engine/render/Texture.h"
#include "engine/scene/SceneObject.h"

namespace engine {

// -- Renderers

static std::vector<Renderer*>& Renderers() {
    static std::vector<Renderer*> renderers;
    return renderers;
}

const std::vector<Renderer*>& Renderer::All() { return Renderers(); }

void Renderer::OnEnable() {
    index = Renderers().size();
    Renderers().push_back(this);
}

void Renderer::OnDisable() {
    Renderers().back()->index = index;
    std::swap(Renderers()[index], Renderers().back());
    Renderers().pop_back();
}

bool Renderer::WasSeen() const { return seenInFrame >= clocks().FrameCount() - 1; }

void Renderer::CopyRendererTo(Renderer& copy) const {
    copy.order = order;
    copy.overrides = overrides;
    copy.slotOverrides = slotOverrides;
}

// The sphere in the world around a sphere of the object's space.
static Vector4 PlaceSphere(const Matrix& place, const Vector3& center, float radius) {
    float scale =
        std::max({glm::length(Vector3(place[0])), glm::length(Vector3(place[1])), glm::length(Vector3(place[2]))});
    return {Vector3(place * Vector4(center, 1)), radius * scale};
}

// -- Meshes

const std::shared_ptr<Material>& MeshRenderer::SharedMaterial() const {
    static const std::shared_ptr<Material> none;
    return materials.empty() ? none : materials.front();
}

Material& MeshRenderer::OwnMaterial(size_t slot) {
    while (materials.size() <= slot)
        materials.push_back(materials.empty() ? Material::Find("plain") : materials.back());
    owned.resize(materials.size());
    if (owned[slot] != materials[slot].get()) {
        materials[slot] = materials[slot]->Copy();
        owned[slot] = materials[slot].get();
    }
    return *materials[slot];
}

int MeshRenderer::FindBlendShape(std::string_view name) const {
    if (!mesh) return -1;
    auto found = std::ranges::find(mesh->blendShapes, name, &BlendShape::name);
    return found == mesh->blendShapes.end() ? -1 : int(found - mesh->blendShapes.begin());
}

float MeshRenderer::GetBlendShapeWeight(int index) const {
    return index >= 0 && size_t(index) < weights.size() ? weights[size_t(index)] : 0;
}

void MeshRenderer::SetBlendShapeWeight(int index, float weight) {
    if (!mesh || index < 0 || size_t(index) >= mesh->blendShapes.size() || GetBlendShapeWeight(index) == weight) return;
    weights.resize(mesh->blendShapes.size());
    weights[size_t(index)] = weight;
    weightsChanged = true;
}

const Mesh& MeshRenderer::Shaped() const {
    if (std::ranges::all_of(weights, [](float weight) { return weight == 0; })) return *mesh;
    if (blendedFrom != mesh) {
        blended = mesh->Blended(weights);
        blendedFrom = mesh;
    } else if (weightsChanged) {
        mesh->BlendInto(*blended, weights);
    }
    weightsChanged = false;
    return *blended;
}

Vector4 MeshRenderer::Extent() const {
    if (!mesh) return {0, 0, 0, -1};
    const Mesh& shaped = Shaped();
    constexpr float STIRRED = 1.2f;   // legs and wings reach further than they do at rest
    return PlaceSphere(object().WorldMatrix(), shaped.Center(), shaped.Radius() * (shaped.stirs.empty() ? 1 : STIRRED));
}

int MeshRenderer::Queue() const { return materials.empty() || !materials[0] ? Material::SOLID : materials[0]->queue; }

static const Mesh& SizeFor(const Mesh& mesh, float pixelsPerUnit) {
    if (mesh.finer && mesh.grain * pixelsPerUnit >= 1) {
        const Mesh* finer = mesh.finer->Find();
        return finer ? *finer : mesh;
    }
    const Mesh* size = &mesh;
    while (size->coarser && size->coarser->grain * pixelsPerUnit < 1) size = size->coarser.get();
    return *size;
}

void MeshRenderer::Draw(DrawQueue& queue, const Camera&) {
    if (!mesh) return;
    MeshCopy copy{.place = object().WorldMatrix(), .tint = tint};
    const Mesh* drawn = &SizeFor(Shaped(), queue.PixelsPerUnitOf(copy.place));
    if (!drawn->stirs.empty()) {
        constexpr double BREATHS = 0.27;   // a second
        double now = clocks().Time(), beat = life.phase + now * life.beats, breath = life.breath + now * BREATHS;
        copy.life = {beat - std::floor(beat), breath - std::floor(breath), life.stride};
    }
    static const std::shared_ptr<Material> plain = Material::Find("plain"), figure = Material::Find("figure"),
                                           distant = Material::Find("distant figure");
    bool isDistant = drawn->isForCrowds && overrides.IsEmpty() && slotOverrides.empty();
    for (size_t part = 0; part < drawn->PartCount(); ++part) {
        const Material* material = (materials.empty() ? plain : materials[std::min(part, materials.size() - 1)]).get();
        if (isDistant && material == figure.get()) material = distant.get();
        auto own = slotOverrides.find(part);
        if (material)
            queue.Add(*drawn, part, copy, *material, {&overrides, own == slotOverrides.end() ? nullptr : &own->second});
    }
}

void MeshRenderer::CopyLookTo(SceneObject& copy) const {
    copy.Add<MeshRenderer>([&](MeshRenderer& renderer) {
        CopyRendererTo(renderer);
        renderer.mesh = mesh;
        renderer.materials = materials;
        renderer.tint = tint;
        renderer.life = life;
        renderer.weights = weights;
    });
}

// -- Flat things

void FlatRenderer::Refresh() const {
    uint32_t version = object().WorldVersion();
    if (!changed && version == placedVersion) return;
    const Matrix& place = object().WorldMatrix();
    if (changed) {
        built.clear();
        const_cast<FlatRenderer*>(this)->Build(built);
        Vector3 low(std::numeric_limits<float>::max()), high(-low);
        for (const Shape& shape : built) {
            bool isLine = shape.kind == ShapeKind::Line;
            Vector3 reach(shape.glowWidth + (isLine ? std::max(shape.radius, shape.borderWidth) : 0));
            auto include = [&](const Vector3& point) {
                low = glm::min(low, point - reach), high = glm::max(high, point + reach);
            };
            include(shape.origin +
                    (isLine ? Vector3(0) : shape.right * shape.rect.min.x + shape.up * shape.rect.min.y));
            include(isLine ? shape.right : shape.origin + shape.right * shape.rect.max.x + shape.up * shape.rect.max.y);
        }
        extent = built.empty() ? Vector4(0) : Vector4((low + high) * 0.5f, glm::distance(low, high) * 0.5f);
    }
    changed = false;
    placedVersion = version;
    placed = built;
    for (Shape& shape : placed) shape.Transform(place);
}

Vector4 FlatRenderer::Extent() const {
    Refresh();
    return PlaceSphere(object().WorldMatrix(), Vector3(extent), extent.w);
}

void FlatRenderer::Draw(DrawQueue& queue, const Camera& camera) {
    Refresh();
    if (facesCamera) {
        const Matrix& place = object().WorldMatrix();
        Matrix turned = glm::mat4_cast(camera.object().WorldRotation());
        for (int axis = 0; axis < 3; ++axis) turned[axis] *= glm::length(Vector3(place[axis]));
        turned[3] = place[3];
        placed = built;
        for (Shape& shape : placed) shape.Transform(turned);
    }
    queue.Add(ShapeWear::IsAskedFor(overrides) ? ShapeWear::Apply(placed, overrides, Extent()) : placed);
}

void ShapeRenderer::CopyLookTo(SceneObject& copy) const {
    copy.Add<ShapeRenderer>([&](ShapeRenderer& renderer) {
        CopyRendererTo(renderer);
        renderer.facesCamera = facesCamera;
        renderer.SetShapes(shapes);
    });
}

// -- Sprites

void SpriteRenderer::SetSprite(const Sprite* newSprite) {
    if (sprite == newSprite) return;
    sprite = newSprite;
    MarkChanged();
}

void SpriteRenderer::SetColor(const Color& newColor) {
    if (color == newColor) return;
    color = newColor;
    MarkChanged();
}

void SpriteRenderer::SetSize(std::optional<Vector2> newSize) {
    if (size == newSize) return;
    size = newSize;
    MarkChanged();
}

Vector2 SpriteRenderer::Size() const { return size ? *size : sprite ? sprite->size / UNITS : Vector2(0); }

void SpriteRenderer::Build(std::vector<Shape>& shapes) {
    if (!sprite) return;
    float light = std::max({color.r, color.g, color.b, 1.f});
    shapes.push_back({.rect = Rect::Around({0, 0}, Size()),
                      .uv = sprite->uv,
                      .color = color.Times(1 / light) * sprite->color,
                      .light = light,
                      .texture = sprite->texture ? sprite->texture->Id() : 0,
                      .layer = uint8_t(sprite->page)});
}

int SpriteRenderer::Queue() const { return material ? material->queue : FlatRenderer::Queue(); }

void SpriteRenderer::Draw(DrawQueue& queue, const Camera& camera) {
    if (!material) return FlatRenderer::Draw(queue, camera);
    if (!sprite) return;
    static const std::shared_ptr<Mesh> quad = MakeQuad();
    own.Set("_MainTex_Part", Vector4(sprite->uv.min, sprite->uv.max));
    own.Set("_MainTex_Page", float(sprite->page));
    own.Set("_Color", color * sprite->color);
    own.Set("_MainTex", sprite->texture);
    Matrix place = object().WorldMatrix();
    place[0] *= Size().x;
    place[1] *= Size().y;
    queue.Add(*quad, 0, {place}, *material, {&own, &overrides});
}

void SpriteRenderer::CopyLookTo(SceneObject& copy) const {
    copy.Add<SpriteRenderer>([&](SpriteRenderer& renderer) {
        CopyRendererTo(renderer);
        renderer.sprite = sprite;
        renderer.color = color;
        renderer.size = size;
        renderer.facesCamera = facesCamera;
        renderer.material = material;
    });
}

// -- Lines

void LineRenderer::SetPoint(size_t index, const Vector3& position) {
    if (index >= points.size() || points[index].position == position) return;
    points[index].position = position;
    MarkChanged();
}

void LineRenderer::SetColors(const Color& start, const Color& end) {
    for (size_t i = 0; i < points.size(); ++i)
        points[i].color = Mix(start, end, float(i) / float(std::max<size_t>(points.size() - 1, 1)));
    MarkChanged();
}

void LineRenderer::SetWidth(float factor) {
    if (width == factor) return;
    width = factor;
    MarkChanged();
}

void LineRenderer::Build(std::vector<Shape>& shapes) {
    AddLine(shapes, points, look);
    for (Shape& shape : shapes) shape.radius *= width, shape.borderWidth *= width, shape.glowWidth *= width;
}

void LineRenderer::CopyLookTo(SceneObject& copy) const {
    copy.Add<LineRenderer>([&](LineRenderer& renderer) {
        CopyRendererTo(renderer);
        renderer.points = points;
        renderer.look = look;
        renderer.width = width;
    });
}

}   // namespace engine
