#pragma once

#include "engine/render/Material.h"
#include "engine/render/Shape.h"
#include "engine/scene/Component.h"

namespace engine {

class Camera;
class DrawQueue;
class Mesh;
struct Sprite;

// The base of components that show an object to the cameras.
class Renderer : public Component {
public:
    // Among transparent things, those with a higher order are drawn later; with the same order, the nearer ones.
    int order = 0;

    // Values that differ from the material's, for all slots or for one.
    Properties overrides;
    std::map<size_t, Properties> slotOverrides;

    // The sphere that holds the whole form, in the world. With a negative radius, the renderer is always drawn.
    virtual Vector4 Extent() const { return {0, 0, 0, -1}; }
    virtual int Queue() const { return Material::TRANSPARENT; }
    virtual void Draw(DrawQueue& queue, const Camera& camera) = 0;
    virtual bool HasWords() const { return false; }   // such things are always drawn sharply

    bool WasSeen() const;   // whether a camera saw the object in the last frame that was drawn

    void OnEnable() override;
    void OnDisable() override;
    static const std::vector<Renderer*>& All();

protected:
    void CopyRendererTo(Renderer& copy) const;

private:
    friend class WorldDrawer;
    size_t index = 0;
    int64_t seenInFrame = std::numeric_limits<int64_t>::min();
};

// A mesh with a material for each of its parts.
class MeshRenderer final : public Renderer {
public:
    std::shared_ptr<const Mesh> mesh;
    std::vector<std::shared_ptr<Material>> materials;   // the last material serves for all further parts
    Color tint;   // multiplied with the mesh's colours. Unlike with overrides, copies still share a draw call.

    // How the mesh moves, if it has stirs. Figure sets this for all its renderers.
    struct Life {
        double phase = 0;   // how many beats the movement is ahead of the clock
        float beats = 1;    // beats a second
        float stride = 1;   // how far the beat moves the mesh; at 0 the figure only breathes
        float breath = 0;   // how far the breath is ahead of the clock, from 0 to 1
    } life;

    // Weights run from 0 to 100. A blend shape that the mesh doesn't have is -1, and setting it does nothing.
    int FindBlendShape(std::string_view name) const;
    float GetBlendShapeWeight(int index) const;
    void SetBlendShapeWeight(int index, float weight);

    // The material of the first slot. Changing it changes everything that shares it.
    const std::shared_ptr<Material>& SharedMaterial() const;
    // The material for this renderer alone: the first call makes a copy.
    Material& OwnMaterial(size_t slot = 0);

    Vector4 Extent() const override;
    int Queue() const override;
    void Draw(DrawQueue& queue, const Camera& camera) override;
    void CopyLookTo(SceneObject& copy) const override;

private:
    const Mesh& Shaped() const;   // the mesh with its blend shapes in it

    std::vector<const Material*> owned;
    std::vector<float> weights;
    mutable std::shared_ptr<Mesh> blended;
    mutable std::shared_ptr<const Mesh> blendedFrom;
    mutable bool weightsChanged = false;
};

// Flat things in the world, made of shapes in the object's space.
class FlatRenderer : public Renderer {
public:
    bool facesCamera = false;   // turns to the camera

    Vector4 Extent() const override;
    void Draw(DrawQueue& queue, const Camera& camera) override;

protected:
    virtual void Build(std::vector<Shape>& shapes) = 0;
    void MarkChanged() { changed = true; }

private:
    void Refresh() const;

    mutable std::vector<Shape> built, placed;   // in the object's space, and in the world
    mutable Vector4 extent{0, 0, 0, 0};
    mutable uint32_t placedVersion = 0;
    mutable bool changed = true;
};

// Shows any shapes that it is given.
class ShapeRenderer final : public FlatRenderer {
public:
    void SetShapes(std::vector<Shape> newShapes) { shapes = std::move(newShapes), MarkChanged(); }
    void CopyLookTo(SceneObject& copy) const override;

private:
    void Build(std::vector<Shape>& built) override { built = shapes; }
    std::vector<Shape> shapes;
};

class SpriteRenderer final : public FlatRenderer {
public:
    static constexpr float UNITS = 100;   // so many of a sprite's units make one of the world

    const Sprite* GetSprite() const { return sprite; }
    void SetSprite(const Sprite* newSprite);
    const Color& GetColor() const { return color; }   // multiplied with the sprite's; more than 1 shines
    void SetColor(const Color& newColor);
    // The sprite's size in the object's space; without a value, the sprite's own size.
    void SetSize(std::optional<Vector2> newSize);
    Vector2 Size() const;

    // A material to draw the sprite with. It gets the texture as "_MainTex" and the sprite's place there as
    // "_MainTex_Part".
    std::shared_ptr<Material> material;

    int Queue() const override;
    void Draw(DrawQueue& queue, const Camera& camera) override;
    void CopyLookTo(SceneObject& copy) const override;

private:
    void Build(std::vector<Shape>& shapes) override;

    const Sprite* sprite = nullptr;
    Color color;
    std::optional<Vector2> size;
    Properties own;   // the sprite's values for the material
};

// A line through points of the object's space, or of the world.
class LineRenderer final : public FlatRenderer {
public:
    std::span<const LinePoint> Points() const { return points; }
    void SetPoints(std::vector<LinePoint> newPoints) { points = std::move(newPoints), MarkChanged(); }
    void SetPoint(size_t index, const Vector3& position);
    // Spreads colours evenly from the first point to the last.
    void SetColors(const Color& start, const Color& end);

    // Multiplies all widths.
    float Width() const { return width; }
    void SetWidth(float factor);
    const LineLook& Look() const { return look; }
    void SetLook(const LineLook& newLook) { look = newLook, MarkChanged(); }

    void CopyLookTo(SceneObject& copy) const override;

private:
    void Build(std::vector<Shape>& shapes) override;

    std::vector<LinePoint> points;
    LineLook look;
    float width = 1;
};

}   // namespace engine
