using Engine;
using Game;
using SharedCore;

namespace Desktop;

/// <summary>What the program begins with: the game, or one scene or template alone, to look at it.</summary>
internal static class FirstScene
{
    private const string TheGame = "game";

    public static void Open(Options options)
    {
        Warmup.Begin();
        ContentTypes.Add(typeof(RootTask).Assembly);
        if (options.ShowsOneThing)
            ContentTypes.Add(typeof(BoardGallery).Assembly);
        GameLayers.Define();
        LevelSequence.First = options.Level;
        LevelSequence.WithTutorials = options.WithTutorials;
        if (options.Template != "")
            Show(options.Template);
        else
            World.Current.Scenes.Load(options.Scene == "" ? TheGame : options.Scene, replace: true);
        if (options.LevelFile != "")
            LevelFile.Play(options.LevelFile);
        if (options.Press.Length > 0)
            new SceneObject("Finger").AddComponent<Finger>().Press(options.Press);
    }

    private static void Show(string path)
    {
        var template = Assets.Load<SceneObject>(path);
        if (template == null)
        {
            EngineLog.Error($"There is no template {path}.");
            return;
        }

        World.Current.Scenes.Load("gallery/stage", replace: true);
        var belongsOnCanvas = template.Transform is RectTransform && template.GetComponent<Canvas>() == null;
        EngineObject.Instantiate(template, belongsOnCanvas ? Find.First<Canvas>()!.Transform : null);
    }
}
