// The same for pictures whose alpha channel lies in a texture of its own.
#ifdef GL_FRAGMENT_PRECISION_HIGH
precision highp float;
#else
precision mediump float;
#endif
varying vec4 v_color;
varying vec2 v_texCoord;
uniform sampler2D u_texture;
uniform sampler2D u_alphaTexture;
vec4 picture(vec2 at) { return vec4(texture2D(u_texture, at).rgb, texture2D(u_alphaTexture, at).r); }
uniform vec4 u_frame;  // where the picture lies in its texture: left, top, width, height
uniform vec2 u_uvScale; // how often it repeats
uniform vec2 u_uvSpeed; // how often it passes by in 10 seconds
uniform float u_timeMs; // in 10 seconds

void main()
{
    vec2 at = (v_texCoord - u_frame.xy) / u_frame.zw;
    at = fract(at * u_uvScale - u_uvSpeed * u_timeMs);
    gl_FragColor = picture(u_frame.xy + at * u_frame.zw) * v_color;
}
