#include "scene.glsl"
#include "model.glsl"
layout(location = 4) in vec2 aTextureCoordinate; uniform float uRim, uCameraOffset; uniform vec2 uOffset;
out vec4 vColour; out vec2 vTextureCoordinate;
void main()
{
    mat4 joint = uJoints[int(aLight.x * 255.0 + 0.5)];
    vec3 position = (vec4(aPosition, 1.0) * joint).xyz, normal = normalize((vec4(aNormal.xyz, 0.0) * joint).xyz);
    vec3 toEye = uEye - position;
    float edge = 1.0 - abs(dot(normal, normalize(toEye)));
    vColour = vec4(aColour.rgb * uTint.rgb, aColour.a * uTint.a * mix(1.0, 0.1 + edge * edge, uRim));
    vTextureCoordinate = aTextureCoordinate + uOffset;
    gl_Position = vec4(position + toEye * min(uCameraOffset / length(toEye), 0.5), 1.0) * uView;
}
