using GH;

namespace Game;

/// <summary>Gives a scene that shows one thing the profile, the configuration and the levels, before its first frame.</summary>
public sealed class StartWithoutLogin : Component
{
    protected override void OnEnabled() => ApiManager.Instance.KzInit(static () =>
    {
        Config.Instance.CacheKzConfigValues();
        ApiManager.Instance.UpdateLives();
    });
}
