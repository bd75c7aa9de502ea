// The vertex shader of all that leaves its mesh as it is. uvAt is measured from the upper left corner.

in vec3 position;
in vec3 normal;
in vec2 uv;
uniform mat4 place;
out vec2 uvAt;
out vec3 normalAt, inWorld;

void main() {
    uvAt = uv;
    normalAt = mat3(place) * normal;
    inWorld = (place * vec4(position, 1)).xyz;
    gl_Position = viewProjection * vec4(inWorld, 1);
}
