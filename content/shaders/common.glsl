// Stands before every shader. Colours are as people write them, multiplied with their opacity where they are mixed.

layout(std140) uniform Frame {
    mat4 viewProjection;
    mat4 view;
    mat4 shadowMatrix;
    vec4 camera;       // place; w: pixels to a unit at distance 1, or everywhere if the camera has no perspective
    vec4 target;       // width and height in pixels, and one over each
    vec4 time;         // game time, real time
    vec4 skyLight, equatorLight, groundLight;
    vec4 sunDirection; // where its light goes; w: how dark its shadows are
    vec4 sunColor;
    vec4 fogColor;     // w: 1 if there is fog
    vec4 fogRange;     // start, one over length
    vec4 rimLight;     // w: how soft shadows are, in widths of the sun's picture
    vec4 lamps[16];    // for each its place with one over its range (0 ends the list), then its colour
};

const float PI = 3.14159265;

// What should end at 0 often ends a hair below it. GLSL doesn't say what pow answers there, and some cards draw black.
float Power(float base, float exponent) { return pow(max(base, 0.0), exponent); }
#define pow Power

float Hash(vec2 p) {
    vec3 q = fract(vec3(p.xyx) * 0.1031);
    q += dot(q, q.yzx + 33.33);
    return fract((q.x + q.y) * q.z);
}

float Hash3(vec3 p) {
    p = fract(p * 0.1031);
    p += dot(p, p.zyx + 31.32);
    return fract((p.x + p.y) * p.z);
}

// Smooth noise from 0 to 1.
float Noise(vec2 p) {
    vec2 cell = floor(p), f = fract(p);
    f = f * f * (3.0 - 2.0 * f);
    return mix(mix(Hash(cell), Hash(cell + vec2(1, 0)), f.x),
               mix(Hash(cell + vec2(0, 1)), Hash(cell + vec2(1, 1)), f.x), f.y);
}

float Noise3(vec3 p) {
    vec3 cell = floor(p), f = fract(p);
    f = f * f * (3.0 - 2.0 * f);
    vec2 e = vec2(0, 1);
    return mix(mix(mix(Hash3(cell), Hash3(cell + e.yxx), f.x), mix(Hash3(cell + e.xyx), Hash3(cell + e.yyx), f.x), f.y),
               mix(mix(Hash3(cell + e.xxy), Hash3(cell + e.yxy), f.x), mix(Hash3(cell + e.xyy), Hash3(cell + e.yyy), f.x), f.y),
               f.z);
}

// Noise of several sizes, as in clouds.
float Clouds(vec2 p, int octaves) {
    float sum = 0.0, weight = 0.5;
    for (int i = 0; i < octaves; ++i) {
        sum += weight * Noise(p);
        p = mat2(1.6, 1.2, -1.2, 1.6) * p + 17.0;
        weight *= 0.5;
    }
    return sum;
}

#ifdef VERTEX
// Spreads the four corners of MeshDrawer::DrawScreen over the whole picture, and tells where in it they lie, measured from
// its upper left corner.
vec2 CoverPicture() {
    vec2 corner = vec2(gl_VertexID & 1, gl_VertexID >> 1);
    gl_Position = vec4(corner * 2.0 - 1.0, 0, 1);
    return vec2(corner.x, 1.0 - corner.y);
}
#else
// From 0 to 1, and far from what the neighbouring pixels have.
float Scatter() { return fract(52.9829189 * fract(dot(gl_FragCoord.xy, vec2(0.06711056, 0.00583715)))); }

// Less than one step of brightness, different at each pixel: dark gradients show no bands.
float Grain() { return (Scatter() - 0.5) / 255.0; }
#endif
