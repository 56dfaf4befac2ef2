// A band of light that wanders across the screen and shows only on this picture.
uniform float u_time;

void main()
{
    vec4 shown = texture2D(picture, place) * color;
    float across = fract((gl_FragCoord.x - gl_FragCoord.y) / 500.0 - u_time);
    gl_FragColor = shown + 0.6 * shown.a * vec4(1.0, 1.0, 0.8, 0.0) * smoothstep(0.08, 0.0, abs(across - 0.5));
}
