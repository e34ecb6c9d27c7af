in vec4 vColour;
out vec4 oColour;
#ifdef TEXTURED
in vec2 vTextureCoordinate;
uniform sampler2D uTexture;
void main() { oColour = texture(uTexture, vTextureCoordinate) * vColour; }
#else
void main() { oColour = vColour; }
#endif
