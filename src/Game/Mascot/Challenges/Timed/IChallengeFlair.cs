namespace Game;

/// <summary>On the strip in the dialog before a level: shows the timed challenge that the level counts for, and how long it still runs.</summary>
public interface IChallengeFlair
{
    void Show(TimedChallenge challenge);
}
