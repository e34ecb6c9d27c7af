#include "scene.glsl"
layout(location = 0) in vec3 aPosition; layout(location = 1) in vec4 aColour; uniform float uCameraOffset; out vec4 vColour;
void main()
{
    vColour = aColour;
    vec3 toEye = uEye - aPosition;
    gl_Position = vec4(aPosition + toEye * min(uCameraOffset / length(toEye), 0.5), 1.0) * uView;
}
