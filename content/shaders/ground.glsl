// The ground of gardens. It is smooth, so light is found for the corners of its triangles only, but for the edges of
// shadows. Keyword: THAWED (snow has melted, and shows the soil).

#ifdef VERTEX

#include "copies"
#include "light"

uniform vec4 _Color, _EmissionColor, _RimColor;
uniform float _Smoothness, _RimExponent;
#ifdef THAWED
uniform vec4 _Soil;   // no place is lighter
#endif

in vec3 normal;
in vec4 color;

out vec3 inWorld, normalAt;
out vec3 inShade, fromSun;

void main() {
    inWorld = (place * vec4(position, 1)).xyz;
    normalAt = normalize(mat3(place) * normal);
    vec3 own = _Color.rgb * color.rgb * tint.rgb;
#ifdef THAWED
    own = min(own, _Color.rgb * _Soil.rgb);
#endif
    vec3 toEye = normalize(camera.xyz - inWorld);
    vec3 shade = own * (SkyLight(normalAt) + LampLight(inWorld, normalAt)) + _EmissionColor.rgb;
    shade += _RimColor.rgb * _RimColor.a * pow(1.0 - max(dot(normalAt, toEye), 0.0), max(_RimExponent, 0.5));
    float mirrored = max(dot(normalAt, normalize(toEye - sunDirection.xyz)), 0.0);
    vec3 sun = own * smoothstep(-0.25, 1.0, dot(normalAt, -sunDirection.xyz)) +
               _Smoothness * pow(mirrored, exp2(1.0 + _Smoothness * 7.0));
    inShade = Fogged(shade, inWorld);
    fromSun = Fogged(shade + sunColor.rgb * sun, inWorld) - inShade;
    gl_Position = viewProjection * vec4(inWorld, 1);
}

#else

#include "light"

in vec3 inWorld, normalAt;
in vec3 inShade, fromSun;

out vec4 result;

void main() { result = vec4(inShade + fromSun * Sunshine(inWorld, normalAt), 1); }

#endif
