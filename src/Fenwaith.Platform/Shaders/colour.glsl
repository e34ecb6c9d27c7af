in vec3 vLitColour;
#ifdef GRAINED
in vec4 vGrain;
// Draws a pattern of slightly lighter and darker blocks, so that large surfaces don't look bare up close. White, painted and level
// surfaces stay plain, because the pattern would look like torn paper there.
vec3 litColour()
{
    float layer = floor(vGrain.y), shift = fract(layer * 0.618);
    vec2 block = floor(vGrain.xz * (0.7 + shift) + shift * 9.0);
    return vLitColour * (1.0 + vGrain.w * (fract(dot(block, vec2(0.382, 0.569)) + layer * 0.755) - 0.5));
}
#else
vec3 litColour() { return vLitColour; }
#endif
