// Things made of light. Without a keyword: a ghost in _Color, brightest along its outline, with lines that climb it.
// GLOBE: a faint ball with a grid. BEAM and CONE: light in _TintColor that stands upright; a cone fades on its way up.

#ifdef VERTEX

#include "copies"

in vec3 normal;
out vec3 normalAt, inWorld, inMesh;

void main() {
    inMesh = position;
    inWorld = (place * vec4(Stirred(), 1)).xyz;
    normalAt = mat3(place) * normal;
    gl_Position = viewProjection * vec4(inWorld, 1);
}

#else

in vec3 normalAt, inWorld, inMesh;
uniform vec4 _Color, _TintColor;
out vec4 result;

void main() {
    float facing = abs(dot(normalize(normalAt), normalize(camera.xyz - inWorld))), slant = 1.0 - facing;
    vec4 light = _Color * (0.3 + slant * slant * 1.1) * (0.85 + 0.15 * sin(inWorld.y * 16.0 - time.y * 4.0));
#ifdef BEAM
    light = _TintColor * facing * facing * (0.85 + 0.15 * sin(inMesh.y * 0.8 - time.y * 3.0));
#endif
#ifdef CONE
    float left = max(1.0 - inMesh.y / 9.5, 0.0), rays = 0.8 + 0.2 * sin(atan(inMesh.z, inMesh.x) * 18.0 + time.y * 0.6);
    light = _TintColor * left * left * rays * sqrt(facing);
#endif
#ifdef GLOBE
    float latitude = asin(clamp(normalize(inMesh).y, -1.0, 1.0)) * 12.0 / PI - time.y * 0.05;
    float line = 1.0 - min(abs(fract(latitude) - 0.5) / fwidth(latitude), 1.0);
    light = _Color * (0.04 + pow(slant, 3.0) + 0.16 * line * facing);
#endif
    result = vec4(light.rgb, 0);
}

#endif
