// Faces in flat colours by the way they face. With TWO the left and right halves of the mesh's picture have a tone each,
// to which one colour is added on the sides and another on top; otherwise walls have one colour and the ground another.

#ifdef VERTEX

#include "plain"

#else

in vec2 uvAt;
in vec3 normalAt;
uniform vec4 _Tint, _BaseColorA, _HMultA, _VMultA, _BaseColorB, _HMultB, _VMultB;
uniform vec4 _HighlightColor, _ShadowColor;
out vec4 result;

void main() {
    vec3 n = abs(normalize(normalAt));
#ifdef TWO
    vec4 first = _BaseColorA + _HMultA * n.x + _VMultA * n.y, second = _BaseColorB + _HMultB * n.x + _VMultB * n.y;
    result = vec4((uvAt.x < 0.5 ? first : second).rgb * _Tint.rgb, 1);
#else
    result = vec4(mix(_HighlightColor.rgb * (1.0 - 0.25 * n.x), _ShadowColor.rgb, n.y), 1);
#endif
}

#endif
