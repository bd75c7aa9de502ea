// The vertex shader of all that only needs to know where on its mesh a pixel lies: uvAt, from the upper left corner.

in vec3 position;
in vec2 uv;
uniform mat4 place;
out vec2 uvAt;

void main() {
    uvAt = uv;
    gl_Position = viewProjection * (place * vec4(position, 1));
}
