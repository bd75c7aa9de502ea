// Solid things as the sun sees them: only how near they are.

#ifdef VERTEX

#include "copies"

void main() { gl_Position = viewProjection * (place * vec4(Stirred(), 1)); }

#else

void main() {}

#endif
