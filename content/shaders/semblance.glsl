// A head of the semblance: clay in a light of its own, _Color where it faces the viewer and _ColorB along its outline,
// with waves of light that climb it. At a _Glow of 0 its eyes are out. With OUTLINE it is the shell around that head, of
// which only the far side shows.

#ifdef VERTEX

in vec3 position;
in vec3 normal;
in vec4 color;
in vec4 finish;
uniform mat4 place;

out vec3 normalAt, inView;
out vec4 colorAt;
out vec3 finishAt;   // how deep in a crease it lies, its glow, and how high up it is

void main() {
    vec3 p = position;
#ifdef OUTLINE
    p += normalize(normal) * 0.022;
#endif
    vec4 world = place * vec4(p, 1);
    normalAt = mat3(view) * (mat3(place) * normal);
    inView = (view * world).xyz;
    colorAt = color;
    finishAt = vec3(finish.xy, position.y);
    gl_Position = viewProjection * world;
}

#else

in vec3 normalAt, inView;
in vec4 colorAt;
in vec3 finishAt;

uniform vec4 _Color, _ColorB, _OutlineColor;
uniform float _Emissive, _SineSpeed, _PulsatingSpeed, _OpacityInner, _OpacityOuter, _Glow;

out vec4 result;

void main() {
#ifdef OUTLINE
    if (gl_FrontFacing) discard;
    result = vec4(_OutlineColor.rgb * _OutlineColor.a, _OutlineColor.a);
#else
    vec3 n = normalize(gl_FrontFacing ? normalAt : -normalAt), toEye = -normalize(inView);
    float slant = pow(1.0 - abs(dot(n, toEye)), 2.5);
    if (Scatter() > mix(_OpacityInner, _OpacityOuter, slant)) discard;

    float key = smoothstep(-0.3, 1.0, dot(n, normalize(toEye + vec3(-0.7, 0.9, 0))));
    float wave = pow(0.5 + 0.5 * sin(finishAt.z * 5.0 - time.y * _SineSpeed), 8.0);
    float pulse = 0.85 + 0.15 * sin(time.y * _PulsatingSpeed * 2.0 * PI);
    vec3 clay = colorAt.rgb * _Color.rgb;
    vec3 lit = clay * (equatorLight.rgb * 0.5 + 0.6 * key) * (1.0 - 0.5 * finishAt.x);
    lit += (_ColorB.rgb * (slant + wave * 0.12) + clay * 0.15) * _Emissive * pulse;
    lit = mix(lit, colorAt.rgb * 1.35, finishAt.y * _Glow);
    result = vec4(gl_FrontFacing ? lit : _ColorB.rgb * (0.12 + 0.25 * key), 1);
#endif
}

#endif
