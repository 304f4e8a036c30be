namespace Game;

/// <summary>Pictures that several templates share as a list.</summary>
public sealed class SpriteCollectionAsset : DataAsset
{
    public Sprite[] Sprites = [];
}

/// <summary>Words, or keys of texts, that several templates share as a list.</summary>
public sealed class StringCollectionAsset : DataAsset
{
    public string[] Strings = [];
}
