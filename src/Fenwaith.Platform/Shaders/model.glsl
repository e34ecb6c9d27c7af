layout(location = 0) in vec3 aPosition; layout(location = 1) in vec4 aNormal;
layout(location = 2) in vec4 aColour; layout(location = 3) in vec4 aLight; // joint index, ambient light, sunlight, glow
uniform mat4 uJoints[MAX_JOINTS]; uniform vec4 uTint;
