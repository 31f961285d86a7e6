// What is highlighted.
#ifdef GL_FRAGMENT_PRECISION_HIGH
precision highp float;
#else
precision mediump float;
#endif
varying vec4 v_color;
varying vec2 v_texCoord;
uniform sampler2D u_texture;
vec4 picture(vec2 at) { return texture2D(u_texture, at); }
uniform float brightValue;

void main()
{
    vec4 color = picture(v_texCoord) * v_color;
    gl_FragColor = vec4(color.rgb * (1.0 + brightValue), color.a);
}
