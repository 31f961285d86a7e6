// A model laid flat on the ground, along the light.
attribute vec3 a_position;
uniform mat4 u_modelToWorld, u_projectMat, u_transform;

void main()
{
    gl_Position = u_transform * u_projectMat * u_modelToWorld * vec4(a_position, 1.0);
}
