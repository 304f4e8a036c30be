// A book that was read to its end: its picture in gold leaf, and a light that sweeps over it.
uniform vec4 _AddTex_ST;

void main() {
    vec4 paint = texture(_MainTex, uv) * color;
    float light = dot(paint.rgb, vec3(0.3, 0.59, 0.11));
    vec3 gold = mix(vec3(0.34, 0.16, 0.02) * paint.a, vec3(1.25, 0.98, 0.42) * paint.a, light / max(paint.a, 0.001));
    float sweep = 1.0 - smoothstep(0.0, 0.22, abs(data.x + data.y * 0.35 - 0.67 - _AddTex_ST.z));
    result = vec4(mix(paint.rgb, gold, 0.86) + vec3(1.0, 0.94, 0.75) * (sweep * 0.5 * paint.a), paint.a);
}
