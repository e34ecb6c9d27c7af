#include "scene.glsl"
layout(location = 0) in vec3 aPosition; out vec3 vLitColour;
void main()
{
    vLitColour = toneMap(skyColour(normalize(aPosition)));
    gl_Position = (vec4(aPosition * 100.0 + uEye, 1.0) * uView).xyww;
}
