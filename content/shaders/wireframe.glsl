// The edges of triangles, as thin as _Width pixels however near they are.

#ifdef VERTEX

in vec3 position;
in vec2 uv;
in vec4 color;
uniform mat4 place;
out vec3 corner;
out vec4 colorAt;

void main() {
    corner = vec3(uv, 1.0 - uv.x - uv.y);
    colorAt = color;
    gl_Position = viewProjection * (place * vec4(position, 1));
    gl_Position.z *= 1.0005;   // a little nearer than the faces that it may lie on
}

#else

in vec3 corner;
in vec4 colorAt;
uniform vec4 _Color;
uniform float _Width, _Filling;
out vec4 result;

void main() {
    vec3 pixels = corner / fwidth(corner);
    float edge = clamp(_Width + 0.5 - min(min(pixels.x, pixels.y), pixels.z), 0.0, 1.0);
    vec4 color = _Color * colorAt;
    float opacity = color.a * mix(_Filling, 1.0, edge);
    result = vec4(color.rgb * opacity, opacity);
}

#endif
