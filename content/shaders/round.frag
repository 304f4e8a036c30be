// Flat art as if it were a little round, so that lamps shine on one of its sides.
void main() {
    vec3 normal = normalize(vec3((data - 0.5) * 1.6, -1.0));
    vec4 paint = texture(_MainTex, uv) * color;
    result = vec4(paint.rgb * light(normal), paint.a);
}
