// For the bodies of the Beyond, whose distances can't be squared in a float.

uniform float _Starlit;   // 1 in the solar garden; on a tile it is lit like all else
uniform vec4 _SpotLightWorldPosition, _CustomLight;   // the nearest sun; a star of its own, if w is 1

float Magnitude(vec3 v) {
    float most = max(max(abs(v.x), abs(v.y)), max(abs(v.z), 1e-15));
    return most * max(length(v / most), 1e-6);
}

vec3 Way(vec3 v) { return v / Magnitude(v); }

vec3 ToStar(vec3 from) {
    if (_CustomLight.w > 0.0) return Way(_CustomLight.xyz - from);
    return _Starlit > 0.0 ? Way(_SpotLightWorldPosition.xyz - from) : -sunDirection.xyz;
}

// From 0 to 1, around a half.
float Billows(vec3 p, int octaves) {
    float sum = 0.5, weight = 0.62;
    for (int i = 0; i < octaves; ++i) {
        sum += weight * (Noise3(p) - 0.5);
        p = mat3(0.0, 1.6, 1.2, -1.6, 0.72, -0.96, -1.2, -0.96, 1.28) * p + 7.0;
        weight *= 0.55;
    }
    return sum;
}
