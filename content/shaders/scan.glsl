// The light of a scanner on a figure: a bright line where the beam ends, and fine lines that fade behind it.

#ifdef VERTEX

#include "copies"

in vec3 normal;

out vec3 inWorld;

void main() {
    vec4 world = place * vec4(Stirred() + normal * 0.006, 1);
    inWorld = world.xyz;
    gl_Position = viewProjection * world;
}

#else

in vec3 inWorld;

uniform vec4 _Color, _ScanOrigin, _ScanDirection;
uniform float _ScanLength;

out vec4 result;

void main() {
    float along = dot(inWorld - _ScanOrigin.xyz, _ScanDirection.xyz), behind = _ScanLength - along;
    float line = smoothstep(0.06, 0.0, abs(behind));
    float wake = step(0.0, behind) * smoothstep(0.7, 0.0, behind) * (0.3 + 0.25 * sin(along * 90.0));
    result = vec4(_Color.rgb * (line * 1.5 + wake), 0);
}

#endif
