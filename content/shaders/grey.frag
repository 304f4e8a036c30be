// What the player does not have yet: its own light and shade, in the colours of the night.
void main() {
    vec4 paint = texture(_MainTex, uv) * color;
    float grey = dot(paint.rgb, vec3(0.3, 0.59, 0.11));
    result = vec4(mix(vec3(grey) * vec3(0.5, 0.72, 0.82), paint.rgb, 0.12), paint.a);
}
