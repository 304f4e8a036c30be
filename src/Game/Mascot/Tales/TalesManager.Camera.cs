namespace Game;

public partial class TalesManager
{
    /// <summary>Looks at the story that is open; none while there is none.</summary>
    public static Camera? StoryCamera { get; set; }
}
