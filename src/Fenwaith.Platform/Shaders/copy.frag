// Only copies pixels, because anything more would be noticeably slower.
in vec2 vTextureCoordinate; uniform sampler2D uTexture; out vec4 oColour;
void main() { oColour = texture(uTexture, vTextureCoordinate); }
