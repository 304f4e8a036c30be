namespace Game;

/// <summary>Keeps pictures and fonts in memory without showing them, to test the game with less free memory.</summary>
public sealed class GlimmerholdMemoryDebug : Component
{
    [Content]
    private List<Sprite> _spriteReferences = [];

    [Content]
    private List<Font> _fontReferences = [];

    protected override void OnStarted()
    {
        var holder = new SceneObject("TexturePressureTest") { Active = false };
        foreach (var sprite in _spriteReferences)
            new SceneObject(sprite.Name, holder.Transform).AddComponent<SpriteRenderer>().Sprite = sprite;
        foreach (var font in _fontReferences)
            new SceneObject(font.Name, holder.Transform).AddComponent<Text>().Font = font;
    }
}
