// For vertex shaders that draw all copies of a mesh in one call: see MeshCopy and Stir.

in vec3 position;
in mat4 place;
in vec4 tint;

#ifdef ALIVE
in vec3 life;   // how far its beat and its breath have come; its stride
in vec3 beatSine, beatCosine, breathSine, breathCosine;
in float lift;
#endif

// Where the vertex is at this moment, in the space of its mesh.
vec3 Stirred() {
#ifdef ALIVE
    vec2 sine = sin(life.xy * 2.0 * PI), cosine = cos(life.xy * 2.0 * PI);
    vec3 beat = beatSine * sine.x + beatCosine * cosine.x + vec3(0, max(lift * cosine.x, 0.0), 0);
    return position + beat * life.z + breathSine * sine.y + breathCosine * cosine.y;
#else
    return position;
#endif
}
