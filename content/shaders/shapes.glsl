// Panels, pictures, rings, glows, letters: everything flat, each in one rectangle. See src/engine/render/Shape.h.
//
// What is drawn in one call is of one kind: boxes, or with a keyword GLYPH or LINE. PICTURE: they have a texture; EFFECT:
// and effects; CLIP: some are cut off. A processor that stands in for a graphics card goes through all of the code for
// each pixel, so what a call doesn't need is left out.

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
layout(location = 11) in uvec3 kinds;         // layer of the texture, kind, effect

uniform mat4 place;   // from the list's units to the screen
uniform float pixelsPerUnit;   // of a line that is one unit away

out vec2 local;       // from the middle of the rectangle
out vec2 inList;
out vec2 uvAt;
out vec4 colorAt;
out float pixel;      // its size in units of the rectangle
flat out vec2 halfSize;
flat out vec4 startColor, endColor;   // of a line
flat out vec4 border, glow;           // multiplied with their opacity
flat out vec4 clipAt;
flat out vec4 outlineAt;
flat out vec4 offsetAndLightAt;
flat out vec3 strengthAt;
flat out vec4 effectAt;
flat out uvec3 kindsAt;

vec4 Unpack(uint c) { return vec4(c & 255u, c >> 8 & 255u, c >> 16 & 255u, c >> 24) / 255.0; }

vec4 Premultiplied(vec4 color) { return vec4(color.rgb * color.a, color.a); }

vec2 Pixels(vec4 p) { return p.xy / max(p.w, 1e-6) * target.xy * 0.5; }

#ifdef LINE

// Where a piece of a line stops and its neighbour begins: a normal of the plane between both, seen from the piece.
vec2 Joint(vec4 beyond, vec2 at, vec2 along, float forwards) {
    if (beyond.w < 1e-5) return vec2(0);
    vec2 turn = (Pixels(beyond) - at) * forwards;
    float len = length(turn);
    if (len < 1e-3) return vec2(0);
    vec2 between = turn / len + along;
    return vec2(dot(between, along), dot(between, vec2(-along.y, along.x)));
}

// How far beyond its end a piece must be drawn: all around it, or only up to the plane.
float Beyond(vec2 joint, float reach) {
    return joint == vec2(0) ? reach : min(reach * abs(joint.y) / max(joint.x, 1e-3) + 1.0, reach);
}

// The strip of a piece of a line, in pixels.
void main() {
    vec2 corner = vec2(gl_VertexID & 1, gl_VertexID >> 1);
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
    effectAt = vec4(up == origin ? vec2(0) : Joint(place * vec4(up, 1), a, along, -1.0),
                    effect.xyz == right ? vec2(0) : Joint(place * vec4(effect.xyz, 1), Pixels(to), along, 1.0));

    bool atEnd = corner.x > 0.5;
    vec4 here = atEnd ? to : from;
    float unit = strength.z > 0.5 ? 1.0 : pixelsPerUnit / here.w;
    float width = (atEnd ? outline.y : outline.x) * unit, glowWidth = colors.w >> 24 > 0u ? outline.z * unit : 0.0;
    float reach = max(width, 0.5) + glowWidth + 1.0;
    local = vec2(atEnd ? len + Beyond(effectAt.zw, reach) : -Beyond(effectAt.xy, reach), (corner.y * 2.0 - 1.0) * reach);

    // Lengths along and across the line are those of the picture, so the strip must not lie in perspective.
    gl_Position = vec4((a + along * local.x + normal * local.y) / (target.xy * 0.5), here.z / here.w, 1);
    halfSize = vec2(len, glowWidth);
    uvAt = vec2(mix(uv.x, uv.z, corner.x), width);
    inList = mix(origin, right, corner.x).xy;
    startColor = Premultiplied(Unpack(colors.x));
    endColor = Premultiplied(Unpack(colors.y));
    glow = Premultiplied(Unpack(colors.w));
    clipAt = clip;
    outlineAt = outline;
    strengthAt = strength;
    kindsAt = kinds;
}

#else

void main() {
    vec2 corner = vec2(gl_VertexID & 1, gl_VertexID >> 1);
    vec2 size = rect.zw - rect.xy, middle = (rect.xy + rect.zw) * 0.5, p = mix(rect.xy, rect.zw, corner);
    vec4 at = place * vec4(origin + p.x * right + p.y * up, 1);
    vec2 unit = vec2(length(Pixels(at + place * vec4(right, 0)) - Pixels(at)),
                     length(Pixels(at + place * vec4(up, 0)) - Pixels(at)));
    pixel = 0.7071 * length(1.0 / max(unit, 1e-6));

#ifdef GLYPH
    float grow = 0.0;   // the letter's picture has room around it, and beyond that room begins the next letter's
#else
    // Room for the glow, and for half a pixel of soft edge.
    float grow = min(1.0 / max(max(unit.x, unit.y), 1e-6), max(size.x, size.y));
    if (outline.z > 0.0 && colors.w >> 24 > 0u) grow += outline.z + max(abs(offsetAndLight.x), abs(offsetAndLight.y));
#endif
    p += (corner * 2.0 - 1.0) * grow;
    vec2 t = (p - rect.xy) / max(size, vec2(1e-6));
    local = p - middle;
    inList = (origin + p.x * right + p.y * up).xy;
    uvAt = vec2(mix(uv.x, uv.z, t.x), mix(uv.w, uv.y, t.y));
    gl_Position = place * vec4(origin + p.x * right + p.y * up, 1);

    halfSize = size * 0.5;
    colorAt = mix(Unpack(colors.y), Unpack(colors.x), t.y);
    border = Premultiplied(Unpack(colors.z));
    glow = Premultiplied(Unpack(colors.w));
    clipAt = clip;
    outlineAt = outline;
    offsetAndLightAt = offsetAndLight;
    strengthAt = strength;
    effectAt = effect;
    kindsAt = kinds;
#ifdef GLYPH
    if (kinds.z == 0u) effectAt = vec4((uv.zw - uv.xy) / max(size, vec2(1e-6)) * vec2(1, -1), effect.zw);
#endif
}

#endif

#else

in vec2 local;
in vec2 inList;
in vec2 uvAt;
in vec4 colorAt;
in float pixel;
flat in vec2 halfSize;
flat in vec4 startColor, endColor;
flat in vec4 border, glow;
flat in vec4 clipAt;
flat in vec4 outlineAt;
flat in vec4 offsetAndLightAt;
flat in vec3 strengthAt;
flat in vec4 effectAt;
flat in uvec3 kindsAt;

uniform sampler2DArray picture;

out vec4 result;

// How far outside of the rounded rectangle a point is; negative inside.
float Distance(vec2 p, vec2 size, float radius) {
    vec2 q = abs(p) - size + radius;
    return min(max(q.x, q.y), 0.0) + length(max(q, 0.0)) - radius;
}

// The part of a pixel that is covered when its middle is so far outside of an edge.
float Cover(float outside, float pixel) { return clamp(0.5 - outside / pixel, 0.0, 1.0); }

vec4 Over(vec4 upper, vec4 lower) { return upper + lower * (1.0 - upper.a); }

vec4 Premultiplied(vec4 color) { return vec4(color.rgb * color.a, color.a); }

#ifdef GLYPH
vec4 Glyph(vec4 color) {
    float outside = (0.5 - texture(picture, vec3(uvAt, kindsAt.x)).a) * strengthAt.z;
    float width = outlineAt.y;
    vec4 letter = color * Cover(outside - 0.1 * pixel, pixel);   // a little more, or thin strokes look dim in the dark
    if (width > 0.0) letter = Over(letter, border * Cover(outside - width, pixel));
    if (outlineAt.z > 0.0) {
        vec2 behind = uvAt - (kindsAt.z == 0u ? offsetAndLightAt.xy * effectAt.xy : vec2(0));
        float away = (0.5 - textureGrad(picture, vec3(behind, kindsAt.x), dFdx(uvAt), dFdy(uvAt)).a) * strengthAt.z;
        float t = clamp(1.0 - (away - width) / outlineAt.z, 0.0, 1.0);
        letter = Over(letter, glow * t * t);
    }
    return letter;
}
#endif

vec4 Box(vec4 color) {
    float radius = min(outlineAt.x, min(halfSize.x, halfSize.y));
    float outside = Distance(local, halfSize, radius), width = outlineAt.y;
    float cover = Cover(outside, pixel);

#ifdef PICTURE
    color *= Premultiplied(texture(picture, vec3(uvAt, kindsAt.x)));
#endif
    float sheen = offsetAndLightAt.w;
    if (sheen > 0.0) {
        float near = max(1.0 - length(local / halfSize - vec2(-0.3, 0.4)) / 1.3, 0.0);
        color.rgb += vec3(0.75, 0.9, 1.0) * sheen * color.a * near * near;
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
vec4 Line() {
    float len = halfSize.x, width = uvAt.y;
    float away = length(vec2(max(max(-local.x, local.x - len), 0.0), local.y));
    bool isNeighbours = (effectAt.xy != vec2(0) && dot(local, effectAt.xy) <= 0.0) ||
                        (effectAt.zw != vec2(0) && dot(local - vec2(len, 0), effectAt.zw) > 0.0);
    if (isNeighbours) return vec4(0);
    vec4 color = mix(startColor, endColor, clamp(local.x / max(len, 1e-4), 0.0, 1.0));
#ifdef PICTURE
    vec2 place = vec2(uvAt.x, clamp(local.y / max(width, 0.5) * 0.5 + 0.5, 0.0, 1.0));
    color *= Premultiplied(textureLod(picture, vec3(place, kindsAt.x), 0.0));
#endif
    // Thinner than a pixel is a pixel that is fainter.
    float opacity = color.a;
    color *= Cover(away - max(width, 0.5), 1.0) * min(width * 2.0, 1.0);
    if (halfSize.y > 0.0) {
        float light = clamp(1.0 - (away - width) / halfSize.y, 0.0, 1.0);
        color = Over(color, glow * light * light * opacity);
    }
    return color;
}

#ifdef EFFECT
void Arc(inout vec4 color) {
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

void Dissolve(inout vec4 color) {
    float grain = Clouds(local / max(effectAt.z, 0.001), 3) * 1.14;
    float left = grain - effectAt.x * (1.0 + effectAt.y);
    color = mix(color, vec4(glow.rgb / max(glow.a, 1e-3) * color.a, color.a), smoothstep(effectAt.y, 0.0, left) * step(0.001, effectAt.x) * glow.a);
    color *= smoothstep(-0.02, 0.02, left + 0.02 * step(effectAt.x, 0.0));
}

void Segments(inout vec4 color) {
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
#endif

void main() {
#ifdef LINE
    vec4 color = Line();
#else
#ifdef GLYPH
    vec4 color = Glyph(Premultiplied(colorAt));
#else
    vec4 color = Box(Premultiplied(colorAt));
#endif
#endif
#ifdef EFFECT
    uint effect = kindsAt.z;
    if (effect == 1u) Arc(color);
    if (effect == 2u) Shine(color);
    if (effect == 3u) Dissolve(color);
    if (effect == 4u) Segments(color);
#endif
#ifdef CLIP
    vec2 clipHalf = (clipAt.zw - clipAt.xy) * 0.5;
    float pixelInList = max(0.7071 * length(vec4(dFdx(inList), dFdy(inList))), 1e-6);
    float clipRadius = clamp(outlineAt.w, 0.0, min(clipHalf.x, clipHalf.y));
    color *= Cover(Distance(inList - clipAt.xy - clipHalf, clipHalf, clipRadius), pixelInList);
    if (outlineAt.w < 0.0) color *= clamp(min(inList.y - clipAt.y, clipAt.w - inList.y) / -outlineAt.w, 0.0, 1.0);
#endif
    color.rgb = color.rgb * strengthAt.x + Grain() * color.a;
    result = vec4(color.rgb, color.a * (1.0 - strengthAt.y));
}

#endif
