// Canals and pools within the walls: small, calm ripples.
#ifdef GL_FRAGMENT_PRECISION_HIGH
precision highp float;
#else
precision mediump float;
#endif
varying vec4 v_color;
varying vec2 v_texCoord;
uniform sampler2D u_texture;
uniform sampler2D u_normalMap;
uniform float u_deltaTime; // seconds, from 0 to 100: all speeds make whole turns in it

void main()
{
    vec2 first = texture2D(u_normalMap, v_texCoord * 8.0 + vec2(0.01, 0.01) * u_deltaTime).xy;
    vec2 second = texture2D(u_normalMap, v_texCoord * 13.0 - vec2(0.01, -0.01) * u_deltaTime).xy;
    vec2 wave = first + second - 1.0;
    vec4 color = texture2D(u_texture, v_texCoord + wave * 0.006) * v_color;
    float glint = smoothstep(0.4, 1.0, wave.x + wave.y);
    gl_FragColor = vec4(color.rgb + vec3(glint * 0.3 * color.a), color.a);
}
