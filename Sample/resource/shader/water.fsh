// Light on water, to be added to what is there: bright lines that two layers of waves draw where they meet.
#ifdef GL_FRAGMENT_PRECISION_HIGH
precision highp float;
#else
precision mediump float;
#endif
varying vec2 v_texCoord;
uniform sampler2D _CausticTex1;  // the bright lines
uniform sampler2D _CausticMask;  // where they are strong, and how they sway
uniform vec4 _CausticTex1_ST, _CausticMask_ST; // how often they repeat, and where they begin
uniform vec4 _CausticDirection;    // how often the two layers of lines pass by, each along and across, in 10 seconds
uniform vec4 _DistortionDirection; // the same of the swaying
uniform vec4 _TintColor, _WaterColor;
uniform float _ColorStrength, _Distortion, _Height;
uniform float _time; // in 10 seconds, from 0 to 100

void main()
{
    vec2 mask = v_texCoord * _CausticMask_ST.xy + _CausticMask_ST.zw;
    float sway = texture2D(_CausticMask, mask * 0.05 + _DistortionDirection.xy * _time * 0.25).r - 0.5;
    vec2 at = v_texCoord * _CausticTex1_ST.xy + _CausticTex1_ST.zw + vec2(sway, -sway) * _Distortion * 0.01;
    float first = texture2D(_CausticTex1, at + _CausticDirection.xy * _time * 5.0).r;
    float second = texture2D(_CausticTex1, at * 1.5 + vec2(0.3, 0.7) + _CausticDirection.zw * _time * 10.0).r;
    float light = min(first, second) * _Height * 0.25;
    float strength = texture2D(_CausticMask, mask * 0.1).r;
    gl_FragColor = vec4(_TintColor.rgb * light + _WaterColor.rgb, _ColorStrength * (0.4 + 0.6 * strength) * _TintColor.a);
}
