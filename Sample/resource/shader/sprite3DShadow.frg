precision mediump float;
uniform vec4 u_shadowColor;

void main()
{
    gl_FragColor = u_shadowColor;
}
