using System;
using Engine;

namespace Vandrel.KZ.Tools;

/// <summary>Marks the object on which the SDK lives, through all scenes. Whatever else needs frames joins it there.</summary>
public sealed class SdkHelper : Component
{
    private static SdkHelper? current;

    /// <summary>Raised when the world is over, for whoever keeps something on its behalf.</summary>
    public static event Action? Ended;

    /// <summary>The first step of the SDK's start. There is one such object; a second call finds it.</summary>
    public static SceneObject Create()
    {
        if (current != null)
            return current.SceneObject;
        var helper = new SceneObject("KZHelper");
        World.Current.Scenes.Persist(helper);
        current = helper.AddComponent<SdkHelper>();
        helper.AddComponent<FrameCallbacks>();
        helper.AddComponent<GlobalRoutineRunner>();
        MainThreadDispatcher.Wake();
        return helper;
    }

    protected override void OnDestroyed()
    {
        current = null;
        Ended?.Invoke();
    }
}
