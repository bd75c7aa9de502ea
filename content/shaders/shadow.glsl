// Solid things as the sun sees them: only how near they are.

#ifdef VERTEX

in vec3 position;
uniform mat4 place;

void main() { gl_Position = viewProjection * (place * vec4(position, 1)); }

#else

void main() {}

#endif
