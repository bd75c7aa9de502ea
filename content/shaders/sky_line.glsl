// The pieces of a SkyLine, widened on the screen.

uniform float _Width;   // in points

#ifdef VERTEX

in vec3 position;
in vec3 normal;   // the other end of its piece
in vec2 uv;       // its place on the line; and to which side it lies, in widths
in vec4 color;

uniform mat4 place;
uniform float _DropsWholePieces;

out float along;
out vec4 tint;
noperspective out vec2 aside;   // in pixels: from the middle of the line, and half its width

void main() {
    vec4 here = viewProjection * (place * vec4(position, 1)), there = viewProjection * (place * vec4(normal, 1));
    // Far out, the near plane would be lost in the rounding; so a piece is cut at a part of its own depth.
    float near = max(max(abs(here.w), abs(there.w)) * 1e-4, here.z);
    bool isHidden = (_DropsWholePieces > 0.0 ? min(here.w, there.w) : max(here.w, there.w)) <= near;
    if (here.w < near) here = mix(here, there, (near - here.w) / (there.w - here.w));
    if (there.w < near) there = mix(there, here, (near - there.w) / (here.w - there.w));

    vec2 way = normalize((there.xy / there.w - here.xy / here.w) * target.xy + 1e-9);
    float halfWidth = 0.5 * _Width * abs(uv.y) * min(target.x, target.y) / 720.0, reach = sign(uv.y) * (halfWidth + 1.0);
    along = uv.x;
    tint = color;
    aside = vec2(abs(reach) * ((gl_VertexID + 1 & 2) == 0 ? -1.0 : 1.0), halfWidth);
    here.xy += vec2(-way.y, way.x) * reach * 2.0 * target.zw * here.w;
    gl_Position = isHidden ? vec4(2, 2, 2, 1) : here;
}

#else

in float along;
in vec4 tint;
noperspective in vec2 aside;

uniform vec4 _TintColor;
uniform float _DistFadeAlpha;
uniform float _Head, _FadeFraction;   // of a trail: where its body is, and how long it is; 0 is no trail
uniform vec4 _FadeParams;             // where its fade starts, its least and its full opacity, and 1 if it lies before the head
uniform vec4 _Dashes;                 // how many pulses run along it, and how far they have come
out vec4 result;

void main() {
    vec4 color = tint * _TintColor;
    color.a *= _DistFadeAlpha * clamp(aside.y + 0.5 - abs(aside.x), 0.0, 1.0);
    if (_FadeFraction > 0.0) {
        float behind = fract(_FadeParams.w > 0.0 ? _Head - along : along - _Head) / _FadeFraction;
        color.a *= mix(_FadeParams.z, _FadeParams.y, clamp((behind - _FadeParams.x) / max(1.0 - _FadeParams.x, 1e-4), 0.0, 1.0));
    }
    if (_Dashes.x > 0.0) color.a *= 0.45 + 1.1 * pow(fract(along * _Dashes.x - _Dashes.y), 4.0);
    result = vec4(color.rgb * color.a, color.a * 0.5);
}

#endif
