layout(location = 0) in vec4 aVertex; // position and texture coordinates
layout(location = 1) in vec4 aColour;
uniform vec2 uScale; uniform vec4 uState; // offset, zoom and opacity
out vec4 vColour; out vec2 vTextureCoordinate;
void main()
{
    vec2 position = aVertex.xy * uState.z + uState.xy;
    vColour = vec4(aColour.rgb, aColour.a * uState.w);
    vTextureCoordinate = aVertex.zw;
    gl_Position = vec4(position.x * uScale.x - 1.0, 1.0 - position.y * uScale.y, 0.0, 1.0);
}
