// For shaders of solid things: the light that falls on them.

uniform sampler2DArrayShadow shadowPicture;   // how near to the sun something stands

// How much of the sun reaches this place: the mean of four looks around it.
float Sunshine(vec3 place, vec3 n) {
    if (sunDirection.w <= 0.0) return 1.0;
    // Looking around, a slope would find itself above this place; so it looks from a little outside.
    float soft = rimLight.w, widthInWorld = 2.0 / length(vec3(shadowMatrix[0].x, shadowMatrix[1].x, shadowMatrix[2].x));
    vec3 at = (shadowMatrix * vec4(place + n * soft * 0.9 * widthInWorld, 1)).xyz;
    vec2 uv = at.xy * vec2(0.5, -0.5) + 0.5;
    float depth = at.z + 0.0001, lit = 0.0;
#ifdef VERTEX
    lit = 4.0 * texture(shadowPicture, vec4(uv, 0, depth));
#else
    vec2 arm = vec2(0.62, 0.24) * soft, other = vec2(-arm.y, arm.x);
    lit += texture(shadowPicture, vec4(uv + arm, 0, depth)) + texture(shadowPicture, vec4(uv - arm, 0, depth));
    lit += texture(shadowPicture, vec4(uv + other, 0, depth)) + texture(shadowPicture, vec4(uv - other, 0, depth));
#endif
    float inside = smoothstep(1.0, 0.9, max(abs(at.x), abs(at.y)));
    return 1.0 - (1.0 - lit / 4.0) * sunDirection.w * inside;
}

vec3 SkyLight(vec3 towards) { return mix(equatorLight.rgb, towards.y > 0.0 ? skyLight.rgb : groundLight.rgb, abs(towards.y)); }

vec3 LampLight(vec3 place, vec3 n) {
    vec3 light = vec3(0);
    for (int i = 0; i < 16 && lamps[i].w > 0.0; i += 2) {
        vec3 toLamp = lamps[i].xyz - place;
        float away = max(length(toLamp), 1e-5), left = max(1.0 - away * lamps[i].w, 0.0);
        light += lamps[i + 1].rgb * left * left * smoothstep(-0.3, 1.0, dot(n, toLamp) / away);
    }
    return light;
}

// The colour as one sees it. Light in a crease has bounced off its sides, so a crease is richer in colour, not grey.
vec3 Lit(vec3 color, vec3 place, vec3 n, vec3 toEye, float crease, float gloss) {
    float facing = dot(n, -sunDirection.xyz), sunshine = Sunshine(place, n);
    vec3 open = mix(vec3(1), color * 0.5, crease);
    vec3 sun = sunColor.rgb * smoothstep(-0.25, 1.0, facing) * sunshine;
    vec3 lit = color * (SkyLight(n) * open + (sun + LampLight(place, n)) * mix(open, vec3(1), 0.45));

    float mirrored = max(dot(n, normalize(toEye - sunDirection.xyz)), 0.0);
    lit += sunColor.rgb * gloss * pow(mirrored, exp2(1.0 + gloss * 7.0)) * sunshine;
    return lit + SkyLight(reflect(-toEye, n)) * gloss * gloss * 0.16 * open;
}

// Bright colours in full light come near to white, but keep their form and don't shine.
vec3 Gentle(vec3 lit) {
    vec3 over = max(lit - 0.8, 0.0);
    return lit - over + over / (1.0 + over * 4.5);
}

// Light from behind and above, which draws the outline on the side that the sun doesn't reach.
vec3 Rim(vec3 color, vec3 n, vec3 toEye) {
    float slant = 1.0 - max(dot(n, toEye), 0.0);
    float behind = smoothstep(-0.5, 0.8, dot(n, vec3(sunDirection.x, 0.55, sunDirection.z)));
    return rimLight.rgb * (color * 0.7 + 0.3) * slant * slant * slant * behind;
}

vec3 Glowing(vec3 lit, vec3 color, float glow) { return mix(lit, color * (1.0 + glow * 0.35), min(glow * 1.5, 1.0)); }

vec3 Fogged(vec3 lit, vec3 place) {
    return mix(lit, fogColor.rgb, clamp((distance(camera.xyz, place) - fogRange.x) * fogRange.y, 0.0, 1.0) * fogColor.w);
}

#ifdef MIRROR
uniform sampler2DArray reflectionPicture;   // six squares in a row: see ReflectionProbe
uniform float hasReflection;

// What lies in this direction.
vec3 Mirrored(vec3 d) {
    if (hasReflection == 0.0) return SkyLight(d) * 1.3;
    vec3 a = abs(d);
    // Its square, and where it lies to the right and upwards on it.
    vec3 on = a.y > max(a.x, a.z) ? (d.y > 0.0 ? vec3(4, d.x, -d.z) : vec3(5, d.x, d.z))
            : a.x > a.z           ? (d.x > 0.0 ? vec3(1, -d.z, d.y) : vec3(3, d.z, d.y))
                                  : (d.z > 0.0 ? vec3(0, d.x, d.y) : vec3(2, -d.x, d.y));
    vec2 within = clamp(on.yz / max(max(a.x, a.y), a.z) * vec2(0.5, -0.5) + 0.5, 0.004, 0.996);
    return textureLod(reflectionPicture, vec3((on.x + within.x) / 6.0, within.y, 0), 0.0).rgb;
}
#endif
