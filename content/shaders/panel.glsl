// A panel of the terminus chamber's walls: a dim screen with a rounded edge, on which _Rows lines of data come and go.

#ifdef VERTEX

in vec3 position;
in vec2 uv;
in vec4 color;
uniform mat4 place;

out vec2 uvAt;
out vec4 colorAt;
flat out float seed;

void main() {
    uvAt = uv;
    colorAt = color;
    seed = floor(fract(place[3].x * 0.137 + place[3].y * 0.291 + place[3].z * 0.413 + color.r * 7.0) * 97.0);
    gl_Position = viewProjection * (place * vec4(position, 1));
}

#else

in vec2 uvAt;
in vec4 colorAt;
flat in float seed;
uniform vec4 _Color;
uniform float _Rows;
out vec4 result;

void main() {
    float inside = 0.05 - length(max(abs(uvAt - 0.5) - 0.45, 0.0));
    if (inside < 0.0) discard;
    float light = 0.15 + 0.06 * (1.0 - uvAt.y) + 0.12 * smoothstep(0.016, 0.004, inside);

    // Each line has words of its own, and its own slow breath.
    vec2 at = (uvAt - 0.1) / 0.8 * vec2(9, _Rows), cell = floor(at), within = abs(fract(at) - 0.5);
    float words = Hash(vec2(cell.y, seed)) * 10.0, isWord = step(0.3, Hash(cell + seed)) * step(cell.x, words);
    float breath = 0.5 + 0.5 * sin(time.y * 0.4 + words * 9.0);
    if (max(abs(uvAt.x - 0.5), abs(uvAt.y - 0.5)) < 0.4)
        light += 0.16 * isWord * breath * smoothstep(0.2, 0.1, within.y) * smoothstep(0.46, 0.4, within.x);
    result = vec4(_Color.rgb * colorAt.rgb * light, 1);
}

#endif
