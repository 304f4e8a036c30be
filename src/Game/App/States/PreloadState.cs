namespace Game;

/// <summary>Where the game stands until its first screen.</summary>
public class PreloadState : CoroutineConcreteState;
