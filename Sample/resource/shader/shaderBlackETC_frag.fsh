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

void main()
{
    vec4 color = picture(v_texCoord) * v_color;
    float light = dot(color.rgb, vec3(0.299, 0.587, 0.114));
    gl_FragColor = vec4(vec3(light * 0.85), color.a);
}
