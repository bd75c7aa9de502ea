#pragma once

namespace engine {

// Ways from 0 to 1 in the time from 0 to 1. In: slow start, Out: soft arrival, InOut: both. Back swings a little past
// its end, Bounce falls and springs.
float Linear(float t);
float InQuad(float t), OutQuad(float t), InOutQuad(float t);
float InCubic(float t), OutCubic(float t), InOutCubic(float t);
float InQuart(float t), OutQuart(float t);
float InExpo(float t), OutExpo(float t), InOutExpo(float t);
float InCirc(float t), OutCirc(float t);
float InSine(float t), OutSine(float t), InOutSine(float t);
float InBack(float t), OutBack(float t), InOutBack(float t);
float InBounce(float t), OutBounce(float t), InOutBounce(float t);
float Smooth(float t);   // soft at both ends; 0 before the start, 1 after the end

// A curve drawn by hand: keys with their slopes, smooth between them, level before the first and after the last.
class Curve {
public:
    struct Key {
        float time, value, slopeIn = 0, slopeOut = 0;
    };

    Curve() = default;
    Curve(std::initializer_list<Key> keys) : Curve(std::vector<Key>(keys)) {}
    explicit Curve(std::vector<Key> keys);

    float At(float time) const;
    const std::vector<Key>& Keys() const { return keys; }

private:
    std::vector<Key> keys;
};

// How a tween goes: one of the functions above or a curve of its own.
class Easing {
public:
    Easing(float (*function)(float) = Linear) : function(function) {}
    Easing(Curve curve) : curve(std::make_shared<Curve>(std::move(curve))) {}
    float At(float t) const { return curve ? curve->At(t) : function(t); }

private:
    float (*function)(float) = Linear;
    std::shared_ptr<const Curve> curve;
};

}   // namespace engine
