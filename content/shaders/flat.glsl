// Colours as they are, without light: graphics on canvases, glows, beams. Keyword: TEXTURE.

#ifdef VERTEX

in vec3 position;
in vec2 uv;
in vec4 color;

uniform mat4 place;

out vec2 uvAt;
out vec4 colorAt;

void main() {
    uvAt = uv;
    colorAt = color;
    gl_Position = viewProjection * (place * vec4(position, 1));
}

#else

in vec2 uvAt;
in vec4 colorAt;

uniform vec4 _Color;
uniform sampler2DArray _MainTex;
uniform vec4 _MainTex_ST;   // repeats and offset

out vec4 result;

void main() {
    vec4 color = _Color * colorAt;
#ifdef TEXTURE
    color *= texture(_MainTex, vec3(uvAt * _MainTex_ST.xy + _MainTex_ST.zw, 0));
#endif
    result = vec4(color.rgb * color.a, color.a);
}

#endif
