// Burns holes with glowing edges into what has the keyword DISSOLVE. How far is said in one of three ways:
//     DISSOLVE_BY_VALUE      _DissolvePower from -0.2, gone, to 0.65, whole
//     DISSOLVE_BY_FRACTION   _DissolveFraction from 0, gone, to 1, along two axes; with _NewDissolve it is such a value
//     neither                _DissolvePower from 0, whole, to 1, gone

uniform float _DissolvePower, _DissolveFraction, _NewDissolve;
uniform sampler2DArray _DissolveTex;
uniform float _DissolveHasTex, _DissolveUVMode, _DissolveInvert, _DissolveThreshold, _DissolveBurnFraction;
uniform vec4 _DissolveMSExtents, _DissolveMSOffsets, _DissolveMSFadeAxisU, _DissolveMSFadeAxisV;
uniform vec4 _DissolveSampleColor, _DissolveFadeRemap;
uniform vec4 _DissolveColor;   // of the edge; embers unless it is given

float DissolvePattern(vec3 p, vec2 uv, vec4 channel) {
    if (_DissolveHasTex > 0.5) return dot(texture(_DissolveTex, vec3(uv, 0)), channel);
    return smoothstep(0.12, 0.88, Noise3(p * 4.0) * 0.7 + Noise3(p * 13.0) * 0.3);
}

// Discards what is gone, and answers the light of the edge. `p` is a place in the space of the mesh.
vec3 Dissolve(vec3 p, vec2 uv) {
    float turn = DissolvePattern(p, p.xy + p.z * 0.5, vec4(1, 0, 0, 0));   // when it appears, from 0 to 1
    float edge = 0.1, there = 1.0 - _DissolvePower;
#ifdef DISSOLVE_BY_VALUE
    there = (_DissolvePower + 0.2) / 0.85;
#endif
#ifdef DISSOLVE_BY_FRACTION
    there = _NewDissolve > 0.5 ? (_DissolveFraction + 0.2) / 0.85 : _DissolveFraction;
    if (_NewDissolve < 0.5) {
        vec3 q = p / _DissolveMSExtents.xyz + _DissolveMSOffsets.xyz;
        float pattern = DissolvePattern(q, _DissolveUVMode > 0.5 ? uv : q.xy + q.z * 0.5, _DissolveSampleColor);
        float along = 0.5 + 0.25 * dot(vec4(q, 1), _DissolveMSFadeAxisU + _DissolveMSFadeAxisV);
        turn = smoothstep(_DissolveFadeRemap.x - 0.3, _DissolveFadeRemap.y + 0.3, mix(along, pattern, _DissolveThreshold));
        edge = max(_DissolveBurnFraction, 1e-3);
    }
#endif
    float left = there * (1.0 + 2.0 * edge) - edge - turn;
    if (_DissolveInvert > 0.5) left = -left;
    if (left < 0.0) discard;
    return (_DissolveColor.a > 0.0 ? _DissolveColor.rgb : vec3(1.7, 0.85, 0.3)) * smoothstep(edge, 0.0, left);
}
