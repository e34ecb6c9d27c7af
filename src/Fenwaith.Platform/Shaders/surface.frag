#include "colour.glsl"
// For see-through models, the opacity. For all others, how much darker a shadow can make the pixel, see ShadowRenderer.
uniform float uOpacity;
out vec4 oColour;
void main() { oColour = vec4(litColour(), uOpacity); }
