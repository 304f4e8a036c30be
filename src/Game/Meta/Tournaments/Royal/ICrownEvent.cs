namespace Game;

/// <summary>A tournament in which crowns count.</summary>
public interface ICrownEvent
{
    void GrantCrown(int amount);
}
