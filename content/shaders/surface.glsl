// Solid things in the light of the sky, one sun and some lamps. Keywords: TEXTURE, RIM, DISSOLVE, GLITCH, HEAVENLY (no fog
// reaches it), ALIVE (it moves by the stirs of its mesh), CLAY (the rim of the surroundings),
// GLASS (thicker towards its outline), MIRROR (it shows its surroundings, as far as _Reflection says),
// BLEND (from _MainTex to _SecTex by _Blend; where they aren't opaque, it glows), STONE (only its light and dark are
// left of its colours), VEILED (as dense as _Opacity says).

#ifdef VERTEX

#include "copies"
#include "glitch"

in vec3 normal;
in vec2 uv;
in vec4 color;
in vec4 finish;

out vec3 inWorld, inMesh;
out vec3 normalAt;
out vec2 uvAt;
out vec4 colorAt;
out vec3 finishAt;

void main() {
    vec3 p = Stirred();
#ifdef GLITCH
    p.xz += Slip(position.y) * 0.06;
#endif
    inMesh = position;
    vec4 world = place * vec4(p, 1);
    inWorld = world.xyz;
    normalAt = mat3(place) * normal;
    uvAt = uv;
    colorAt = color * tint;
    finishAt = finish.xyz;
    gl_Position = viewProjection * world;
}

#else

#include "light"
#include "dissolve"
#include "glitch"

in vec3 inWorld, inMesh;
in vec3 normalAt;
in vec2 uvAt;
in vec4 colorAt;
in vec3 finishAt;   // how deep in a crease it lies, its glow, its gloss

uniform vec4 _Color;
uniform vec4 _EmissionColor;
uniform float _Smoothness;
uniform float _Reflection;
uniform vec4 _RimColor;
uniform float _RimExponent;
uniform vec4 _MainTex_ST;   // repeats and offset
uniform sampler2DArray _MainTex;
#ifdef BLEND
uniform sampler2DArray _SecTex;
uniform float _Blend;
#endif
uniform float _Opacity;

out vec4 result;

void main() {
    vec3 n = normalize(gl_FrontFacing ? normalAt : -normalAt);
    vec3 toEye = normalize(camera.xyz - inWorld);
    vec4 color = _Color * colorAt;
#ifdef TEXTURE
    color *= texture(_MainTex, vec3(uvAt * _MainTex_ST.xy + _MainTex_ST.zw, 0));
#endif
    float glow = finishAt.y;
#ifdef BLEND
    vec4 picture = mix(texture(_MainTex, vec3(uvAt, 0)), texture(_SecTex, vec3(uvAt, 0)), _Blend);
    color.rgb *= picture.rgb;
    glow = 1.0 - picture.a;
#endif
#ifdef STONE
    color.rgb = _Color.rgb * (0.55 + 0.6 * dot(colorAt.rgb, vec3(0.3, 0.55, 0.15)));
    glow = 0.0;
#endif
#ifdef VEILED
    color.a *= _Opacity;
#endif

    vec3 lit = Lit(color.rgb, inWorld, n, toEye, finishAt.x, max(_Smoothness, finishAt.z));
#ifdef CLAY
    lit = Gentle(lit + Rim(color.rgb, n, toEye) * (1.0 - finishAt.x));
#endif
    lit = Glowing(lit, color.rgb, glow);
#ifdef GLASS
    float slant = 1.0 - max(dot(n, toEye), 0.0);
    color.a = mix(color.a, sqrt(color.a), slant * slant);
    lit += color.rgb * (0.18 + slant * slant * 0.5);
#endif
#ifdef MIRROR
    lit = mix(lit, Mirrored(reflect(-toEye, n)) * mix(color.rgb, vec3(1), 0.5), _Reflection);
#endif
#ifdef RIM
    lit += _RimColor.rgb * _RimColor.a * pow(1.0 - max(dot(n, toEye), 0.0), max(_RimExponent, 0.5));
#endif
    lit += _EmissionColor.rgb;

#ifdef GLITCH
    lit = Glitched(lit, inMesh.y);
#endif
#ifdef DISSOLVE
    lit += Dissolve(inMesh, uvAt);
#endif
#ifndef HEAVENLY
    lit = Fogged(lit, inWorld);
#endif
    result = vec4(lit * color.a, color.a);
}

#endif
