// A cell of the board over the level's backdrop, which fills the view of a camera at the world's origin.
uniform sampler2D _BackTex;
uniform float _BackScale;
uniform float _AspectK;

void main()
{
    vec4 cell = texture(_MainTex, uv) * color;
    vec3 back = texture(_BackTex, 0.5 + vec2(world.x / _AspectK, -world.y) / _BackScale).rgb * light(vec3(0.0, 0.0, -1.0)) * 2.0;
    float covered = max(cell.a, smoothstep(0.0, 0.6, cell.a));
    result = vec4(cell.rgb + back * (covered - cell.a), covered);
}
