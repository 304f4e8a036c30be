namespace Game;

/// <summary>A data asset that hears when the game begins and ends to use it.</summary>
public abstract class RuntimeScriptableObject : DataAsset
{
    protected sealed override void OnLoaded() => OnGameStart();

    protected sealed override void OnUnloaded() => OnGameEnd();

    protected virtual void OnGameStart() { }

    protected virtual void OnGameEnd() { }
}
