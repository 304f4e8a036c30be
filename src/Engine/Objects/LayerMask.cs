namespace Engine;

/// <summary>Some of the <see cref="Layers"/>, a bit for each. Content writes their names.</summary>
public readonly record struct LayerMask(int Bits)
{
    public static LayerMask All => new(-1);

    public static implicit operator int(LayerMask mask) => mask.Bits;

    public static implicit operator LayerMask(int bits) => new(bits);

    /// <summary>Reads "all", "none", or names with commas between them.</summary>
    public static bool TryParse(string text, out LayerMask mask)
    {
        mask = text switch
        {
            "all" => All,
            "none" => default,
            _ => Layers.Mask(text.Split(',', System.StringSplitOptions.TrimEntries)),
        };
        return text.Length > 0;
    }
}
