// The outline is drawn behind the rest of the model, so that only the edge around the model is visible.
#include "scene.glsl"
#include "model.glsl"
uniform vec2 uPixelSize; uniform float uWidth; out vec3 vLitColour;
void main()
{
    mat4 joint = uJoints[int(aLight.x * 255.0 + 0.5)];
    vec3 position = (vec4(aPosition, 1.0) * joint).xyz, normal = (vec4(aNormal.xyz, 0.0) * joint).xyz;
    vec4 clipPosition = vec4(position, 1.0) * uView, clipNormal = vec4(normal, 0.0) * uView;
    vec4 behind = vec4(position + normalize(position - uEye) * 3.0, 1.0) * uView;
    vec2 direction = (clipNormal.xy * clipPosition.w - clipPosition.xy * clipNormal.w) / uPixelSize;
    clipPosition.xy += direction / max(length(direction), 1e-5) * uPixelSize * uWidth * clipPosition.w;
    clipPosition.z = behind.z / behind.w * clipPosition.w;
    vLitColour = uTint.rgb;
    gl_Position = clipPosition;
}
