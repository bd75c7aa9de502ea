// The specks of a mesh from MakeCloud, each turned to the camera. They are stars without a keyword; GAS and DUST are
// ragged, HAZE is soft, FLARE has rays, and LENS is a thin ring.

#ifdef VERTEX

#include "starlight"

in vec3 position;
in vec3 normal;   // its size, and which of the ragged shapes it has
in vec2 uv;
in vec4 color;

uniform mat4 place;
uniform vec4 _Color;
// In heights of the picture: its least and its largest size. Then how much of its light it loses when it is kept from
// shrinking, where 2 is as much as it should; and the size at which it has faded because the camera is inside it.
uniform vec4 _ViewSizes;

out vec2 at;
out vec4 tint;
out float shape;

void main() {
    vec4 middle = viewProjection * (place * vec4(position - vec3(uv * normal.x * 0.36, 0), 1));
    float size = normal.x * (Magnitude(place[0].xyz) / middle.w) * camera.w * target.w;
    float drawn = clamp(size, _ViewSizes.x, _ViewSizes.y);
    tint = color * _Color;
    tint.a *= pow(clamp(size / drawn, 1e-6, 1.0), _ViewSizes.z);
    if (_ViewSizes.w > 0.0) tint.a *= smoothstep(_ViewSizes.w, _ViewSizes.w * 0.3, size);
    at = uv;
    shape = normal.y;
    gl_Position = vec4(middle.xy + uv * (drawn * target.y * target.zw) * middle.w, middle.zw);
    if (middle.w <= 0.0 || tint.a < 0.001) gl_Position = vec4(2, 2, 2, 1);
}

#else

in vec2 at;
in vec4 tint;
in float shape;
out vec4 result;

void main() {
    float r = length(at), inside = max(1.0 - r * r, 0.0), dense;
#ifdef GAS
#define PUFF
#elif defined(DUST)
#define PUFF
#endif
#ifdef PUFF
    vec2 p = mat2(cos(shape), sin(shape), -sin(shape), cos(shape)) * at * vec2(1.3, 2.0) + shape * 3.7;
    dense = inside * inside * smoothstep(0.2, 0.85, 0.62 * Noise(p) + 0.38 * Noise(p * 2.7 + 5.0)) * 1.6;
#elif defined(HAZE)
    dense = inside * inside * exp(-r * 3.2) * 1.5;
#elif defined(FLARE)
    vec2 away = abs(at);
    float rays = exp(-min(away.x, away.y) * 55.0) * pow(max(1.0 - max(away.x, away.y), 0.0), 2.5);
    dense = inside * (exp(-r * 11.0) * 2.6 + exp(-r * 4.0) * 0.35) + 0.75 * rays;
#elif defined(LENS)
    dense = inside * (exp(-abs(r - 0.52) * 45.0) * 2.0 + exp(-abs(r - 0.56) * 8.0) * 0.7);
#else
    dense = inside * exp(-r * r * 3.5) * 1.7;
#endif
    dense *= tint.a;
#ifdef DUST
    dense = min(dense, 1.0);
    result = vec4(tint.rgb * dense, dense);
#elif defined(GAS)
    // Gas swallows a little of what lies behind it, so that many puffs together keep their colour.
    result = vec4(tint.rgb * dense, min(0.6 * dense, 1.0));
#else
    result = vec4(tint.rgb * dense, 0);
#endif
}

#endif
