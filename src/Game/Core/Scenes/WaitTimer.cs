namespace Game;

/// <summary>A wait that can be used again: a routine yields it, and <see cref="Reset"/> winds it up.</summary>
public sealed class WaitTimer
{
    private float _timeLeft;
    private float _lastTime;

    public WaitTimer(float time) => Reset(time);

    /// <summary>Game time; one that has run out does not hold anybody.</summary>
    public static implicit operator Wait(WaitTimer timer) => Wait.For(timer.RunDown());

    /// <param name="time">Nothing for the same time again.</param>
    public void Reset(float time = 0)
    {
        if (time != 0)
            _lastTime = time;
        _timeLeft = _lastTime;
    }

    private IEnumerator<Wait> RunDown()
    {
        for (; _timeLeft > 0; _timeLeft -= Time.Delta)
            yield return Wait.Frame;
    }
}
