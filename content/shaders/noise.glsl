// Snow, rolling waves and scanlines over a panel, in bursts: see UIGlitchOverlay.

#ifdef VERTEX

#include "plain"

#else

in vec2 uvAt;
uniform vec4 _Color;
uniform float _GlitchInterval, _GlitchRate, _ResHorizontal, _ResVertical;
uniform float _WhiteNoiseIntensity, _WaveNoiseIntensity, _ScanlineGlitchEnabled, _OverallAlpha;
out vec4 result;

void main() {
    float length = _GlitchInterval * (1.0 - _GlitchRate);
    float burst = length > 0.0 ? smoothstep(0.0, 1.0, 1.0 - mod(time.y, _GlitchInterval) / length) : 0.0;
    float beat = mod(floor(time.y * 24.0), 512.0);
    vec2 cell = floor(uvAt * vec2(_ResHorizontal, _ResVertical));

    float snow = Hash(cell + beat * 7.0);
    float light = snow * snow * snow * (0.14 + 0.5 * burst) * _WhiteNoiseIntensity;
    float wave = smoothstep(0.6, 1.0, Noise(vec2(uvAt.y * 9.0 - time.y * 1.3, beat * 0.05)));
    light += wave * snow * (0.5 + burst) * _WaveNoiseIntensity;
    float tear = step(0.94 - 0.2 * burst, Hash(vec2(floor(uvAt.y * 28.0), floor(beat / 3.0))));
    vec3 color = vec3(light) + tear * (0.08 + 0.3 * burst) * mix(vec3(1, 0.2, 0.65), vec3(0.2, 0.9, 1), step(0.5, Hash(vec2(floor(uvAt.y * 28.0), 3))));
    float dark = 0.22 * _ScanlineGlitchEnabled * mod(cell.y, 2.0);
    result = vec4(color, dark + light * 0.3) * _OverallAlpha * _Color.a;
}

#endif
