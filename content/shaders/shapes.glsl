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
uniform float pixelsPerUnit;   // of a line that is one unit away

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

vec2 Pixels(vec4 p) { return p.xy / p.w * target.xy * 0.5; }

// Where a piece of a line stops and its neighbour begins: a normal of the plane between both, seen from the piece.
vec2 Joint(vec4 beyond, vec2 at, vec2 along, float forwards) {
    if (beyond.w < 1e-5) return vec2(0);
    vec2 turn = (Pixels(beyond) - at) * forwards;
    float len = length(turn);
    if (len < 1e-3) return vec2(0);
    vec2 between = turn / len + along;
    return vec2(dot(between, along), dot(between, vec2(-along.y, along.x)));
}

// The strip of a piece of a line, in pixels.
void PlaceLine(vec2 corner) {
    const float NEAR = 1e-5;
    vec4 from = place * vec4(origin, 1), to = place * vec4(right, 1);
    if (max(from.w, to.w) < NEAR) {
        gl_Position = vec4(2, 2, 2, 1);
        return;
    }
    vec4 start = from;
    if (from.w < NEAR) from = mix(from, to, (NEAR - from.w) / (to.w - from.w));
    if (to.w < NEAR) to = mix(to, start, (NEAR - to.w) / (start.w - to.w));
    vec2 a = Pixels(from), along = Pixels(to) - a;
    float len = length(along);
    along = len > 1e-4 ? along / len : vec2(1, 0);
    vec2 normal = vec2(-along.y, along.x);

    bool atEnd = corner.x > 0.5;
    vec4 here = atEnd ? to : from;
    float unit = strength.z > 0.5 ? 1.0 : pixelsPerUnit / here.w;
    float width = (atEnd ? outline.y : outline.x) * unit, glowWidth = outline.z * unit;
    float reach = max(width, 0.5) + glowWidth + 1.0;
    local = vec2(atEnd ? len + reach : -reach, (corner.y * 2.0 - 1.0) * reach);

    // Lengths along and across the line are those of the picture, so the strip must not lie in perspective.
    gl_Position = vec4((a + along * local.x + normal * local.y) / (target.xy * 0.5), here.z / here.w, 1);
    halfSize = vec2(len, glowWidth);
    uvAt = vec2(mix(uv.x, uv.z, corner.x), width);
    inList = mix(origin, right, corner.x).xy;
    outlineAt = outline;
    effectAt = vec4(up == origin ? vec2(0) : Joint(place * vec4(up, 1), a, along, -1.0),
                    effect.xyz == right ? vec2(0) : Joint(place * vec4(effect.xyz, 1), Pixels(to), along, 1.0));
}

void main() {
    vec2 corner = vec2(gl_VertexID & 1, gl_VertexID >> 1);
    clipAt = clip;
    colorsAt = colors;
    offsetAndLightAt = offsetAndLight;
    strengthAt = strength;
    effectAt = effect;
    kindsAt = kinds;
    if (kinds.z == 2u) {
        PlaceLine(corner);
        return;
    }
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
    outlineAt = outline;
    if (kinds.z == 1u && kinds.w == 0u) effectAt = vec4((uv.zw - uv.xy) / max(size, vec2(1e-6)) * vec2(1, -1), effect.zw);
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

vec4 Picture(vec2 uv, vec2 dx, vec2 dy) {
    vec3 at = vec3(uv, kindsAt.y);
    if (kindsAt.x == 1u) return textureGrad(textures[0], at, dx, dy);
    if (kindsAt.x == 2u) return textureGrad(textures[1], at, dx, dy);
    if (kindsAt.x == 3u) return textureGrad(textures[2], at, dx, dy);
    if (kindsAt.x == 4u) return textureGrad(textures[3], at, dx, dy);
    return vec4(1);
}

vec4 Picture() { return Picture(uvAt, dFdx(uvAt), dFdy(uvAt)); }

vec4 Glyph(vec4 color, vec4 border, vec4 glow, float pixel) {
    float outside = (0.5 - Picture().a) * strengthAt.z;
    float width = outlineAt.y;
    vec4 letter = color * Cover(outside - 0.1 * pixel, pixel);   // a little more, or thin strokes look dim in the dark
    if (width > 0.0) letter = Over(letter, border * Cover(outside - width, pixel));
    if (outlineAt.z > 0.0) {
        vec2 behind = uvAt - (kindsAt.w == 0u ? offsetAndLightAt.xy * effectAt.xy : vec2(0));
        float away = (0.5 - Picture(behind, dFdx(uvAt), dFdy(uvAt)).a) * strengthAt.z;
        float t = clamp(1.0 - (away - width) / outlineAt.z, 0.0, 1.0);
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

// All in pixels: the point lies local.x along the piece and local.y beside it.
vec4 Line(vec4 from, vec4 to, vec4 glow) {
    float len = halfSize.x, width = uvAt.y;
    float t = clamp(local.x / max(len, 1e-4), 0.0, 1.0);
    float away = length(vec2(max(max(-local.x, local.x - len), 0.0), local.y));
    bool isNeighbours = (effectAt.xy != vec2(0) && dot(local, effectAt.xy) <= 0.0) ||
                        (effectAt.zw != vec2(0) && dot(local - vec2(len, 0), effectAt.zw) > 0.0);
    if (isNeighbours) return vec4(0);
    vec4 color = mix(from, to, t);
    if (kindsAt.x > 0u) {
        vec4 picture = Picture(vec2(uvAt.x, clamp(local.y / max(width, 0.5) * 0.5 + 0.5, 0.0, 1.0)), vec2(0), vec2(0));
        color *= vec4(picture.rgb * picture.a, picture.a);
    }
    // Thinner than a pixel is a pixel that is fainter.
    float opacity = color.a;
    color *= Cover(away - max(width, 0.5), 1.0) * min(width * 2.0, 1.0);
    if (halfSize.y > 0.0) {
        float light = clamp(1.0 - (away - width) / halfSize.y, 0.0, 1.0);
        color = Over(color, glow * light * light * opacity);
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

void Segments(inout vec4 color, float pixel) {
    bool isRing = effectAt.x < 0.0;
    float count = abs(effectAt.x), gap = effectAt.y;
    // How far along the bar a point lies, and how long a unit of that is where the point is.
    float along = local.x + halfSize.x, len = halfSize.x * 2.0, unit = 1.0;
    if (isRing) {
        float middle = halfSize.x - outlineAt.y * 0.5;
        len = radians(360.0) * middle;
        along = fract(atan(local.x, local.y) / radians(360.0)) * len;
        unit = length(local) / middle;
    }
    if (count > 1.0 && gap > 0.0) {
        // A ring has a gap at its start, too.
        float before = isRing ? 0.0 : gap * 0.5, piece = (len + before * 2.0) / count;
        float cut = round((along + before) / piece);
        if (!isRing) cut = clamp(cut, 1.0, count - 1.0);
        color *= Cover(gap * 0.5 - abs(along + before - cut * piece) * unit, pixel);
    }
    float at = along - effectAt.z * len, shown = (effectAt.w - effectAt.z) * len;
    if (shown >= len) return;
    float outside = max(effectAt.z > 0.0 ? -at : -len, effectAt.w < 1.0 ? at - shown : -len);
    if (isRing) {
        at = mod(at, len);
        outside = at < shown ? -min(at, shown - at) : min(at - shown, len - at);
    }
    color *= Cover(outside * unit, pixel);
}

void main() {
    float pixel = PixelSize(local);
    vec4 color = mix(Unpack(colorsAt.y), Unpack(colorsAt.x), clamp(local.y / halfSize.y * 0.5 + 0.5, 0.0, 1.0));
    vec4 border = Unpack(colorsAt.z), glow = Unpack(colorsAt.w);
    color.rgb *= color.a;
    border.rgb *= border.a;
    glow.rgb *= glow.a;

    uint effect = kindsAt.w;
    if (kindsAt.z == 2u) {
        vec4 from = Unpack(colorsAt.x), to = Unpack(colorsAt.y);
        color = Line(vec4(from.rgb * from.a, from.a), vec4(to.rgb * to.a, to.a), glow);
        effect = 0u;
    } else {
        color = kindsAt.z == 1u ? Glyph(color, border, glow, pixel) : Box(color, border, glow, pixel);
    }
    if (effect == 1u) Arc(color, pixel);
    if (effect == 2u) Shine(color);
    if (effect == 3u) Dissolve(color, Unpack(colorsAt.w));
    if (effect == 4u) Segments(color, pixel);

    vec2 clipHalf = (clipAt.zw - clipAt.xy) * 0.5;
    color *= Cover(Distance(inList - clipAt.xy - clipHalf, clipHalf, min(outlineAt.w, min(clipHalf.x, clipHalf.y))), PixelSize(inList));

    color.rgb = color.rgb * strengthAt.x + Grain() * color.a;
    result = vec4(color.rgb, color.a * (1.0 - strengthAt.y));
}

#endif
