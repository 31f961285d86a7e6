precision mediump float;
uniform vec4 u_shadowColor;

void main()
{
    gl_FragColor = vec4(u_shadowColor.rgb * 0.3, u_shadowColor.a * 0.5);
}
