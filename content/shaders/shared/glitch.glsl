// What has the keyword GLITCH is torn into level bands, a few times a second.

// 0 for a band that holds; otherwise how far it has slipped, from -1 to 1.
float Slip(float height) {
    vec2 band = vec2(floor(height * 9.0), mod(floor(time.y * 9.0), 512.0));
    return Hash(band) > 0.6 ? Hash(band + 31.0) * 2.0 - 1.0 : 0.0;
}

#ifndef VERTEX
vec3 Glitched(vec3 lit, float height) {
    float slip = Slip(height), brightness = dot(lit, vec3(0.4));
    if (abs(slip) > 0.9) discard;
    vec3 ghost = slip > 0.0 ? vec3(1.3, 0.25, 0.85) : vec3(0.25, 1.15, 1.3);
    lit = slip == 0.0 ? mix(lit, brightness * vec3(0.6, 1.0, 1.1), 0.4) : ghost * (0.3 + brightness);
    return lit * (0.8 + 0.2 * step(0.5, fract(gl_FragCoord.y * 0.25)));
}
#endif
