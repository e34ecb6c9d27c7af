// A single large triangle covers the whole view.
out vec2 vTextureCoordinate;
void main()
{
    vTextureCoordinate = vec2(gl_VertexID << 1 & 2, gl_VertexID & 2);
    gl_Position = vec4(vTextureCoordinate * 2.0 - 1.0, 0.0, 1.0);
}
