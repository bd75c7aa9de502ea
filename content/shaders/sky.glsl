// The sky of a camera's picture, made of a small soft one. Keyword: STARS (a few far away, above it).

uniform sampler2DArray soft;   // its opacity tells how well one sees the stars

#ifdef STARS

#ifdef VERTEX

uniform float _Stars;

flat out vec3 light;
out vec2 away;   // from the middle; 1 is where it has faded to a third

// The sky is made of cells, and one in some holds a star. Nearer ones drift more with the camera's way.
struct Layer {
    float cells;   // between the middle and the upper edge
    float share;
    float drift;
    float start;
};
const Layer LAYERS[] = Layer[](Layer(9.0, 0.22, 0.005, 0.0), Layer(19.0, 0.12, 0.0025, 7.3));

void main() {
    gl_Position = vec4(2, 2, 2, 1);   // seen by nobody
    float aspect = target.x / target.y;
    vec2 reach = vec2(aspect, 1) / max(min(aspect, 1.0), 0.6);
    int number = gl_InstanceID;
    for (int i = 0; i < LAYERS.length(); ++i) {
        Layer layer = LAYERS[i];
        vec2 shift = camera.xy * layer.drift + layer.start;
        ivec2 count = ivec2(ceil(reach * 2.0 * layer.cells)) + 1;
        vec2 cell = floor((shift - reach) * layer.cells) + vec2(number % count.x, number / count.x);
        float lot = Hash(cell);
        if (number >= 0 && number < count.x * count.y && lot <= layer.share) {
            vec2 place = vec2(Hash(cell + 11.0), Hash(cell + 23.0)) * 0.7 + 0.15;
            vec2 at = ((cell + place) / layer.cells - shift) / reach;
            float size = mix(0.5, 1.5, pow(Hash(cell + 37.0), 4.0)) * sqrt(target.y / 900.0);   // in pixels
            float breath = 0.75 + 0.25 * sin(time.y * mix(0.2, 0.9, Hash(cell + 5.0)) + lot * 900.0);
            vec3 tint = mix(vec3(0.65, 0.8, 1.0), vec3(1.0, 0.9, 0.75), Hash(cell + 51.0));
            float open = textureLod(soft, vec3(at * vec2(0.5, -0.5) + 0.5, 0), 0.0).a;
            light = tint * breath * mix(0.15, 0.75, Hash(cell + 71.0)) * open * _Stars;

            const float REACH = 2.6;
            away = (vec2(gl_VertexID & 1, gl_VertexID >> 1) * 2.0 - 1.0) * REACH;
            gl_Position = vec4(at + away * size * target.zw * 2.0, 0, 1);
        }
        number -= count.x * count.y;
    }
}

#else

flat in vec3 light;
in vec2 away;

out vec4 result;

void main() { result = vec4(light * exp(-dot(away, away)), 0); }

#endif

#else

#ifdef VERTEX

out vec2 at;   // from the upper left corner

void main() { at = CoverPicture(); }

#else

in vec2 at;

out vec4 result;

void main() { result = vec4(texture(soft, vec3(at, 0)).rgb, 1); }

#endif

#endif
