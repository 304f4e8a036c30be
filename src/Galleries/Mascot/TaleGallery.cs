namespace Game;

/// <summary>Plays one scene of a tale after the other, without the game and without scrolls. Page Up and Page Down lead to the others.</summary>
public sealed class TaleGallery : Component
{
    public List<AssetByGuidBundleReference> Chapters = [];

    /// <summary>Which one comes first, from 0.</summary>
    public int First;

    [Required]
    public TestSceneScriptHelper Helper;

    private SceneObject? stage;
    private int shown;

    public void Show(int chapter)
    {
        shown = (chapter + Chapters.Count) % Chapters.Count;
        if (stage != null)
            Destroy(stage);
        var data = ContentAssistant.main!.LoadResource<TaleChapterData>(Chapters[shown])!;
        TalesManager.LoadSounds(data);
        stage = ContentAssistant.main.LoadAndInstantiateResource(data.BundledTaleTemplate)!;
        Helper.Use(data, stage.GetComponent<TalesCutsceneController>()!);
        stage.Active = true;
    }

    protected override void OnStarted() => Show(First);

    protected override void OnFrame()
    {
        if (Input.WasPressed(Key.PageDown))
            Show(shown + 1);
        else if (Input.WasPressed(Key.PageUp))
            Show(shown - 1);
    }
}
