// A sprite that needs more than a colour. Keywords: FILL, DISSOLVE, GRAY, BLUR.

#ifdef VERTEX

#include "plain"

#else

#include "dissolve"

in vec2 uvAt;
uniform sampler2DArray _MainTex;
uniform vec4 _MainTex_Part;   // the sprite's part of its atlas
uniform float _MainTex_Page;
uniform vec4 _Color;
uniform float _FillAmount, _StartAngle, _Clockwise;
out vec4 result;

vec4 PictureAt(vec2 p) { return texture(_MainTex, vec3(mix(_MainTex_Part.xy, _MainTex_Part.zw, p), _MainTex_Page)); }

void main() {
#ifdef BLUR
    vec4 sum = vec4(0);
    for (int i = 0; i < 49; ++i) {
        vec2 p = uvAt + (vec2(i % 7, i / 7) - 3.0) * 0.035;
        vec4 picture = PictureAt(clamp(p, 0.0, 1.0));
        if (p == clamp(p, 0.0, 1.0)) sum += vec4(picture.rgb * picture.a, picture.a);   // beside it lie other sprites
    }
    vec4 color = vec4(sum.rgb / max(sum.a, 1e-4), sum.a / 49.0) * _Color;
#else
    vec4 color = PictureAt(uvAt) * _Color;
#endif
#ifdef GRAY
    color.rgb = vec3(dot(color.rgb, vec3(0.3, 0.59, 0.11)));
#endif
#ifdef FILL
    vec2 p = vec2(uvAt.x, 1.0 - uvAt.y) - 0.5;
    float turn = (degrees(atan(p.y, p.x)) - _StartAngle) * (_Clockwise > 0.5 ? -1.0 : 1.0);
    float beyond = (fract(turn / 360.0) - _FillAmount) * 2.0 * PI * length(p) / max(length(fwidth(uvAt)), 1e-6);
    if (_FillAmount < 1.0) color.a *= clamp(0.5 - beyond, 0.0, 1.0);
#endif
#ifdef DISSOLVE
    color.rgb += Dissolve(vec3(uvAt * 1.5, 0), uvAt);
#endif
    result = vec4(color.rgb * color.a, color.a);
}

#endif
