in vec3 vLitColour; in vec3 vGround; out vec4 oColour;
uniform sampler2D uShadeMap; uniform vec3 uShadow;
void main()
{
    float sunlight = texture(uShadeMap, vGround.xy).r, darkening = 1.0 - vGround.z;
    oColour = vec4(mix(vLitColour, uShadow, darkening * (1.0 - sunlight)), darkening * sunlight);
}
