namespace Game;

/// <summary>Lets features lock the gated button beside it, each under its own key. It also works while its object is inactive.</summary>
public sealed class GatedButtonLocker : Component
{
    [Content]
    private FrameGatedButton? _myButton;

    /// <summary>Messages with two arguments: the key, and the seconds of the lock.</summary>
    [Content]
    private List<string> _lockRequestSignals = [];

    /// <summary>Messages whose argument is the key.</summary>
    [Content]
    private List<string> _unlockRequestSignals = [];

    public void ReactToLockRequest(string key, float duration)
    {
        if (_myButton != null)
            _myButton.RegisterLockRequest(key, duration);
    }

    public void ReactToUnlockRequest(string key)
    {
        if (_myButton != null)
            _myButton.UnregisterLockRequest(key);
    }

    protected override void OnCreated()
    {
        if (_myButton == null)
            _myButton = GetComponent<FrameGatedButton>();
        _lockRequestSignals.RemoveAll(string.IsNullOrEmpty);
        _unlockRequestSignals.RemoveAll(string.IsNullOrEmpty);
        _lockRequestSignals.ForEach(signal => this.Hear<string, float>(signal, ReactToLockRequest));
        _unlockRequestSignals.ForEach(signal => this.Hear<string>(signal, ReactToUnlockRequest));
    }
}
