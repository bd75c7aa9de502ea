// Solid things in the light of the sky and one sun. Keywords: TEXTURE, RIM, WIRE, DISSOLVE.

#ifdef VERTEX

in vec3 position;
in vec3 normal;
in vec2 uv;
in vec4 color;

uniform mat4 place;

out vec3 inWorld;
out vec3 normalAt;
out vec2 uvAt;
out vec4 colorAt;

void main() {
    vec4 world = place * vec4(position, 1);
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

out vec4 result;

void main() {
    vec3 n = normalize(gl_FrontFacing ? normalAt : -normalAt);
    vec3 toEye = normalize(camera.xyz - inWorld);
    vec4 color = _Color * colorAt;
#ifdef TEXTURE
    color *= texture(_MainTex, vec3(uvAt * _MainTex_ST.xy + _MainTex_ST.zw, 0));
#endif

    vec3 light = mix(equatorLight.rgb, n.y > 0.0 ? skyLight.rgb : groundLight.rgb, abs(n.y));
    float facing = dot(n, -sunDirection.xyz);
    light += sunColor.rgb * max(facing, 0.0);
    vec3 lit = color.rgb * light;

    vec3 between = normalize(toEye - sunDirection.xyz);
    float shine = exp2(1.0 + _Smoothness * 9.0);
    lit += sunColor.rgb * _Smoothness * pow(max(dot(n, between), 0.0), shine) * step(0.0, facing);
#ifdef RIM
    lit += _RimColor.rgb * _RimColor.a * pow(1.0 - max(dot(n, toEye), 0.0), max(_RimExponent, 0.5));
#endif
    lit += _EmissionColor.rgb;

#ifdef DISSOLVE
    float left = Noise3(inWorld * 6.0) - _DissolveAmount * 1.1 + 0.05;
    if (left < 0.0) discard;
    lit += _DissolveColor.rgb * smoothstep(0.08, 0.0, left);
#endif
    float away = clamp((distance(camera.xyz, inWorld) - fogRange.x) * fogRange.y, 0.0, 1.0) * fogColor.w;
    lit = mix(lit, fogColor.rgb, away);
    result = vec4(lit * color.a, color.a);
}

#endif
