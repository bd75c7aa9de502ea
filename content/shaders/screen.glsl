// Changes a camera's picture before one sees it. Keywords: BLOOM, BLUR, FOCUS, LENS, GLITCH, ABERRATION, INVERSION, FADE;
// STRAIGHT if each pixel stays where it is; UNMIXED for a texture, whose colours are not multiplied with their opacity.

#ifdef VERTEX

out vec2 at;   // from the upper left corner

void main() { at = CoverPicture(); }

#else

in vec2 at;
uniform sampler2DArray picture;
uniform sampler2DArray soft;         // the same, blurred
uniform sampler2DArray shining;      // what is bright, spread out
uniform sampler2DArray depth;
uniform vec3 focus;                  // the sharp distance over the near plane's, the sharp range, the blur in pixels
uniform vec4 bloom;                  // tint; w: strength
uniform vec4 vignette;               // colour; w: strength
uniform vec4 lens;                   // softness of the vignette, aberration in pixels, fisheye
uniform vec4 vortex;                 // angle in radians, middle, radius
uniform vec4 glitch;                 // strength, noise, waves; w: 1 blocks + 2 shake + 4 scanlines
uniform vec4 glitchLook;             // resolution
uniform vec4 glitchTint;
uniform vec4 fade;
uniform vec2 blurAndInversion;

out vec4 result;

#ifdef FOCUS
// How far the light of this place is spread, in pixels; negative for what is nearer than the focus.
float Spread(vec2 p) {
    float off = 1.0 - textureLod(depth, vec3(p, 0), 0.0).r * focus.x;
    return sign(off) * smoothstep(focus.y * 0.5, focus.y * 0.5 + 0.45, abs(off)) * focus.z;
}

// Gathers the light that spreads to this place. What lies behind it doesn't spread over it.
vec4 Unfocus(vec2 p, vec4 sum) {
    const int LOOKS = 20;
    float own = Spread(p), weights = 1.0, turn = Scatter() * 2.0 * PI;
    if (abs(own) < 0.25) return sum;
    for (int i = 0; i < LOOKS; ++i) {
        float away = sqrt((float(i) + 0.5) / float(LOOKS)) * abs(own), angle = turn + float(i) * 2.39996;
        vec2 there = p + vec2(cos(angle), sin(angle)) * away * target.zw;
        float spread = Spread(there), weight = spread > own ? 1.0 : clamp(abs(spread) - away + 1.0, 0.0, 1.0);
        sum += textureLod(picture, vec3(there, 0), 0.0) * weight;
        weights += weight;
    }
    return sum / weights;
}
#endif

vec4 Read(vec2 p) {
#ifdef STRAIGHT
    vec4 color = texelFetch(picture, ivec3(p * vec2(textureSize(picture, 0).xy), 0), 0);
#else
    vec4 color = texture(picture, vec3(p, 0));
#endif
#ifdef FOCUS
    color = Unfocus(p, color);
#endif
#ifdef BLUR
    color.rgb = mix(color.rgb, texture(soft, vec3(p, 0)).rgb, min(blurAndInversion.x, 1.0));
#endif
    return color;
}

vec2 Bend(vec2 p) {
    float aspect = target.x / target.y;
    vec2 fromMiddle = p * 2.0 - 1.0;
    p -= lens.zw * fromMiddle * (1.0 - fromMiddle.yx * fromMiddle.yx) * 0.25;

    vec2 away = (p - vortex.yz) * vec2(aspect, 1);
    float inside = max(1.0 - length(away) / max(vortex.w, 1e-4), 0.0);
    float angle = vortex.x * inside * inside;
    away = mat2(cos(angle), sin(angle), -sin(angle), cos(angle)) * away;
    return vortex.yz + away / vec2(aspect, 1);
}

#ifdef GLITCH
vec2 Tear(vec2 p) {
    int parts = int(glitch.w);
    float beat = floor(time.y * 14.0);
    vec2 cell = floor(p * glitchLook.xy / 24.0);
    if ((parts & 1) != 0 && Hash(vec2(cell.y * 0.7 + floor(cell.x / 7.0), beat)) > 1.0 - 0.12 * glitch.x) {
        p.x += (Hash(vec2(cell.y, beat + 3.0)) - 0.5) * 0.16 * glitch.x;
    }
    if ((parts & 2) != 0) p += (vec2(Hash(vec2(beat, 1)), Hash(vec2(beat, 2))) - 0.5) * 0.012 * glitch.x;
    p.x += sin(p.y * 38.0 + time.y * 9.0) * sin(p.y * 7.0 - time.y * 4.0) * 0.006 * glitch.z * glitch.x;
    return p;
}
#endif

void main() {
    vec2 p = at;
#ifdef LENS
    p = Bend(p);
#endif
    vec2 fromMiddle = at * 2.0 - 1.0;
#ifdef GLITCH
    p = Tear(p);
#endif
    vec4 color = Read(p);
#ifdef ABERRATION
    vec2 part = vec2(0.006 * glitch.x, 0) + fromMiddle * dot(fromMiddle, fromMiddle) * lens.y * target.zw;
    color.r = Read(p + part).r;
    color.b = Read(p - part).b;
#endif
#ifdef BLOOM
    color.rgb += texture(shining, vec3(p, 0)).rgb * bloom.rgb * bloom.w;
#endif
#ifdef GLITCH
    vec2 grain = floor(at * glitchLook.xy);
    float noise = Hash(grain + floor(time.y * 30.0) * 7.0);
    color.rgb = mix(color.rgb, color.rgb * glitchTint.rgb + (noise - 0.4) * 0.22 * glitch.y, glitch.x);
    if ((int(glitch.w) & 4) != 0) color.rgb *= 1.0 - 0.22 * glitch.x * step(0.5, fract(at.y * glitchLook.y * 0.5));
#endif
    // What is too bright turns white as light does, instead of into a flat colour.
    float brightest = max(max(color.r, color.g), color.b);
    color.rgb += max(brightest - 1.0, 0.0) * 0.35;

    float edge = smoothstep(1.0 - lens.x, 1.0 + lens.x * 0.5, length(fromMiddle) * 0.8);
    color.rgb = mix(color.rgb, vignette.rgb, edge * vignette.w);
#ifdef INVERSION
    color.rgb = mix(color.rgb, color.a - min(color.rgb, color.a), blurAndInversion.y);
#endif
#ifdef FADE
    color = mix(color, vec4(fade.rgb, 1), fade.a);
#endif
#ifdef UNMIXED
    color.a = clamp(max(color.a, max(max(color.r, color.g), color.b)), 0.0, 1.0);
    color.rgb /= max(color.a, 1e-3);
#endif
    result = vec4(color.rgb + Grain(), color.a);
}

#endif
