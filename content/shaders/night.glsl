// The night behind everything: deep glass, slow light, and a few stars far away. It drifts against the camera's way, so
// that what stands in front of it seems near.

#ifdef VERTEX

out vec2 at;   // -1 to 1, y upwards

void main() {
    vec2 corner = vec2(gl_VertexID & 1, gl_VertexID >> 1);
    at = corner * 2.0 - 1.0;
    gl_Position = vec4(at, 0, 1);
}

#else

in vec2 at;
uniform vec4 _Deep, _Low, _High, _Warm;
uniform float _Stars;

out vec4 result;

// One layer of stars: at most one in each cell, most cells dark.
vec3 Stars(vec2 p, float cells, float share) {
    p *= cells;
    vec2 cell = floor(p);
    float lot = Hash(cell);
    if (lot > share) return vec3(0);
    vec2 place = vec2(Hash(cell + 11.0), Hash(cell + 23.0)) * 0.7 + 0.15;
    float size = mix(0.5, 1.5, pow(Hash(cell + 37.0), 4.0));   // in pixels
    float pixels = length((p - cell - place) / cells * target.y * 0.5);
    float breath = 0.75 + 0.25 * sin(time.y * mix(0.2, 0.9, Hash(cell + 5.0)) + lot * 900.0);
    vec3 tint = mix(vec3(0.65, 0.8, 1.0), vec3(1.0, 0.9, 0.75), Hash(cell + 51.0));
    float light = exp(-pixels * pixels / (size * size * target.y / 900.0));
    return tint * light * breath * mix(0.15, 0.75, Hash(cell + 71.0));
}

void main() {
    float aspect = target.x / target.y;
    vec2 p = at * vec2(aspect, 1) / max(min(aspect, 1.0), 0.6);
    vec2 way = camera.xy * 0.01;
    float slow = time.y * 0.012;

    // Two slow clouds bend where the lights lie.
    vec2 drift = vec2(Clouds(p * 0.7 + way * 0.3 + slow, 3), Clouds(p * 0.7 - slow + 40.0, 3)) - 0.44;
    vec2 q = p + drift * 1.1;
    float low = exp(-dot(q - vec2(-0.55, -1.05), (q - vec2(-0.55, -1.05)) * vec2(0.45, 1.1)));
    float high = exp(-dot(q - vec2(1.25, 1.15), (q - vec2(1.25, 1.15)) * vec2(1.0, 0.9)));
    float warm = exp(-dot(q - vec2(0.2, -0.2), (q - vec2(0.2, -0.2)) * vec2(0.5, 0.7)));

    vec3 color = _Deep.rgb;
    color = mix(color, _Warm.rgb, warm * 0.55);
    color = mix(color, _Low.rgb, low * 0.85);
    color = mix(color, _High.rgb, high * 0.8);

    // Folds in the glass, as faint as breath on it.
    float folds = Clouds(q * vec2(1.4, 2.6) + way + vec2(slow * 2.0, -slow), 4);
    color *= 0.82 + 0.42 * folds;

    float open = smoothstep(0.75, 0.3, folds);
    color += _Stars * (Stars(p + way * 0.5, 9.0, 0.22) + Stars(p + way * 0.25 + 7.3, 19.0, 0.12)) * mix(0.5, 1.0, open);
    color *= 1.0 - 0.22 * dot(at, at) * 0.5;
    result = vec4(color + Grain(), 1);
}

#endif
