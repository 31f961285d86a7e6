// The same for a model that moves by bones.
attribute vec3 a_position;
attribute vec4 a_blendIndex, a_blendWeight;
uniform mat4 u_modelToWorld, u_projectMat, u_transform;
uniform vec4 u_matrixPalette[96]; // three rows for each bone

vec3 moved(float bone)
{
    int row = int(bone) * 3;
    vec4 at = vec4(a_position, 1.0);
    return vec3(dot(u_matrixPalette[row], at), dot(u_matrixPalette[row + 1], at), dot(u_matrixPalette[row + 2], at));
}

void main()
{
    vec3 place = a_position * (1.0 - a_blendWeight.x - a_blendWeight.y - a_blendWeight.z - a_blendWeight.w) +
        moved(a_blendIndex.x) * a_blendWeight.x + moved(a_blendIndex.y) * a_blendWeight.y +
        moved(a_blendIndex.z) * a_blendWeight.z + moved(a_blendIndex.w) * a_blendWeight.w;
    gl_Position = u_transform * u_projectMat * u_modelToWorld * vec4(place, 1.0);
}
