namespace Engine;

/// <summary>
/// Draws letters of a <see cref="Font"/>. All settings are in the vertices: the letter's colour, the outline's colour as the second colour,
/// and as data the softness of the edge and the width of the outline, both as fractions of the font's reach. Soft letters in a dark colour,
/// drawn first and slightly offset, make a shadow in the same batch.
/// </summary>
public static class TextMaterial
{
    private const string Fragment = """
        void main() {
            // Half of the texture's range lies on either side of the letter's edge.
            float inside = (texture(_MainTex, uv).r - 0.5) * 2.0;

            // The edge is as wide as one pixel of the picture, however large the letter.
            float edge = max(0.7 * length(vec2(dFdx(inside), dFdy(inside))), max(data.x, 0.001));
            float letter = smoothstep(-edge, edge, inside);
            float outline = smoothstep(-edge, edge, inside + data.y);
            result = color * letter + second * (outline * (1.0 - letter));
        }
        """;

    public static Material Shared { get; } = new() { Name = "Text", Shader = new Shader("", Fragment) { Name = "Text" } };
}
