// Something flat and round in space. Keywords: RINGS, SPIRAL, WHIRL, ZONE, GRID. content/materials.txt explains their values.

#include "starlight"

#ifdef VERTEX

in vec3 position;
in vec2 uv;
uniform mat4 place;

out vec2 at;   // from -1 to 1
out vec3 fromEye, toSun;   // in its own space

void main() {
    float size = Magnitude(place[0].xyz);
    mat3 back = transpose(mat3(place) / size);
    at = uv * 2.0 - 1.0;
    fromEye = back * ((place[3].xyz - camera.xyz) / size) + position;
    toSun = back * ToStar(place[3].xyz);
    gl_Position = viewProjection * (place * vec4(position, 1));
}

#else

in vec2 at;
in vec3 fromEye, toSun;

uniform vec4 _Color, _Inner, _Outer, _Knots, _Form;
uniform float _Seed;
out vec4 result;

vec2 Turned(vec2 p, float angle) { return mat2(cos(angle), -sin(angle), sin(angle), cos(angle)) * p; }

void main() {
    float r = length(at), across = clamp((r - _Form.x) / (1.0 - _Form.x), 0.0, 1.0);
    vec3 light = vec3(0);
    float cover = 0.0;

#ifdef RINGS
    float blur = fwidth(across), fine = mix(Noise(vec2(across * 70.0, _Seed)), 0.5, smoothstep(0.005, 0.03, blur));
    float dense = (0.35 + 0.65 * smoothstep(0.12, 0.3, across)) * (0.45 + 0.4 * Noise(vec2(across * 15.0, _Seed)) + 0.3 * fine);
    dense *= 1.0 - 0.9 * smoothstep(0.035 + blur, 0.02, abs(across - _Form.z));
    cover = min(dense, 1.0) * _Inner.a * smoothstep(0.0, 0.02 + blur, across) * smoothstep(1.0, 0.98 - blur, across);
    // The planet's shadow
    vec3 here = vec3(at.x, 0, at.y);
    float behind = dot(here, toSun), miss = length(here - toSun * behind);
    float sunlit = behind < 0.0 ? mix(0.1, 1.0, smoothstep(_Form.y * 0.97, _Form.y * 1.03, miss)) : 1.0;
    light = mix(_Inner.rgb, _Outer.rgb, across) * (0.8 + 0.35 * fine) * sunlit * cover;
#endif

#ifdef SPIRAL
    const float BAR = 0.2;
    float wound = log(max(r, 0.04) / BAR) / tan(radians(_Form.y));
    vec2 unwound = Turned(at, wound * 0.45);
    float clumps = Clouds(unwound * 9.0 + _Seed, 4), grains = Noise(at * 70.0 + _Seed);
    float angle = atan(at.y, at.x) - wound + _Form.w * (Clouds(at * 4.0 + _Seed, 3) - 0.44);
    float major = pow(0.5 + 0.5 * cos(_Form.x * angle), 2.6), minor = pow(0.5 - 0.5 * cos(_Form.x * angle), 4.0);
    float arms = (major + 0.55 * minor) * smoothstep(0.08, 0.26, r), edge = smoothstep(1.0, 0.55, r);
    float core = exp(-r * 7.5) * 1.5 + _Form.z * exp(-length(at * vec2(5.5, 15))) * 1.6;
    light = _Inner.rgb * _Inner.a * (core + 0.42 * exp(-r * 3.0) * edge);
    light += mix(_Inner.rgb, _Outer.rgb, smoothstep(0.1, 0.42, r)) * _Outer.a * edge * exp(-r * 0.9) *
             (0.13 + arms * (0.15 + 2.3 * clumps * clumps) * (0.8 + 0.4 * grains));
    light += _Knots.rgb * _Knots.a * arms * edge * smoothstep(0.68, 0.9, Noise(at * 38.0 + _Seed * 2.0)) * smoothstep(0.35, 0.6, clumps);
    // Dust lies along the inner side of each arm.
    float lanes = pow(0.5 + 0.5 * cos(2.0 * _Form.x * angle - 1.9), 2.0) * smoothstep(0.3, 0.62, Clouds(unwound * 14.0 + 30.0, 3));
    light *= 1.0 - vec3(0.6, 0.72, 0.82) * lanes * smoothstep(0.04, 0.16, r);
    // What lies right before the camera is its stars, not their glow.
    light = (1.0 - exp(-1.35 * light)) * smoothstep(0.04, 0.55, length(fromEye));
#endif

#ifdef WHIRL
    float streaks = Clouds(Turned(at, time.x * 0.25 + 5.0 * log(r + 0.01)) * 3.5 + _Seed, 3) + 0.35 * Noise(vec2(r * 40.0, _Seed));
    float coming = 1.0 + 0.4 * dot(normalize(vec2(-at.y, at.x) + 1e-5), Way(fromEye).xz);
    float dense = smoothstep(0.0, 0.04, across) * pow(1.0 - across, 1.6) * (0.45 + 1.3 * streaks);
    light = mix(_Inner.rgb, _Outer.rgb, sqrt(across)) * dense * coming * 1.5 * _Inner.a;
    cover = min(dense, 1.0) * 0.6 * _Inner.a;
#endif

#ifdef ZONE
    float dense = pow(sin(across * PI), 2.0) * (0.6 + 0.5 * Noise(vec2(r * 24.0, _Seed)));
    light = mix(_Inner.rgb, _Outer.rgb, across) * _Inner.a * dense * smoothstep(0.02, 0.4, length(fromEye));
#endif

#ifdef GRID
    vec2 cell = at * _Form.y, wire = abs(fract(cell + 0.5) - 0.5) / (fwidth(cell) + 1e-5);
    float reach = mix(max(abs(at.x), abs(at.y)), r, _Form.z);
    light = mix(_Inner.rgb, _Outer.rgb, min(r, 1.0)) * (0.1 + 0.8 * smoothstep(1.2, 0.2, min(wire.x, wire.y))) *
            smoothstep(1.0, 0.99 - 0.6 * _Form.z, reach);
#endif

    result = vec4(light, cover) * _Color.a;
}

#endif
