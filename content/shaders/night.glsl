// The night behind everything: deep glass and slow light. It drifts against the camera's way, so that what stands in
// front of it seems near. It is painted small; sky.glsl makes it large and adds the stars.
// Keyword: AROUND (it lies around the world instead, so that the square sides of a panorama join).

#ifdef VERTEX

out vec2 at;   // -1 to 1, y upwards

void main() { at = (CoverPicture() * 2.0 - 1.0) * vec2(1, -1); }

#else

in vec2 at;
uniform vec4 _Deep, _Low, _High, _Warm;

out vec4 result;   // opacity: how well one sees the stars

// Noise from 0 to 1 in which one sees no grid: what is random is how it rises at the corners of its cells.
float Slope(vec2 cell, vec2 way) { return dot(vec2(Hash(cell), Hash(cell + 17.0)) * 2.0 - 1.0, way); }

float Mist(vec2 p) {
    vec2 cell = floor(p), f = fract(p), t = f * f * f * (f * (f * 6.0 - 15.0) + 10.0);
    const vec2 e = vec2(0, 1);
    return 0.5 + 0.8 * mix(mix(Slope(cell, f), Slope(cell + e.yx, f - e.yx), t.x),
                           mix(Slope(cell + e.xy, f - e.xy), Slope(cell + 1.0, f - 1.0), t.x), t.y);
}

float Mists(vec2 p, int octaves) {
    float sum = 0.0, weight = 0.5;
    p = mat2(0.6, 0.8, -0.8, 0.6) * p + 41.0;   // nothing lies along the picture's edges
    for (int i = 0; i < octaves; ++i) {
        sum += weight * Mist(p);
        p = mat2(1.6, 1.2, -1.2, 1.6) * p + 17.0;
        weight *= 0.5;
    }
    return sum;
}

void main() {
#ifdef AROUND
    vec3 towards = normalize(vec3(at, 1) * mat3(view));
    vec2 p = towards.xy * vec2(1.6, 1.3) + towards.z * vec2(0.2, 0.3);
    float shade = 1.0;
#else
    float aspect = target.x / target.y;
    vec2 p = at * vec2(aspect, 1) / max(min(aspect, 1.0), 0.6);
    float shade = 1.0 - 0.11 * dot(at, at);
#endif
    vec2 way = camera.xy * 0.01;
    float slow = time.y * 0.012;

    // Two slow clouds bend where the lights lie.
    vec2 drift = vec2(Mists(p * 0.7 + way * 0.3 + slow, 3), Mists(p * 0.7 - slow + 40.0, 3)) - 0.44;
    vec2 q = p + drift * 1.1;
    float low = exp(-dot(q - vec2(-0.55, -1.05), (q - vec2(-0.55, -1.05)) * vec2(0.45, 1.1)));
    float high = exp(-dot(q - vec2(1.25, 1.15), (q - vec2(1.25, 1.15)) * vec2(1.0, 0.9)));
    float warm = exp(-dot(q - vec2(0.2, -0.2), (q - vec2(0.2, -0.2)) * vec2(0.5, 0.7)));

    vec3 color = _Deep.rgb;
    color = mix(color, _Warm.rgb, warm * 0.55);
    color = mix(color, _Low.rgb, low * 0.85);
    color = mix(color, _High.rgb, high * 0.8);

    // Folds in the glass, as faint as breath on it.
    float folds = Mists(q * vec2(1.4, 2.6) + way + vec2(slow * 2.0, -slow), 4);
    color *= 0.82 + 0.42 * folds;

    float open = mix(0.5, 1.0, smoothstep(0.75, 0.3, folds));
    result = vec4(color, open) * shade;
}

#endif
