namespace Game;

/// <summary>Locks all gated buttons below it when a message says so, for example while a purchase runs.</summary>
public sealed class FrameGatedChildLockoutListener : Component
{
    /// <summary>Brings the seconds, as a <c>float</c>; a negative number waits for the other message.</summary>
    [Identity(typeof(EventKey))]
    public string MessageToLockButtons = "";

    [Identity(typeof(EventKey))]
    public string MessageToUnlockButtons = "";

    /// <summary>Empty for a lock that nobody else can open.</summary>
    public string LockRequestKey = "";

    public bool FindChildButtonsOnEnable = true;

    [Content]
    private List<FrameGatedButton> childButtons = [];

    [Operation] public void LockChildButtons() => LockChildButtons(-1);

    [Operation] public void LockChildButtons(float duration) =>
        childButtons.ForEach(button => button.RegisterLockRequest(LockRequestKey, duration));

    [Operation] public void UnlockChildButtons() => childButtons.ForEach(button => button.UnregisterLockRequest(LockRequestKey));

    protected override void OnEnabled()
    {
        if (LockRequestKey.Length == 0)
            LockRequestKey = Guid.NewGuid().ToString();
        if (FindChildButtonsOnEnable)
            childButtons = GetComponentsInChildren<FrameGatedButton>(includeInactive: true);
        this.Hear<float>(MessageToLockButtons, LockChildButtons);
        this.Hear(MessageToUnlockButtons, UnlockChildButtons);
    }
}
