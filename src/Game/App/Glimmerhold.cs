using Engine;

namespace Game;

/// <summary>The root of the game: it lives as long as the program and lends itself to routines that need a home.</summary>
public class Glimmerhold : MonoSingleton<Glimmerhold>
{
    /// <summary>Where players get the game, and its updates.</summary>
    public const string StorePage = "https://glimmerhold.example/get";

    public static bool IsApplicationQuiting { get; private set; }

    /// <summary>Opens the shop.</summary>
    /// <param name="surfacePoint">What led the player there.</param>
    public static void OpenStore(InAppPurchaseEventMonitor.SurfacePoint surfacePoint)
    {
        InAppPurchaseEventMonitor.SetPurchaseSurfacePoint.Broadcast((int)surfacePoint);
        UIAssistant.main.ShowDialog("GetGoldDialog", surfacePoint);
    }

    public static void Quit()
    {
        IsApplicationQuiting = true;
        World.Current.Quit();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        IsApplicationQuiting = false;
        if (Transform.Parent == null)
            World.Current.Scenes.Persist(SceneObject);
    }
}
