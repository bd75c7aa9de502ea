// Panels, pictures, rings, glows, letters: everything flat, each in one rectangle. See src/engine/render/Shape.h.

#ifdef VERTEX

layout(location = 0) in vec3 origin;
layout(location = 1) in vec3 right;
layout(location = 2) in vec3 up;
layout(location = 3) in vec4 rect;
layout(location = 4) in vec4 uv;
layout(location = 5) in vec4 clip;
layout(location = 6) in uvec4 colors;         // upper, lower, border, glow
layout(location = 7) in vec4 outline;         // radius, width of the border, width of the glow, radius of the clip
layout(location = 8) in vec4 offsetAndLight;  // offset of the glow, hairline, sheen
layout(location = 9) in vec3 strength;        // brightness, additive, depth of the distance field
layout(location = 10) in vec4 effect;
layout(location = 11) in uvec4 kinds;         // place of the texture, its layer, kind, effect

uniform mat4 place;   // from the list's units to the screen

out vec2 local;       // from the middle of the rectangle
out vec2 inList;
out vec2 uvAt;
flat out vec2 halfSize;
flat out vec4 clipAt;
flat out uvec4 colorsAt;
flat out vec4 outlineAt;
flat out vec4 offsetAndLightAt;
flat out vec3 strengthAt;
flat out vec4 effectAt;
flat out uvec4 kindsAt;

vec2 OnScreen(vec3 p) {
    vec4 q = place * vec4(p, 1);
    return q.xy / max(q.w, 1e-6) * target.xy * 0.5;
}

void main() {
    vec2 corner = vec2(gl_VertexID & 1, gl_VertexID >> 1);
    vec2 size = rect.zw - rect.xy, middle = (rect.xy + rect.zw) * 0.5;
    vec3 center = origin + middle.x * right + middle.y * up;

    // Room for the glow, and for half a pixel of soft edge.
    float pixels = max(length(OnScreen(center + right) - OnScreen(center)), length(OnScreen(center + up) - OnScreen(center)));
    float grow = kinds.z == 0u ? outline.z + max(abs(offsetAndLight.x), abs(offsetAndLight.y)) * step(0.001, outline.z) : 0.0;
    grow += min(1.0 / max(pixels, 1e-6), max(size.x, size.y));
    vec2 spread = 1.0 + 2.0 * grow / max(size, vec2(1e-6));
    vec2 t = (corner - 0.5) * spread + 0.5;

    vec2 p = mix(rect.xy, rect.zw, t);
    local = p - middle;
    vec3 at = origin + p.x * right + p.y * up;
    inList = at.xy;
    uvAt = vec2(mix(uv.x, uv.z, t.x), mix(uv.w, uv.y, t.y));
    halfSize = size * 0.5;
    clipAt = clip;
    colorsAt = colors;
    outlineAt = outline;
    offsetAndLightAt = offsetAndLight;
    strengthAt = strength;
    effectAt = effect;
    kindsAt = kinds;
    gl_Position = place * vec4(at, 1);
}

#else

in vec2 local;
in vec2 inList;
in vec2 uvAt;
flat in vec2 halfSize;
flat in vec4 clipAt;
flat in uvec4 colorsAt;
flat in vec4 outlineAt;
flat in vec4 offsetAndLightAt;
flat in vec3 strengthAt;
flat in vec4 effectAt;
flat in uvec4 kindsAt;

uniform sampler2DArray textures[4];

out vec4 result;

vec4 Unpack(uint c) { return vec4(c & 255u, c >> 8 & 255u, c >> 16 & 255u, c >> 24) / 255.0; }

// How far outside of the rounded rectangle a point is; negative inside.
float Distance(vec2 p, vec2 size, float radius) {
    vec2 q = abs(p) - size + radius;
    return min(max(q.x, q.y), 0.0) + length(max(q, 0.0)) - radius;
}

float PixelSize(vec2 p) { return max(0.7071 * length(vec4(dFdx(p), dFdy(p))), 1e-6); }

// The part of a pixel that is covered when its middle is so far outside of an edge.
float Cover(float outside, float pixel) { return clamp(0.5 - outside / pixel, 0.0, 1.0); }

vec4 Over(vec4 upper, vec4 lower) { return upper + lower * (1.0 - upper.a); }

vec4 Picture() {
    vec3 at = vec3(uvAt, kindsAt.y);
    vec2 dx = dFdx(uvAt), dy = dFdy(uvAt);
    if (kindsAt.x == 1u) return textureGrad(textures[0], at, dx, dy);
    if (kindsAt.x == 2u) return textureGrad(textures[1], at, dx, dy);
    if (kindsAt.x == 3u) return textureGrad(textures[2], at, dx, dy);
    if (kindsAt.x == 4u) return textureGrad(textures[3], at, dx, dy);
    return vec4(1);
}

vec4 Glyph(vec4 color, vec4 border, vec4 glow, float pixel) {
    float outside = (0.5 - Picture().a) * strengthAt.z;
    float width = outlineAt.y;
    vec4 letter = color * Cover(outside, pixel);
    if (width > 0.0) letter = Over(letter, border * Cover(outside - width, pixel));
    if (outlineAt.z > 0.0) {
        float t = clamp(1.0 - (outside - width) / outlineAt.z, 0.0, 1.0);
        letter = Over(letter, glow * t * t);
    }
    return letter;
}

vec4 Box(vec4 color, vec4 border, vec4 glow, float pixel) {
    float radius = min(outlineAt.x, min(halfSize.x, halfSize.y));
    float outside = Distance(local, halfSize, radius), width = outlineAt.y;
    float cover = Cover(outside, pixel);

    if (kindsAt.x > 0u) {
        vec4 picture = Picture();
        color *= vec4(picture.rgb * picture.a, picture.a);
    }
    float sheen = offsetAndLightAt.w;
    if (sheen > 0.0) {
        float away = length(local / halfSize - vec2(-0.3, 0.4));
        color.rgb += vec3(0.75, 0.9, 1.0) * sheen * color.a * pow(max(1.0 - away / 1.3, 0.0), 2.0);
    }
    float hairline = offsetAndLightAt.z;
    if (hairline > 0.0) {
        float line = max(1.0, pixel), depth = outside + width;
        vec2 bend = max(abs(local) - halfSize + radius, 0.0001);
        float facingUp = step(0.0, local.y) * normalize(bend).y;
        color.rgb += hairline * color.a * facingUp * (Cover(depth, pixel) - Cover(depth + line, pixel));
    }
    if (width > 0.0) color = mix(color, Over(border, color), 1.0 - Cover(outside + width, pixel));
    color *= cover;

    if (outlineAt.z > 0.0) {
        float away = Distance(local - offsetAndLightAt.xy, halfSize, radius);
        float t = clamp(0.5 - 0.5 * away / outlineAt.z, 0.0, 1.0);
        color += glow * t * t * (3.0 - 2.0 * t) * (1.0 - cover);
    }
    return color;
}

void Arc(inout vec4 color, float pixel) {
    vec2 p = local + halfSize - effectAt.xy * halfSize * 2.0;
    float turn = abs(effectAt.w);
    float angle = mod((degrees(atan(p.x, p.y)) - effectAt.z) * sign(effectAt.w), 360.0);
    float distanceOut = angle < turn ? -min(angle, turn - angle) : min(angle - turn, 360.0 - angle);
    if (turn < 360.0) color *= turn > 0.0 ? Cover(radians(distanceOut) * length(p), pixel) : 0.0;
}

void Shine(inout vec4 color) {
    vec2 t = local / halfSize * 0.5 + 0.5;
    float away = (t.x + (t.y - 0.5) * effectAt.z - effectAt.x) / max(effectAt.y, 0.001);
    color.rgb += color.a * effectAt.w * exp(-away * away);
}

void Dissolve(inout vec4 color, vec4 glow) {
    float grain = Clouds(local / max(effectAt.z, 0.001), 3) * 1.14;
    float left = grain - effectAt.x * (1.0 + effectAt.y);
    color = mix(color, vec4(glow.rgb * color.a, color.a), smoothstep(effectAt.y, 0.0, left) * step(0.001, effectAt.x) * glow.a);
    color *= smoothstep(-0.02, 0.02, left + 0.02 * step(effectAt.x, 0.0));
}

void main() {
    float pixel = PixelSize(local);
    vec4 color = mix(Unpack(colorsAt.y), Unpack(colorsAt.x), clamp(local.y / halfSize.y * 0.5 + 0.5, 0.0, 1.0));
    vec4 border = Unpack(colorsAt.z), glow = Unpack(colorsAt.w);
    color.rgb *= color.a;
    border.rgb *= border.a;
    glow.rgb *= glow.a;

    uint effect = kindsAt.w;
    color = kindsAt.z == 1u ? Glyph(color, border, glow, pixel) : Box(color, border, glow, pixel);
    if (effect == 1u) Arc(color, pixel);
    if (effect == 2u) Shine(color);
    if (effect == 3u) Dissolve(color, Unpack(colorsAt.w));

    vec2 clipHalf = (clipAt.zw - clipAt.xy) * 0.5;
    color *= Cover(Distance(inList - clipAt.xy - clipHalf, clipHalf, min(outlineAt.w, min(clipHalf.x, clipHalf.y))), PixelSize(inList));

    color.rgb = color.rgb * strengthAt.x + Grain() * color.a;
    result = vec4(color.rgb, color.a * (1.0 - strengthAt.y));
}

#endif
