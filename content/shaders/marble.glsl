// A ball of swirling glass with a picture in it that always faces the eye. Keywords: FLAT (the mesh is a square on which
// the ball is only drawn), SPRITE_MODE (it has a picture), DISSOLVE.

#ifdef VERTEX

#include "plain"

#else

#include "dissolve"

in vec2 uvAt;
in vec3 normalAt, inWorld;
uniform vec4 _Color, _Glass;
uniform sampler2DArray _Picture;
uniform vec4 _SpriteRect;
uniform float _SpritePage, _SpriteModeToggle;   // 1 for a sprite, which is a mask for the ink
uniform float _FocalPoint, _ObjectDistance, _Disabledness, _DisabledStateMult;
out vec4 result;

// Where on the ball's outline a pixel lies, from -1 to 1.
vec2 OnDisc() {
#ifdef FLAT
    return vec2(uvAt.x, 1.0 - uvAt.y) * 2.0 - 1.0;
#else
    vec3 ahead = normalize(inWorld - camera.xyz), up = vec3(view[0].y, view[1].y, view[2].y);
    vec3 right = normalize(cross(up, ahead)), n = normalize(normalAt);
    return vec2(dot(n, right), dot(n, cross(ahead, right)));
#endif
}

void main() {
    vec2 p = OnDisc();
    float radius = length(p), bulge = sqrt(max(1.0 - radius * radius, 0.0));

    vec3 inside = vec3(p * (1.0 + 0.5 * (1.0 - bulge)), mod(time.y, 3600.0) * 0.12) * 1.5;
    float swirl = Noise3(inside + 1.8 * Noise3(inside * 1.3 + 7.0));
    float vein = pow(0.5 + 0.5 * sin(swirl * 14.0), 3.0) * (1.0 - 0.7 * _Disabledness);
    vec3 color = _Glass.rgb * (0.22 + 0.6 * swirl) + mix(_Glass.rgb, _Glass.gbr, 0.35) * vein * 0.55;
#ifdef SPRITE_MODE
    vec2 seen = p * (1.0 + _ObjectDistance * (1.9 - bulge)) / (1.6 * max(_FocalPoint, 0.01)) * 1.05;
    seen = vec2(0.5 + seen.x, 0.5 - seen.y);
    vec4 picture = texture(_Picture, vec3(mix(_SpriteRect.xy, _SpriteRect.zw, clamp(seen, 0.0, 1.0)), _SpritePage));
    if (seen != clamp(seen, 0.0, 1.0)) picture.a = 0.0;
    color = mix(color, picture.rgb * mix(vec3(1), vec3(1, 0.96, 0.86), _SpriteModeToggle), picture.a);
#endif
    float slant = 1.0 - bulge;
    color += (_Glass.rgb + 0.3) * slant * slant * (0.5 - 0.35 * p.y);
    color += smoothstep(0.3, 0.0, length((p - vec2(-0.42, 0.55)) * vec2(0.85, 1.25))) * 0.6;
    color = mix(color, vec3(dot(color, vec3(0.3, 0.59, 0.11))) * _DisabledStateMult, _Disabledness);
#ifdef DISSOLVE
    color += Dissolve(vec3(p, 0) * 0.5, uvAt);
#endif

    float opacity = _Color.a;
#ifdef FLAT
    opacity *= clamp((1.0 - radius) / max(fwidth(radius), 1e-5), 0.0, 1.0);
#endif
    result = vec4(color * _Color.rgb * opacity, opacity);
}

#endif
