/*
 * Lays out, places, paints and picks what stands on canvases. The bottom canvas of a stack
 * measures and places the rectangles of all canvases on it, while each canvas keeps its own list
 * of graphics and shapes. Work runs in a fixed order: LayOut settles sizes, Place hands down
 * matrix, alpha and clip, and Paint redraws the graphics marked as changed. Flags in Drawing and
 * on the rectangles carry the marks from one step to the next, so that unchanged branches are
 * passed over.
 */
#include "engine/canvas/Canvas.h"

#include "engine/canvas/Button.h"
#include "engine/canvas/Graphic.h"
#include "engine/canvas/Pointers.h"
#include "engine/render/Camera.h"
#include "engine/render/DrawQueue.h"
#include "engine/render/Renderer.h"
#include "engine/render/Screen.h"
#include "engine/scene/Scene.h"
#include "engine/system/Loop.h"
#include "engine/text/FontFace.h"

namespace engine {

struct Canvas::Drawing {
    ScreenLayer layer;
    std::vector<Graphic*> graphics;   // in the order of drawing
    bool orderChanged = true;         // `graphics` is out of date
    bool isStale = true;              // some graphics have to be drawn again
    bool needsRebuild = true;         // the new shapes don't fit where the old ones stood
    // While this is set on the bottom canvas, LayOut returns at once and PlaceAll places nothing,
    // because the sizes are only half done.
    bool isLayingOut = false;
    std::string language;   // the one in which the texts were drawn
    // Rectangles whose listeners are still to be told; kept as Ref, since a listener may destroy
    // one of them.
    std::vector<Ref<CanvasRect>> resized;
};

namespace {

const Shape EMPTY{.color = CLEAR};
uint64_t changes = 0;

// All canvases in the order in which they were created, which is that of their layers.
std::vector<Canvas*>& Canvases() {
    // The listener is connected once, by the first call. It calls Canvases() itself, so it may run
    // only after this initializer has returned.
    static std::vector<Canvas*> canvases = [] {
        loop().OnLayout.Connect([] {
            // Listeners that hear of a new size may add canvases.
            for (size_t i = 0; i < Canvases().size(); ++i) Canvases()[i]->LayOut();
        });
        return std::vector<Canvas*>();
    }();
    return canvases;
}

// Shows a canvas in the world to the cameras.
class CanvasRenderer final : public Renderer {
public:
    Ref<Canvas> bottom;   // the canvas at the bottom, in whose space this one is drawn

    Vector4 Extent() const override {
        // The whole diagonal, not half of it, because the pivot may be in a corner. A canvas of 3
        // by 4 units reaches 5 units, or 10 at scale 2.
        float reach = glm::length(bottom->rect().Size());
        Vector3 scale = bottom->object().Scale();
        return {bottom->object().WorldPosition(), reach * std::max(std::abs(scale.x), std::abs(scale.y))};
    }
    void Draw(DrawQueue& queue, const Camera&) override {
        Canvas& canvas = *Get<Canvas>();
        // Painting comes first, as it brings the shapes up to date. They are in the space of the
        // bottom canvas, even for a canvas further up, so the bottom one's matrix is the right
        // one.
        canvas.Paint();
        queue.Add(canvas.Shapes(), bottom->object().WorldMatrix());
    }
    bool HasWords() const override { return true; }
};

// The uppermost camera that shows a layer on the screen.
Camera* EyeOn(int layer) {
    std::vector<Camera*> cameras = Camera::InOrder();
    for (size_t i = cameras.size(); i-- > 0;) {
        if (!cameras[i]->target && cameras[i]->takesPointers && cameras[i]->Sees(layer)) return cameras[i];
    }
    return nullptr;
}

}   // namespace

Canvas::Canvas() = default;
Canvas::~Canvas() { std::erase(Canvases(), this); }

Canvas& AddCanvas(Scene& scene, std::string name, int order) {
    return scene.Add(std::move(name)).Add<Canvas>([&](Canvas& canvas) { canvas.SetOrder(order); });
}

void Canvas::OnCreate() {
    pointers();   // made here, so that they listen to the devices once there is something to press
    rect();
    Canvases().push_back(this);
    drawing = std::make_unique<Drawing>();
    drawing->layer.onDraw = [this] { Paint(); };
}

void Canvas::OnEnable() {
    CanvasPart::OnEnable();
    rect().Join(rect().Parent());
    Stand();
}

void Canvas::OnParentChanged() {
    rect().OnParentChanged();   // the rectangle may hear of its new parent later than this component
    if (IsActive()) Stand();
}

// The space of the bottom canvas decides, and that of a canvas on another one is not looked at. A
// canvas is shown either by its screen layer or by a renderer, never by both.
void Canvas::Stand() {
    Canvas& top = Top();
    bool isInWorld = top.space == Space::World;
    drawing->layer.isVisible = !isInWorld;
    drawing->layer.order = Order();
    // On the screen no renderer is made; one that is there from a time in the world is only
    // switched off.
    auto* renderer = isInWorld ? &object().GetOrAdd<CanvasRenderer>() : Get<CanvasRenderer>();
    if (!renderer) return;
    renderer->bottom = top;
    renderer->order = Order();
    renderer->SetEnabled(isInWorld);
}

void Canvas::OnDisable() {
    CanvasPart::OnDisable();
    rect().Join(rect().Parent());
    drawing->layer.isVisible = false;
    if (auto* renderer = Get<CanvasRenderer>()) renderer->SetEnabled(false);
}

// Climbs from canvas to canvas, and ends at the one whose parent rectangle is missing or has no
// canvas.
Canvas& Canvas::Top() const {
    CanvasRect* above = rect().Parent();
    return above && above->canvas() ? above->canvas()->Top() : const_cast<Canvas&>(*this);
}

std::vector<Canvas*> Canvas::FromAbove() {
    // A copy, so the creation order in the shared list stays as it is.
    std::vector<Canvas*> canvases = Canvases();
    std::erase_if(canvases, [](Canvas* canvas) { return !canvas->IsActive(); });
    // Canvases in the world lie below all that stand on the screen.
    std::ranges::stable_sort(
        canvases, {}, [](Canvas* canvas) { return std::pair(canvas->Top().space == Space::Screen, canvas->Order()); });
    // Reversing a stable sort puts the newer of two equal canvases first. Screen canvases of order
    // 0 and 2 and a world canvas of order 5 come out as 2, 0 and then the one in the world.
    std::ranges::reverse(canvases);
    return canvases;
}

uint64_t Canvas::Changes() { return changes; }

void Canvas::SetOrder(int value) {
    order = value;
    // Before OnCreate there is no layer yet; Stand() hands it the order when the canvas is
    // switched on.
    if (drawing) drawing->layer.order = value;
}

int Canvas::Order() const {
    if (order) return *order;
    Canvas& top = Top();
    // Without an order of its own, a canvas takes that of the canvas below it, and the bottom one
    // takes 0. If this is not the top of the search, a parent with a canvas is sure to exist.
    return &top == this ? 0 : rect().Parent()->canvas()->Order();
}

// -- Size and layout

void Canvas::SetReference(Vector2 resolution, float newMatch) {
    // At least one unit each way, so that ScaleFactor() never divides by zero.
    reference = glm::max(resolution, Vector2(1));
    match = std::clamp(newMatch, 0.0f, 1.0f);
}

float Canvas::ScaleFactor() const {
    const Canvas& top = Top();
    Vector2 factor = Vector2(screen().width, screen().height) / top.reference;
    // Blends the two factors by their powers. With the reference 1280 x 720, a window of 2560 x
    // 1080 has the factors 2 and 1.5: a match of 0 gives 2, a match of 1 gives 1.5, and 0.5 gives
    // about 1.73.
    return std::pow(factor.x, 1 - top.match) * std::pow(factor.y, top.match);
}

Vector2 Canvas::FromScreen(Vector2 screenPoint) const {
    const Canvas& top = Top();
    if (top.space == Space::Screen) return screenPoint / ScaleFactor();
    // So far away that no rectangle of a usual size contains it.
    constexpr Vector2 NOWHERE{1e9f, 1e9f};
    Camera* eye = EyeOn(object().Layer());
    if (!eye) return NOWHERE;
    Ray ray = eye->ScreenToRay(screenPoint);
    // In the space of the canvas its surface is the plane z = 0, which makes meeting it a matter
    // of z alone.
    Matrix toCanvas = glm::inverse(top.object().WorldMatrix());
    Vector3 from(toCanvas * Vector4(ray.origin, 1)), way(toCanvas * Vector4(ray.direction, 0));
    if (from.z * way.z >= 0) return NOWHERE;   // behind the camera
    // Goes along the ray until z is 0: from z = -10 with a way of 2, that takes 5 steps. The check
    // above has also turned away rays parallel to the surface, which would divide by zero.
    return Vector2(from - way * (from.z / way.z));
}

Vector2 Canvas::ToScreen(const Vector3& canvasPoint) const {
    const Canvas& top = Top();
    if (top.space == Space::Screen) return Vector2(canvasPoint) * ScaleFactor();
    Camera* eye = EyeOn(object().Layer());
    return eye ? Vector2(eye->WorldToScreen(Vector3(top.object().WorldMatrix() * Vector4(canvasPoint, 1))))
               : Vector2(-1e9f);
}

void Canvas::TakeSize() {
    if (space == Space::World) {
        if (rect().size == rect().sizeDelta) return;
        rect().size = rect().sizeDelta;
    } else {
        float factor = ScaleFactor();
        // A window of 2560 x 1080 at a factor of 1.5 is about 1707 x 720 units large.
        Vector2 size = Vector2(screen().width, screen().height) / factor;
        // The size alone doesn't tell: a window that grows from 1280 x 720 to 2560 x 1440 keeps
        // its size in units, while the factor goes from 1 to 2.
        if (rect().size == size && object().Scale().x == factor) return;
        rect().SetAnchors(BOTTOM_LEFT).SetPivot(BOTTOM_LEFT);
        rect().size = rect().sizeDelta = size;
        // With this scale, a unit of the world is a pixel on a screen canvas.
        object().SetScale({factor, factor, 1});
    }
    rect().isResized = {true, true};
    rect().MarkLayout();
}

void Canvas::LayOut() {
    if (!drawing || !IsActive()) return;
    Canvas& top = Top();
    if (&top != this) return top.LayOut();
    if (drawing->isLayingOut) return;
    drawing->isLayingOut = true;
    TakeSize();
    // Listeners that hear of a new size may ask for another one. That settles within a few rounds or never.
    for (int round = 0; round < 4 && rect().layoutChanged; ++round) {
        rect().LayOut(0);
        rect().LayOut(1);
        // Listeners may ask for sizes or places, which would be refused while the flag is set.
        drawing->isLayingOut = false;
        // The list is taken away before anyone is told, because a listener that causes another
        // layout adds to it again.
        for (auto& resized : std::exchange(drawing->resized, {})) {
            if (resized) resized->OnResized.Raise();
        }
        drawing->isLayingOut = true;
    }
    drawing->isLayingOut = false;
}

// Noted at the bottom canvas, since that is the one whose LayOut() tells the listeners.
void Canvas::NoteResized(CanvasRect& rect) { Top().drawing->resized.push_back(rect); }

// -- Places

void Canvas::MarkOrder() {
    // A Drawing starts with this flag set, so a call before OnCreate loses nothing.
    if (drawing) drawing->orderChanged = true;
}

void Canvas::PlaceAll() {
    Canvas& top = Top();
    top.LayOut();
    if (top.drawing->language != TextLanguage()) {   // a text may stay the same, and yet change sides
        top.drawing->language = TextLanguage();
        top.MarkPlace();
    }
    // If a layout is under way, the mark on the rectangle stays and a later call does the placing.
    if (top.rect().drawingChanged && !top.drawing->isLayingOut) top.Place(top.rect(), {}, false);
}

void Canvas::Place(CanvasRect& rect, const CanvasRect::Inherited& above, bool all) {
    // An unmarked rectangle ends the walk for its whole branch. Whoever marks a rectangle must
    // therefore mark all those above it, up to the bottom canvas.
    if (!all && !rect.drawingChanged) return;
    rect.drawingChanged = false;
    // A rectangle that has moved takes everything on it along, so from here down nothing is passed
    // over.
    all |= std::exchange(rect.placeChanged, false);
    const CanvasRect::Parts& parts = rect.GetParts();
    if (all) {
        ++changes;
        rect.inherited = above;
        // The bottom rectangle itself is the origin. Its own matrix is left out here, since the
        // screen scale or the renderer's matrix is applied to the finished shapes.
        if (&rect != &this->rect()) rect.inherited.place = above.place * rect.object().LocalMatrix();
        if (const CanvasGroup* group = parts.group) {
            bool isAlone = group->IgnoresParents();
            // Alphas multiply: a group of 0.5 on another of 0.5 gives 0.25, but stays at 0.5 if it
            // ignores its parents.
            rect.inherited.alpha = group->Alpha() * (isAlone ? 1 : above.alpha);
            rect.inherited.blocksPointer = group->BlocksPointer() && (isAlone || above.blocksPointer);
        }
    }
    for (Graphic* graphic : parts.graphics) {
        graphic->changed |= all;
        // Marks the canvas that draws this rectangle, which may be another than the one that
        // places it, so only that one paints again.
        if (graphic->changed) rect.home->drawing->isStale = true;
    }
    if (parts.clip) {
        // A copy, because the clip holds for the children and not for the graphics of its own
        // rectangle.
        CanvasRect::Inherited below = rect.inherited;
        const Margins& margins = parts.clip->GetMargins();
        Rect area = rect.AreaIn(rect.inherited.place);
        area = {area.min + Vector2(margins.left, margins.bottom), area.max - Vector2(margins.right, margins.top)};
        below.clip = area.Cut(below.clip);
        // Rounding or fading fits only an area that is whole. Across an outer clip from 0 to 100,
        // an area from 20 to 80 keeps its own edge, while one from 50 to 150 is cut to 100 and
        // gets straight edges. If the outer clip lies wholly inside the area, its edge goes on to
        // hold.
        if (below.clip != rect.inherited.clip) below.clipRadius = below.clip == area ? parts.clip->Edge() : 0;
        for (CanvasRect* child : rect.Children()) Place(*child, below, all);
    } else {
        for (CanvasRect* child : rect.Children()) Place(*child, rect.inherited, all);
    }
}

// -- Drawing

const std::vector<Graphic*>& Canvas::Graphics() {
    if (!std::exchange(drawing->orderChanged, false)) return drawing->graphics;
    drawing->graphics.clear();
    auto collect = [this](auto& self, CanvasRect& rect) -> void {
        // A rectangle that belongs to another canvas ends the branch, as that canvas collects its
        // own graphics.
        if (rect.home != this) return;
        auto& graphics = rect.GetParts().graphics;
        // Parents come before their children, so children are drawn over them; Pick() relies on
        // the same order.
        drawing->graphics.insert(drawing->graphics.end(), graphics.begin(), graphics.end());
        for (CanvasRect* child : rect.Children()) self(self, *child);
    };
    collect(collect, rect());
    // The stretches of shapes follow the old order of graphics and can't be exchanged in place any
    // more.
    drawing->needsRebuild = true;
    return drawing->graphics;
}

void Canvas::Paint() {
    if (!IsActive()) return;
    PlaceAll();
    drawing->layer.scale = ScaleFactor();
    // Has to come before the check below, because it may ask for a rebuild.
    const std::vector<Graphic*>& graphics = Graphics();
    if (!std::exchange(drawing->isStale, false) && !drawing->needsRebuild) return;
    for (Graphic* graphic : graphics) {
        if (!std::exchange(graphic->changed, false)) continue;
        graphic->Paint();
        // A graphic that needs no more room than before is exchanged in place; the rest of its room stays empty.
        const std::vector<Shape>& shapes = graphic->drawn.shapes;
        if (shapes.size() > graphic->room || !graphic->drawn.specials.empty()) drawing->needsRebuild = true;
        // The remaining graphics are still painted, since Rebuild() takes the shapes of all of
        // them.
        if (drawing->needsRebuild) continue;
        std::span<Shape> room = drawing->layer.shapes.Edit(graphic->first, graphic->room);
        std::fill(std::copy(shapes.begin(), shapes.end(), room.begin()), room.end(), EMPTY);
    }
    if (std::exchange(drawing->needsRebuild, false)) Rebuild();
}

// Joins what each graphic painted last, so unchanged graphics are not painted again. It reads the
// collected list directly, which Graphics() must have refreshed before.
void Canvas::Rebuild() {
    ShapeList& list = drawing->layer.shapes;
    list.Clear();
    for (Graphic* graphic : drawing->graphics) {
        const Painter& drawn = graphic->drawn;
        graphic->first = list.Shapes().size();
        for (const auto& special : drawn.specials)
            list.Add(special.mesh, special.material, special.place, special.clip, special.overrides);
        list.Add(drawn.shapes);
        // Keeps the larger room: a text that was a little longer before will be so again.
        graphic->room =
            drawn.shapes.empty() ? 0 : std::clamp(graphic->room, drawn.shapes.size(), 2 * drawn.shapes.size());
        // Fills the spare room. With 10 shapes, an earlier room of 12 stays 12, while one of 30
        // shrinks to 20, twice what is needed.
        for (size_t i = drawn.shapes.size(); i < graphic->room; ++i) list.Add(EMPTY);
    }
}

const ShapeList& Canvas::Shapes() const { return drawing->layer.shapes; }

// -- Pointers

SceneObject* Canvas::Pick(Vector2 screenPoint) {
    if (!takesPointers || !IsActive()) return nullptr;
    // Places may have changed since the last painting, and a pointer has to meet what is there
    // now.
    PlaceAll();
    Vector2 point = FromScreen(screenPoint);
    const std::vector<Graphic*>& graphics = Graphics();
    // Backwards, since what is drawn last lies on top. Graphics of a canvas on this one are not in
    // the list; that canvas is asked by itself.
    for (size_t i = graphics.size(); i-- > 0;) {
        const Graphic& graphic = *graphics[i];
        if (graphic.takesPointer && graphic.IsMetAt(point)) return &graphic.object();
    }
    return nullptr;
}

// -- Groups and clips

void CanvasGroup::SetAlpha(float value) {
    value = std::clamp(value, 0.0f, 1.0f);
    if (std::exchange(alpha, value) != value) MarkPlace();
}

void CanvasGroup::SetInteractable(bool value) {
    if (std::exchange(interactable, value) == value) return;
    // Controls keep their state and don't look up at their groups by themselves, so they have to
    // be told.
    for (Control* control : object().GetAllInChildren<Control>()) control->RefreshState();
}

void CanvasGroup::SetBlocksPointer(bool blocks) {
    if (std::exchange(blocksPointer, blocks) != blocks) MarkPlace();
}

void CanvasGroup::SetIgnoresParents(bool ignores) {
    if (std::exchange(ignoresParents, ignores) != ignores) MarkPlace();
}

// Only alpha belongs to the look; locks and the handling of pointers are not copied.
void CanvasGroup::CopyLookTo(SceneObject& copy) const { copy.Add<CanvasGroup>().SetAlpha(alpha); }

bool IsInteractable(const SceneObject& object) {
    for (const SceneObject* above = &object; above; above = above->Parent()) {
        const CanvasGroup* group = above->Get<CanvasGroup>();
        if (!group || !group->IsEnabled()) continue;
        // A group's own lock is asked before IgnoresParents(), so a locked group locks its
        // contents even if it ignores those above. Groups that are switched off count for nothing.
        if (!group->IsInteractable()) return false;
        if (group->IgnoresParents()) return true;
    }
    return true;
}

Tween FadeTo(CanvasGroup& group, float alpha, Duration duration) {
    // Both functions refer to the group itself and must not run once it is destroyed.
    return DriveTo(
        group, alpha, duration, [&group] { return group.Alpha(); }, [&group](float now) { group.SetAlpha(now); });
}

void Clip::SetRadius(float value) {
    // The edge reaches the children through Place(), so a new radius, fade or margin needs a new
    // placing.
    if (std::exchange(radius, value) != value) MarkPlace();
}

void Clip::SetFade(float height) {
    if (std::exchange(fade, height) != height) MarkPlace();
}

void Clip::SetMargins(const Margins& value) {
    if (std::exchange(margins, value) != value) MarkPlace();
}

void Clip::CopyLookTo(SceneObject& copy) const {
    Clip& clip = copy.Add<Clip>();
    clip.SetRadius(radius);
    clip.SetFade(fade);
    clip.SetMargins(margins);
}

}   // namespace engine
