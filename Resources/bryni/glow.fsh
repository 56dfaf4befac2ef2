// Brightens what is being moved by u_time, and turns it red while u_red is 1.
uniform float u_time;
uniform float u_red;

void main()
{
    vec4 shown = texture2D(picture, place) * color;
    vec3 light = mix(vec3(1.0), vec3(1.0, 0.1, 0.05), u_red) * shown.a;
    gl_FragColor = vec4(mix(shown.rgb, light, u_time * 1.4 + u_red * 0.25), shown.a);
}
