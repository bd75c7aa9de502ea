/*
 * Draws a node as a round face, and on the canvas adds a title, an order chip and a handle for new
 * lines. The AddTo functions assemble the objects once; Show and Refresh then copy the node's
 * present state into them. The order field is the one part that also writes to the node, so the
 * view remembers the order it last showed and leaves the text alone while that still holds.
 * Refresh uses the node unchecked and must be called only while it exists.
 */
#include "authoring/editor/NodeView.h"

#include "authoring/editor/Surface.h"
#include "authoring/rules/tree/NodeEditor.h"
#include "engine/base/Digits.h"
#include "engine/pictures/OutsidePicture.h"
#include "engine/text/Font.h"

using namespace engine;

namespace game::AITreeGen {

namespace {

// One corner radius for faces, chips and handles alike, large enough that it needn't follow their
// sizes.
constexpr float ROUND = 1000;

ImageStyle ChipStyle(const Color& border) {
    return {.top = Look::GLASS, .bottom = Look::NIGHT, .radius = ROUND, .border = border};
}

const Sprite* SignOf(Node::Type type) {
    // Indexed by the type's value, so the signs must stand in the enum's order, and a type added
    // there needs a sign here. The icons are fetched on the first call only.
    static const std::array SIGNS = {Kit::Icon("generator"), Kit::Icon("research"), Kit::Icon("trophy"),
                                     Kit::Icon("glitch")};
    return SIGNS[size_t(type)];
}

}   // namespace

// -- The face

NodeFace& NodeFace::AddTo(SceneObject& parent, std::string name, float size) {
    SceneObject& object = AddRect(parent, std::move(name)).object();
    // With a size of 0 no layout element is added, and the face goes by its rect, as on the
    // canvas. In a list the size, such as 34, is both minimum and preferred.
    if (size > 0) object.Add<LayoutElement>().SetMin(Vector2(size)).SetPreferred(Vector2(size));
    return object.Add<NodeFace>([&](NodeFace& face) {
        face.lens = &object.Add<Image>();
        face.picture = &AddRect(object, "picture").object().Add<Image>();
        face.picture->SetFit(ImageFit::Cover);
        face.picture->takesPointer = false;
    });
}

void NodeFace::Show(const NodeRecord& node, bool isSelected) {
    Color color = node.color.WithAlpha(1), ring = isSelected ? Look::HIGHLIGHT : Look::LIFE.WithAlpha(0.55f);
    lens->SetStyle({.top = Mix(color, Look::GLASS, 0.4f),
                    .bottom = Mix(color, Look::NIGHT, 0.7f),
                    .radius = ROUND,
                    .border = ring,
                    .borderWidth = isSelected ? 2.5f : 1.5f,
                    .glow = ring.WithAlpha(isSelected ? 0.6f : 0),
                    .glowWidth = 12,
                    .sheen = 0.3f});
    // Held before the sprite's address is handed on, so the sprite outlives a change of the node's
    // picture until the next call replaces it here.
    shown = node.picture;
    // The margin is a share of the face on each side: a picture of the node's own covers 90% of
    // the width (0.05 to 0.95), a sign 60% (0.2 to 0.8).
    float margin = shown ? 0.05f : 0.2f;
    picture->rect().SetAnchors(Vector2(margin), Vector2(1 - margin));
    picture->SetSprite(shown ? &shown->sprite : SignOf(node.type));
    picture->SetStyle({.radius = shown ? ROUND : 0});
}

// -- On the canvas

NodeView& NodeView::AddTo(SceneObject& layer, Node& node, NodeEditor& editor) {
    CanvasRect& rect = Surface::AddThing(layer, "node");
    NodeView& view = rect.object().Add<NodeView>();
    view.node = node;
    view.rect = &rect;
    view.face = &NodeFace::AddTo(rect.object(), "face", 0);
    view.AddTitle();
    view.AddHandle();
    // The field's handler keeps a reference to the editor, which must therefore outlive the view.
    view.AddOrderField(editor);
    return view;
}

void NodeView::AddTitle() {
    // The title's top edge hangs from the bottom of the node, so it lies below the face whatever
    // the node's size.
    title = &AddRect(object(), "title").SetAnchors(BOTTOM).SetPivot(TOP).SetSizeDelta({120, 36}).object().Add<Label>();
    title->rect().SetAnchoredPosition({0, -3});
    title->SetStyle({.font = Font::Find("Quicksand"),
                     .size = 12,
                     .color = Look::TEXT,
                     .outline = Look::NIGHT,
                     .outlineWidth = 1,
                     .bold = true,
                     .align = TextAlign::Center,
                     .overflow = TextOverflow::Ellipsis,
                     .tags = false});
    title->takesPointer = false;
}

void NodeView::AddHandle() {
    handle = &AddRect(object(), "new-connection").SetAnchors(TOP_RIGHT).SetSizeDelta({12, 12}).object();
    Image& dot = handle->Add<Image>();
    dot.SetStyle(
        {.top = Look::IDEAS.Times(0.7f), .bottom = Look::IDEAS.Times(0.4f), .radius = ROUND, .border = Look::IDEAS});
    dot.pointerMargins = Margins::All(-3);
}

void NodeView::AddOrderField(NodeEditor& editor) {
    SceneObject& chip = AddRect(object(), "order").SetAnchors(TOP_LEFT).SetSizeDelta({26, 16}).object();
    RectOf(chip).SetAnchoredPosition({-6, 0});
    chip.Add<Image>();
    Label& digits = AddRect(chip, "text").object().Add<Label>();
    digits.SetStyle({.size = 12, .color = Look::TEXT, .align = TextAlign::Center, .anchor = TextAnchor::Middle});
    // Eleven characters are just enough for the longest 32-bit number, -2147483648.
    orderField = &chip.Add<TextField>([&](TextField& field) { field.label = digits, field.maxLength = 11; });
    orderField->OnChanged.Connect(this, [this, &editor](const std::string& text) {
        // A text that is no number stays in the field, and the order is -1 meanwhile.
        if (node) shownOrder = node->order = ReadInteger<int32_t>(Trim(text)).value_or(-1);
        editor.MarkChanged();
    });
}

void NodeView::Refresh() {
    Surface::Place(*rect, node->CenterPoint());
    rect->SetSizeDelta(Vector2(std::max(2 * node->HalfSize(), Node::RESEARCH_NODE_SIZE)));
    face->Show(*node, node->isSelected);
    title->SetText(node->title);
    // The text is written only if the order was changed elsewhere. After typing "1x" both values
    // are -1, so the typed text stays. On the first refresh shownOrder is empty and differs from
    // any order.
    if (std::exchange(shownOrder, node->order) != node->order) orderField->SetTextSilently(std::to_string(node->order));
    orderField->Get<Image>()->SetStyle(ChipStyle(node->order == 1 ? Look::HIGHLIGHT : Look::NOTE.WithAlpha(0.4f)));
    // A node comes to the front once for each new selection. Doing it on every refresh would keep
    // reshuffling the nodes that overlap.
    if (std::exchange(raisedAt, node->selectedAt) != node->selectedAt) object().MoveToFront();

    // The spinner is made when the node first loads, then kept and switched on or off. Its
    // negative margins let it reach 12 units beyond the node on all sides.
    if (node->isLoading() && !spinner) {
        spinner = &Kit::AddSpinner(object(), "loading", 1);
        RectOf(*spinner).Fill(Margins::All(-12));
    }
    if (spinner) spinner->SetActive(node->isLoading());
}

}   // namespace game::AITreeGen
