// A ball in space, painted by noise. Keywords: ROCK, GAS, STAR, SHELL, DISSOLVE. content/materials.txt explains
// their values.

#include "starlight"

uniform vec4 _Shape;   // how fine its pattern is, its seed, how lumpy it is

#ifdef VERTEX

in vec3 position;
in vec3 normal;
uniform mat4 place;

out vec3 home, normalAt, around, fromEye, toSun;   // lengths in its own diameters

void main() {
    float size = Magnitude(place[0].xyz);
    mat3 turn = mat3(place) / size;
    vec3 shaped = position * (1.0 + _Shape.z * (Billows(normal * 1.3 + _Shape.y, 3) - 0.5));
    home = normal;
    normalAt = transpose(inverse(turn)) * normal;
    around = turn * shaped;
    fromEye = (place[3].xyz - camera.xyz) / size + around;
    toSun = ToStar(place[3].xyz);
    gl_Position = viewProjection * (place * vec4(shaped, 1));
}

#else

#include "dissolve"

in vec3 home, normalAt, around, fromEye, toSun;

uniform vec4 _Color, _Low, _High, _Patches, _Veins, _Caps, _Air, _Spot, _SpotAt, _Clouds;
uniform float _Craters, _Shine, _Bands, _Storms;
out vec4 result;

// How far a place is from the spot, in its radii.
float FromSpot(vec3 p, float squash) {
    vec2 at = radians(_SpotAt.xy);
    vec3 middle = vec3(cos(at.y) * sin(at.x), sin(at.y), -cos(at.y) * cos(at.x));
    return length((p - middle) * vec3(1, squash, 1)) / max(_SpotAt.z, 1e-4);
}

// At most one in a cell: how deep it lies there, and how bright its rim and floor are.
vec2 Crater(vec3 p) {
    vec3 cell = floor(p);
    if (Hash3(cell + 3.0) > _Craters) return vec2(0);
    float radius = 0.17 + 0.2 * Hash3(cell + 9.0);
    vec3 middle = 0.5 + (vec3(Hash3(cell), Hash3(cell + 17.0), Hash3(cell + 41.0)) - 0.5) * (1.0 - 2.6 * radius);
    float away = distance(fract(p), middle) / radius, rim = smoothstep(1.3, 0.95, away), bowl = smoothstep(1.0, 0.55, away);
    return vec2((0.35 * rim - bowl) * radius, (rim - bowl) * 0.7 + rim * (Hash3(cell + 5.0) - 0.55));
}

vec3 Bumped(vec3 n, float height) {
    vec3 alongX = dFdx(around), alongY = dFdy(around), acrossX = cross(alongY, n), acrossY = cross(n, alongX);
    float area = dot(alongX, acrossX);
    return normalize(abs(area) * n - sign(area) * (dFdx(height) * acrossX + dFdy(height) * acrossY) + n * 1e-12);
}

// By day, at dusk and in the night, and through its air.
vec3 Lit(vec3 color, vec3 n, vec3 bumped, float towards) {
    float facing = dot(n, toSun), day = smoothstep(-0.1 - 0.15 * _Air.a, 0.3, facing);
    float light = day * (0.3 + 0.85 * pow(max(dot(bumped, toSun), 0.0), 0.8));
    vec3 lit = color * (light * (0.72 + 0.28 * sqrt(towards)) + vec3(0.06, 0.075, 0.125));
    float edge = pow(1.0 - towards, 2.6) * _Air.a;
    return mix(lit, _Air.rgb * (1.15 * day + 0.05), edge);
}

void main() {
    vec3 p = normalize(home), n = normalize(normalAt), q = p * _Shape.x + _Shape.y;
    float towards = abs(dot(n, Way(fromEye)));
    vec3 lit;
    float cover = 1.0;

#ifdef ROCK
    float ground = Billows(q * 2.2, 5), wide = Billows(q * 0.8 + 20.0, 4);
    vec3 color = mix(_Low.rgb, _High.rgb, smoothstep(0.25, 0.75, ground));
    float border = mix(0.78, 0.3, _Patches.a), patches = smoothstep(border - 0.035, border + 0.035, wide) * step(0.01, _Patches.a);
    color = mix(color, _Patches.rgb * (0.8 + 0.4 * ground), patches);
    color = mix(color, _Spot.rgb, _Spot.a * smoothstep(1.1, 0.85, FromSpot(p, 1.0) + 1.2 * (ground - 0.5)));
    vec2 craters = Crater(p * 2.6 + _Shape.y) * vec2(0.22, 1) + Crater(p.yzx * 5.7 + 1.3) * vec2(0.11, 1) + Crater(p.zxy * 12.3) * vec2(0.05, 0.8);
    craters *= 1.0 - 0.7 * patches;
    color *= 1.0 + 0.22 * craters.y;
    float veins = 0.0;
    if (_Veins.a > 0.0) {
        veins = smoothstep(0.022, 0.0, abs(Billows(q * vec3(0.7, 1.5, 0.7) + 40.0, 2) - 0.5) + 0.02 * (ground - 0.5)) +
                0.6 * smoothstep(0.02, 0.0, abs(Billows(q.yzx * vec3(2.8, 1.2, 1.9) + 60.0, 2) - 0.48));
        veins = min(veins, 1.0) * _Veins.a;
        color = mix(color, _Veins.rgb, veins);
    }
    color = mix(color, _Caps.rgb, step(0.01, _Caps.a) * smoothstep(0.98 - _Caps.a, 1.03 - _Caps.a, abs(p.y) + 0.22 * (ground - 0.5)));
    float clouds = 0.0;
    if (_Clouds.a > 0.0) clouds = _Clouds.a * smoothstep(0.5, 0.75, Billows(p * vec3(2.5, 5, 2.5) + 2.0 * wide + time.x * 0.01, 4));
    color = mix(color, _Clouds.rgb, clouds);
    lit = Lit(color, n, Bumped(n, (0.35 * craters.x + 0.012 * ground) * (1.0 - 0.8 * _Air.a)), towards);
    lit += _Shine * (_Veins.rgb * veins + _Patches.rgb * patches * ground);
#endif

#ifdef GAS
    float eddies = Billows(q * vec3(1.6, 4.5, 1.6) + 1.5 * Noise3(q * 2.0), 4) - 0.5, spot = FromSpot(p, 1.7);
    float latitude = p.y + _Storms * eddies + _Spot.a * 0.07 * smoothstep(1.7, 0.6, spot) * sin(spot * 5.0);
    float belts = Noise(vec2(latitude * _Bands, _Shape.y)), fine = Noise(vec2(latitude * _Bands * 4.3, _Shape.y + 9.0));
    vec3 color = mix(_Low.rgb, _High.rgb, smoothstep(0.2, 0.75, 0.72 * belts + 0.28 * fine));
    color = mix(color, _Patches.rgb, _Patches.a * smoothstep(0.55, 0.9, Noise(vec2(latitude * _Bands * 1.7, _Shape.y + 4.0))));
    color = mix(color, _Caps.rgb, _Caps.a * smoothstep(0.55, 0.95, abs(latitude)));
    color = mix(color, _Spot.rgb * (0.92 + 0.1 * sin(spot * 9.0)), _Spot.a * smoothstep(1.0, 0.8, spot + eddies * 0.5));
    color = mix(color, _Clouds.rgb, _Clouds.a * smoothstep(0.16, 0.3, eddies));
    lit = Lit(color, n, n, towards) + _Shine * color;
#endif

#ifdef STAR
    float grains = Billows(q * 4.0 + time.x * 0.05, 3), cells = Billows(q + 11.0 - time.x * 0.02, 3);
    lit = mix(_Low.rgb, _High.rgb, clamp(pow(towards, 0.75) * (0.3 + 0.75 * grains + 0.45 * cells), 0.0, 1.15)) * _Shine;
    lit *= 1.0 - _Patches.a * smoothstep(0.72, 0.8, Billows(q * 0.9 + 30.0, 3));
#endif

#ifdef SHELL
    float mottle = Billows(q, 5), edge = pow(1.0 - towards, 2.2) * smoothstep(0.0, 0.12, towards);
    vec3 color = mix(mix(_Low.rgb, _Patches.rgb, smoothstep(0.3, 0.5, mottle)), _High.rgb, smoothstep(0.52, 0.7, mottle));
    vec2 cell = vec2(atan(p.x, p.z), asin(clamp(p.y, -1.0, 1.0))) * _Bands / PI, wire = abs(fract(cell) - 0.5) / (fwidth(cell) + 1e-5);
    float wires = _Bands > 0.0 ? smoothstep(1.1, 0.2, min(wire.x, wire.y)) : 0.0;
    // From inside it would be a wall.
    float seen = smoothstep(0.25, 0.9, Magnitude(fromEye - around)) * (gl_FrontFacing ? 1.0 : 0.35 * (1.0 - _Low.a));
    lit = (color * _Low.a * (0.45 + 0.55 * towards) + _Air.rgb * _Air.a * (edge * (0.5 + mottle) * 1.6 + 0.6 * wires)) * seen;
    cover = _Low.a * _Low.a * seen;
#endif

#ifdef DISSOLVE
    lit += Dissolve(home * 0.5, vec2(0));
#endif
    result = vec4(lit + Grain() * cover, cover) * _Color.a;
}

#endif
