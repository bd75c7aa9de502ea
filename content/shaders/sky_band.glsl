// Light that is painted on the corners of its mesh.

#ifdef VERTEX

in vec3 position;
in vec4 color;
uniform mat4 place;
out vec4 light;

void main() {
    light = color;
    gl_Position = viewProjection * (place * vec4(position, 1));
}

#else

in vec4 light;
uniform vec4 _Color;
out vec4 result;

void main() { result = vec4(max(light.rgb * _Color.rgb * light.a + Grain(), 0.0) * _Color.a, 0); }

#endif
