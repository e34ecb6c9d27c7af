#include "scene.glsl"
#include "model.glsl"
uniform vec4 uTints[MAX_JOINTS]; uniform float uRim, uBurnt;
uniform vec3 uShadeArea; // x and z of the shade map's corner, and 1 / the size of the map
uniform vec3 uGroundPosition; // position of ground that moves, such as a stand in the hangar
out vec3 vLitColour; out vec3 vGround; // coordinates in the shade map, and the fraction of the brightness that is left without sun
uniform float uGrainReach; out vec4 vGrain; // coordinates in the grain pattern, and the strength of the pattern
void main()
{
    #ifdef STATIC
    vec3 position = aPosition, normal = aNormal.xyz, paint = aColour.rgb * aColour.rgb;
    #ifdef GROUND
    position += uGroundPosition;
    #endif
    #else
    int joint = int(aLight.x * 255.0 + 0.5);
    vec3 position = (vec4(aPosition, 1.0) * uJoints[joint]).xyz;
    vec3 normal = normalize((vec4(aNormal.xyz, 0.0) * uJoints[joint]).xyz);
    #ifdef PARTICLES
    vec3 tint = uTints[joint].rgb;
    #else
    vec3 tint = uTint.rgb;
    #endif
    vec3 paint = aColour.rgb * mix(tint, vec3(1.0), aColour.a);
    paint = mix(paint * paint, vec3(0.016, 0.014, 0.013), uBurnt * 0.93);
    #endif
    vec3 fromEye = position - uEye; float eyeDistance = length(fromEye); fromEye /= eyeDistance;
    vec3 ambient = mix(uGroundAmbient, uSkyAmbient, normal.y * 0.5 + 0.5) * aLight.y;
    #ifndef STATIC
    float edge = 1.0 - max(-dot(normal, fromEye), 0.0);
    ambient += uSkyAmbient * (uRim * aLight.y * edge * edge * edge);
    #endif
    vec3 sun = uSun * max(dot(normal, uToSun), 0.0) * aLight.z;
    float glowStrength = aLight.w;
    #ifndef STATIC
    glowStrength *= 1.0 - uBurnt;
    #endif
    vec3 glow = paint * 1.2 * glowStrength;
    float fog = eyeDistance * uFog; fog *= fog; fog = fog / (0.58 + fog); // without exp and pow, which are slow
    vec3 air = hazeColour(max(dot(fromEye, uToSun), 0.0));
    float reflectance = 1.0 - glowStrength;
    vLitColour = toneMap(mix(paint * (ambient + sun) * reflectance + glow, air, fog));
    #ifdef GROUND
    vec3 shaded = toneMap(mix(paint * ambient * reflectance + glow, air, fog));
    float shadedFraction = (shaded.r + shaded.g + shaded.b) / (vLitColour.r + vLitColour.g + vLitColour.b);
    vGround = vec3((position.xz - uShadeArea.xy) * uShadeArea.z, shadedFraction);
    #endif
    #ifdef GRAINED
    float minChannel = min(aColour.r, min(aColour.g, aColour.b)), maxChannel = max(aColour.r, max(aColour.g, aColour.b));
    float stone = clamp(4.0 - 5.0 * minChannel, 0.0, 1.0) * step(0.33 * maxChannel, minChannel); // 0 for white and vivid colours
    float steepness = 1.0 - normal.y * normal.y;
    vGrain = vec4(
        position * mat3(0.31, 0.11, 0.17, -0.09, 0.83, 0.13, -0.19, 0.07, 0.29), // the layers of the pattern are almost horizontal
        steepness * stone * reflectance * 0.13 * max(1.0 - eyeDistance / uGrainReach, 0.0));
    #endif
    gl_Position = vec4(position, 1.0) * uView;
}
