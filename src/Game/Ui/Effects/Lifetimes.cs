namespace Game;

/// <summary>Lets a clip or a button end its object.</summary>
public class SelfDestroy : Component
{
    [Operation] public void DestroyMe() => Destroy(SceneObject);
}

/// <summary>Ends its object after some seconds of game time; with none it waits to be told.</summary>
public sealed class SelfDestroyTimed : SelfDestroy
{
    public float countDownTime;

    protected override void OnFrame()
    {
        if (countDownTime > 0 && (countDownTime -= Time.Delta) <= 0)
            DestroyMe();
    }
}

/// <summary>Switches its object off some seconds after each time that it comes on; with none, never.</summary>
public sealed class TimedSelfDisable : Component
{
    public float disableTimeDelay;

    private float delay;

    protected override void OnEnabled() => delay = disableTimeDelay;

    protected override void OnFrame()
    {
        if (delay > 0 && (delay -= Time.Delta) <= 0)
            SceneObject.Active = false;
    }
}
