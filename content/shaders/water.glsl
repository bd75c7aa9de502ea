// Still water: dark from above, bright where one looks along it, with small slow waves.

#ifdef VERTEX

in vec3 position;
uniform mat4 place;
out vec3 inWorld;

void main() {
    vec4 world = place * vec4(position, 1);
    inWorld = world.xyz;
    gl_Position = viewProjection * world;
}

#else

in vec3 inWorld;
uniform vec4 _Color, _SkyColor;
out vec4 result;

void main() {
    vec2 p = inWorld.xz;
    float t = time.x * 0.25, distance = length(camera.xyz - inWorld);
    vec2 slope = vec2(Noise(p * 2.3 + t), Noise(p * 2.3 - t + 9.0)) + vec2(Noise(p * 5.1 - t), Noise(p * 5.1 + t + 4.0)) * 0.5 - 0.75;
    vec3 n = normalize(vec3(slope.x * 0.16, 1, slope.y * 0.16) / vec3(1.0 + distance * 0.05, 1, 1.0 + distance * 0.05));
    vec3 toEye = normalize(camera.xyz - inWorld);
    float mirrored = pow(1.0 - max(dot(n, toEye), 0.0), 4.0);
    vec3 color = mix(_Color.rgb, _SkyColor.rgb, 0.05 + 0.6 * mirrored);
    vec3 between = normalize(toEye - sunDirection.xyz);
    color += sunColor.rgb * pow(max(dot(n, between), 0.0), 220.0) * 1.4;
    float away = clamp((distance - fogRange.x) * fogRange.y, 0.0, 1.0) * fogColor.w;
    float opacity = mix(_Color.a, 1.0, mirrored) * smoothstep(40.0, 14.0, length(p));
    result = vec4(mix(color, fogColor.rgb, away) * opacity, opacity);
}

#endif
