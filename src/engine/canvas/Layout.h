#pragma once

#include "engine/canvas/CanvasRect.h"

namespace engine {

// Sets the size that an object asks for in a layout, instead of the one that its contents ask for.
class LayoutElement final : public CanvasPart {
public:
    static constexpr float UNSET = -1;   // leaves the answer to the contents

    Vector2 Min() const { return min; }
    Vector2 Preferred() const { return preferred; }
    Vector2 Flexible() const { return flexible; }   // shares of the space that is left over
    bool IsIgnored() const { return ignored; }      // the layout leaves this object out

    LayoutElement& SetMin(Vector2 size);
    LayoutElement& SetPreferred(Vector2 size);
    LayoutElement& SetPreferredWidth(float width) { return SetPreferred({width, preferred.y}); }
    LayoutElement& SetPreferredHeight(float height) { return SetPreferred({preferred.x, height}); }
    LayoutElement& SetFlexible(Vector2 shares);
    LayoutElement& SetIgnored(bool ignored);

    void CopyLookTo(SceneObject& copy) const override;

private:
    void JoinParts(Parts& parts) override { parts.element = this; }

    Vector2 min{UNSET}, preferred{UNSET}, flexible{UNSET};
    bool ignored = false;
};

// Gives the rectangle the size that its contents prefer.
class SizeFitter final : public CanvasPart {
public:
    void SetFits(bool width, bool height);
    bool Fits(int axis) const { return fits[axis]; }

private:
    void JoinParts(Parts& parts) override { parts.fitter = this; }

    std::array<bool, 2> fits{true, true};
};

// The base of layouts, which place the objects that stand on this one.
class LayoutGroup : public CanvasPart {
public:
    const Margins& Padding() const { return padding; }
    void SetPadding(const Margins& padding);   // may be negative
    void SetSpacing(Vector2 spacing);
    void SetSpacing(float both) { SetSpacing(Vector2(both)); }
    void SetAlignment(Vector2 alignment);   // where the contents stand if there is room: TOP_LEFT, CENTER, ...

    // While places are held, the objects on this one keep place and size, whatever they ask for. What one of them
    // leaves stays empty, and those that come wait out of sight.
    void HoldPlaces(bool isHeldNow);

    virtual LayoutSize Measure(int axis) const = 0;
    virtual void Arrange(int axis) const = 0;

protected:
    // The objects on this one that don't ignore the layout.
    std::vector<CanvasRect*> Members() const;
    float Room(int axis) const;   // the room for contents, without the padding
    // Where contents of this size begin, from the left or upper edge.
    float StartOf(int axis, float contents) const;
    static void PlaceMember(CanvasRect& member, int axis, float start, float size);
    static LayoutSize WantedBy(const CanvasRect& member, int axis) { return member.Measure(axis); }
    static float OwnSize(const CanvasRect& member, int axis) { return member.OwnSize(axis); }

    Margins padding;
    Vector2 spacing{0, 0};
    Vector2 alignment = TOP_LEFT;

    void CopyGroupTo(LayoutGroup& copy) const;

private:
    friend class CanvasRect;
    void ArrangeOrHold(int axis) const;
    void JoinParts(Parts& parts) override { parts.layout = this; }

    bool isHeld = false;
    std::vector<Ref<CanvasRect>> held;
};

// Places objects one after the other, from top to bottom or from left to right.
class StackLayout : public LayoutGroup {
public:
    enum class Sizes {
        Own,         // members keep their size
        Preferred,   // members get the size that they prefer, and flexible ones share the rest
        Stretched,   // members get the size that they prefer, and all share the rest
    };
    void SetSizes(Sizes width, Sizes height);
    void SetReversed(bool reversed);

    LayoutSize Measure(int axis) const override;
    void Arrange(int axis) const override;

protected:
    explicit StackLayout(int direction) : direction(direction) {}
    void CopyStackTo(StackLayout& copy) const;
    LayoutSize SizeOf(const CanvasRect& member, int axis) const;

private:
    int direction;
    std::array<Sizes, 2> sizes{Sizes::Preferred, Sizes::Preferred};
    bool reversed = false;
};

class VerticalLayout final : public StackLayout {
public:
    VerticalLayout() : StackLayout(1) {}
    void CopyLookTo(SceneObject& copy) const override { CopyStackTo(copy.Add<VerticalLayout>()); }
};

class HorizontalLayout final : public StackLayout {
public:
    HorizontalLayout() : StackLayout(0) {}
    void CopyLookTo(SceneObject& copy) const override { CopyStackTo(copy.Add<HorizontalLayout>()); }
};

// Places its members on top of each other. Each fills the room within the padding, and the largest decides how much
// room that is.
class PileLayout final : public LayoutGroup {
public:
    LayoutSize Measure(int axis) const override;
    void Arrange(int axis) const override;
    void CopyLookTo(SceneObject& copy) const override { CopyGroupTo(copy.Add<PileLayout>()); }
};

// Cells of one size, row by row from the upper left.
class GridLayout final : public LayoutGroup {
public:
    Vector2 CellSize() const { return cellSize; }
    void SetCellSize(Vector2 size);
    void SetColumns(int columns);   // 0: as many as fit the width

    LayoutSize Measure(int axis) const override;
    void Arrange(int axis) const override;
    void CopyLookTo(SceneObject& copy) const override;

private:
    int ColumnsFor(float width) const;

    Vector2 cellSize{100, 100};
    int columns = 0;
};

}   // namespace engine
