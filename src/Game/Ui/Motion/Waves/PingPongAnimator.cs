namespace Game;

/// <summary>Goes there with one clip and back with another, also while the game is paused. It begins at the end of the way back.</summary>
public sealed class PingPongAnimator : Component
{
    public string ping = "";
    public string pong = "";

    private ClipPlayer? anim;
    private ClipState? playing;
    private bool isPing;

    /// <summary>Turns round, unless it is still on its way.</summary>
    [Operation] public void Hit()
    {
        if (playing != null && playing.Position < playing.Clip.Length)
            return;
        isPing = !isPing;
        playing = anim == null ? null : anim[isPing ? ping : pong];
        playing?.Position = 0;
    }

    protected override void OnCreated()
    {
        anim = GetComponent<ClipPlayer>();
        if (anim == null)
            return;
        anim.Enabled = false;
        playing = anim[pong];
        playing?.Position = playing.Clip.Length;
    }

    protected override void OnFrame()
    {
        if (playing != null && playing.Position < playing.Clip.Length)
            playing.Position = MathF.Min(playing.Position + Time.UnscaledDelta, playing.Clip.Length);
    }
}
