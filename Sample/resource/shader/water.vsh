// The surface of a pond or the sea, as a model gives it.
attribute vec3 a_position;
attribute vec2 a_texCoord;
uniform mat4 u_transform;
varying vec2 v_texCoord;
#ifdef SKIN
attribute vec4 a_blendIndex, a_blendWeight;
uniform vec4 u_matrixPalette[96]; // three rows for each bone

vec3 moved(float bone)
{
    int row = int(bone) * 3;
    vec4 at = vec4(a_position, 1.0);
    return vec3(dot(u_matrixPalette[row], at), dot(u_matrixPalette[row + 1], at), dot(u_matrixPalette[row + 2], at));
}
vec3 place()
{
    return a_position * (1.0 - a_blendWeight.x - a_blendWeight.y - a_blendWeight.z - a_blendWeight.w) +
        moved(a_blendIndex.x) * a_blendWeight.x + moved(a_blendIndex.y) * a_blendWeight.y +
        moved(a_blendIndex.z) * a_blendWeight.z + moved(a_blendIndex.w) * a_blendWeight.w;
}
#else
vec3 place() { return a_position; }
#endif

void main()
{
    gl_Position = u_transform * vec4(place(), 1.0);
    v_texCoord = a_texCoord;
}
