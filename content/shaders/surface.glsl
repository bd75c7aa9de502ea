// Solid things in the light of the sky and one sun. Keywords: TEXTURE, RIM, DISSOLVE, HEAVENLY
// (no fog reaches it), SWAY (plants in the wind), ALIVE (creatures from MakeCreature breathe, and walk at their _Pace).

#ifdef VERTEX

in vec3 position;
in vec3 normal;
in vec2 uv;
in vec4 color;

uniform mat4 place;
uniform float _Sway;     // how far a plant bends at a height of one unit
uniform float _Pace;     // steps a second
uniform float _Stride;   // how far a foot swings

out vec3 inWorld;
out vec3 normalAt;
out vec2 uvAt;
out vec4 colorAt;

// Legs have their part of the step in uv.x and their way down in uv.y; the body has -1 and its way from tail to snout.
vec3 Move(vec3 p) {
    float own = dot(place[3].xz, vec2(1.7, 2.9));
#ifdef SWAY
    float wind = sin(time.x * 0.9 + own) + 0.5 * sin(time.x * 2.3 + own * 1.7 + p.y * 3.0);
    p.xz += vec2(0.9, 0.4) * wind * _Sway * p.y * p.y;
#endif
#ifdef ALIVE
    if (uv.x < 0.0) {
        float tail = max(0.45 - uv.y, 0.0);
        p.x += sin(time.x * (1.1 + _Pace * 2.0) + own + uv.y * 7.0) * tail * tail * 0.9 * max(_Stride, 0.15);
        p.y += sin(time.x * 1.6 + own) * 0.006 + abs(sin(time.x * _Pace * PI)) * _Stride * 0.08;
    } else {
        float step = (time.x * _Pace + uv.x) * 2.0 * PI, moves = min(_Pace, 1.0);
        p.z += sin(step) * uv.y * _Stride * moves;
        p.y += max(cos(step), 0.0) * uv.y * uv.y * _Stride * 0.5 * moves;
    }
#endif
    return p;
}

void main() {
    vec4 world = place * vec4(Move(position), 1);
    inWorld = world.xyz;
    normalAt = mat3(place) * normal;
    uvAt = uv;
    colorAt = color;
    gl_Position = viewProjection * world;
}

#else

in vec3 inWorld;
in vec3 normalAt;
in vec2 uvAt;
in vec4 colorAt;

uniform vec4 _Color;
uniform vec4 _EmissionColor;
uniform float _Smoothness;
uniform vec4 _RimColor;
uniform float _RimExponent;
uniform vec4 _MainTex_ST;   // repeats and offset
uniform sampler2DArray _MainTex;
uniform float _DissolveAmount;
uniform vec4 _DissolveColor;

uniform sampler2DArray shadowPicture;   // how near to the sun something stands

out vec4 result;

// How much of the sun reaches this place: the mean of nine looks, for soft edges.
float Sunshine(vec3 n) {
    if (sunDirection.w <= 0.0) return 1.0;
    vec3 at = (shadowMatrix * vec4(inWorld + n * 0.02, 1)).xyz;
    if (max(abs(at.x), abs(at.y)) > 1.0) return 1.0;
    vec2 size = vec2(textureSize(shadowPicture, 0).xy), uv = at.xy * vec2(0.5, -0.5) + 0.5;
    float hidden = 0.0;
    for (int x = -1; x <= 1; ++x) {
        for (int y = -1; y <= 1; ++y) {
            hidden += step(at.z + 0.0004, texture(shadowPicture, vec3(uv + vec2(x, y) * 1.2 / size, 0)).r);
        }
    }
    float edge = smoothstep(0.9, 1.0, max(abs(at.x), abs(at.y)));
    return 1.0 - hidden / 9.0 * sunDirection.w * (1.0 - edge);
}

void main() {
    vec3 n = normalize(gl_FrontFacing ? normalAt : -normalAt);
    vec3 toEye = normalize(camera.xyz - inWorld);
    vec4 color = _Color * colorAt;
#ifdef TEXTURE
    color *= texture(_MainTex, vec3(uvAt * _MainTex_ST.xy + _MainTex_ST.zw, 0));
#endif

    vec3 light = mix(equatorLight.rgb, n.y > 0.0 ? skyLight.rgb : groundLight.rgb, abs(n.y));
    float facing = dot(n, -sunDirection.xyz), sunshine = facing > -0.15 ? Sunshine(n) : 0.0;
    light += sunColor.rgb * smoothstep(-0.15, 1.0, facing) * sunshine;
    vec3 lit = color.rgb * light;

    vec3 between = normalize(toEye - sunDirection.xyz);
    float shine = exp2(1.0 + _Smoothness * 9.0);
    lit += sunColor.rgb * _Smoothness * pow(max(dot(n, between), 0.0), shine) * sunshine;
#ifdef RIM
    lit += _RimColor.rgb * _RimColor.a * pow(1.0 - max(dot(n, toEye), 0.0), max(_RimExponent, 0.5));
#endif
    lit += _EmissionColor.rgb;

#ifdef DISSOLVE
    float left = Noise3(inWorld * 6.0) - _DissolveAmount * 1.1 + 0.05;
    if (left < 0.0) discard;
    lit += _DissolveColor.rgb * smoothstep(0.08, 0.0, left);
#endif
#ifndef HEAVENLY
    float away = clamp((distance(camera.xyz, inWorld) - fogRange.x) * fogRange.y, 0.0, 1.0) * fogColor.w;
    lit = mix(lit, fogColor.rgb, away);
#endif
    result = vec4(lit * color.a, color.a);
}

#endif
