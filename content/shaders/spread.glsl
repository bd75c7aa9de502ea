// One step of spreading light: each pixel takes the mean of its surroundings in a picture of another size. With the
// keyword BRIGHT only of what is brighter than the threshold.

#ifdef VERTEX

out vec2 at;

void main() { at = CoverPicture(); }

#else

in vec2 at;
uniform sampler2DArray picture;
uniform vec4 amounts;   // how far around it looks; threshold; share of what is there already

out vec4 result;

vec4 Read(float x, float y) {
    vec4 color = texture(picture, vec3(at + vec2(x, y) * amounts.xy, 0));
#ifdef BRIGHT
    float brightest = max(max(color.r, color.g), color.b);
    color *= smoothstep(amounts.z, amounts.z + 0.4, brightest);
    color = min(color, vec4(4));   // a single white-hot pixel must not flicker all over the picture
#endif
    return color;
}

void main() {
    // Between pixels, each look is the mean of four.
    vec4 sum = Read(1, 1) + Read(-1, 1) + Read(1, -1) + Read(-1, -1);
    result = vec4(sum.rgb / 4.0, amounts.w);
}

#endif
