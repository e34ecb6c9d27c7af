// Cuts round holes into objects that hide something the camera has to show. The first pass leaves out the pixels in the holes, and the
// second one fills them with a see-through surface. Holes are larger in objects near the camera, which would otherwise fill the screen.
#include "colour.glsl"
out vec4 oColour;
// The hole's centre in pixels, its radius in pixels at a distance of one metre, and the distance in metres at which it ends
uniform vec4 uHoles[2];
uniform vec2 uHoleStrengths;
float depth() { return 1.0 / gl_FragCoord.w; }
float holeStrength(vec4 hole)
{
    float offset = distance(gl_FragCoord.xy, hole.xy) * depth() / hole.z;
    return (1.0 - smoothstep(0.6, 1.0, offset)) * clamp(hole.w - depth(), 0.0, 1.0);
}
float holeStrength() { return max(uHoleStrengths.x * holeStrength(uHoles[0]), uHoleStrengths.y * holeStrength(uHoles[1])); }
#ifdef INSIDE_HOLES
void main()
{
    float strength = holeStrength();
    if (strength <= 0.0) discard;
    oColour = vec4(litColour(), 1.0 - strength * mix(0.97, 0.85, min(depth() / 8.0, 1.0)));
}
#else
void main()
{
    if (holeStrength() > 0.0) discard;
    oColour = vec4(litColour(), 0.0);
}
#endif
