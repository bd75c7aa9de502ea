// Figures in their two smallest sizes. Their triangles are a few pixels large, so light is found for their corners only.

#ifdef VERTEX

#include "copies"
#include "light"

in vec3 normal;
in vec4 color;
in vec4 finish;

out vec3 lit;

void main() {
    vec3 world = (place * vec4(Stirred(), 1)).xyz, n = normalize(mat3(place) * normal), toEye = normalize(camera.xyz - world);
    vec3 own = color.rgb * tint.rgb;
    lit = Gentle(Lit(own, world, n, toEye, finish.x, 0.0) + Rim(own, n, toEye) * (1.0 - finish.x));
    lit = Fogged(Glowing(lit, own, finish.y), world);
    gl_Position = viewProjection * vec4(world, 1);
}

#else

in vec3 lit;
out vec4 result;

void main() { result = vec4(lit, 1); }

#endif
