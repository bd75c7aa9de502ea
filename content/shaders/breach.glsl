// The skin between the present and the future, in the colours of its mesh. It is whole at a _DissolveAmount of 1 and
// gone at 0, first where uv.x is small. Keyword: SHIMMER lets light run through it.

#ifdef VERTEX

in vec3 position;
in vec2 uv;
in vec4 color;
uniform mat4 place;
out vec2 uvAt, inObject;
out vec4 colorAt;

void main() {
    uvAt = uv;
    inObject = position.xy;
    colorAt = color;
    gl_Position = viewProjection * (place * vec4(position, 1));
}

#else

in vec2 uvAt, inObject;
in vec4 colorAt;
uniform vec4 _Color, _BreachEdgeColor;
uniform float _DissolveAmount, _BreachEdgeEnabled, _BreachEdgeWidth, _Alpha;
out vec4 result;

void main() {
    float left = mix(uvAt.x, Clouds(inObject * 1.3, 3), 0.45) + _DissolveAmount - 1.0;
    if (left <= 0.0) discard;
    vec4 color = _Color * colorAt;
#ifdef SHIMMER
    color.a *= 0.25 + Noise(vec2(inObject.x * 0.35 - time.y * 0.5, inObject.y * 2.2));
#else
    color.rgb *= 0.55 + 0.9 * Clouds(inObject * vec2(1.6, 0.5) + vec2(0, time.y * 0.12), 3);
#endif
    float edge = _BreachEdgeEnabled * (1.0 - smoothstep(0.0, _BreachEdgeWidth, left));
    color = mix(color, vec4(_BreachEdgeColor.rgb, min(colorAt.a * 3.0, 1.0)), edge);
    color.a *= _Alpha;
    result = vec4(color.rgb * color.a, color.a);
}

#endif
