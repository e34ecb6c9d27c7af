// The camera and the light of a scene.
uniform mat4 uView; uniform vec3 uEye, uToSun, uSun, uSkyAmbient, uGroundAmbient, uHorizon, uLowSky, uZenith, uSunGlow;
uniform float uFog;
// Returns the colour of the air at the horizon. Fog fades into exactly the sky behind it.
vec3 hazeColour(float towardsSun)
{
    towardsSun *= towardsSun;
    return uHorizon + uSunGlow * (0.55 * towardsSun * towardsSun * towardsSun);
}
vec3 skyColour(vec3 direction)
{
    float height = max(direction.y, 0.0), towardsSun = max(dot(direction, uToSun), 0.0);
    vec3 colour = mix(hazeColour(towardsSun), uLowSky, 1.0 - exp(-height * 9.0));
    return mix(colour, uZenith, 1.0 - exp(-height * height * 5.0)) + uSunGlow * 0.9 * pow(towardsSun, 60.0);
}
// Converts light to screen colours. Bright colours are compressed instead of clipped.
vec3 toneMap(vec3 light)
{
    light = sqrt(max(light, 0.0));
    vec3 excess = max(light - 0.8, 0.0);
    return min(light, 0.8) + excess / (1.0 + 2.2 * excess);
}
