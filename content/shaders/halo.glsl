// Light that is brightest in the middle of its square and gone at the edge.

#ifdef VERTEX

#include "plain"

#else

in vec2 uvAt;
uniform vec4 _Color;
out vec4 result;

void main() {
    float near = max(1.0 - length(uvAt * 2.0 - 1.0), 0.0);
    result = vec4(_Color.rgb * _Color.a * near * near, 0);
}

#endif
