namespace Game;

/// <content>
/// Whether the player is being taught something. Whoever teaches says so from the first word to the last: between two steps there
/// is nothing to be seen of a lesson, and the back key would close the page that the next one is about.
/// </content>
public partial class Glimmerhold
{
    private static readonly Claims lessons = new();

    public static bool inTutorial() => lessons.Count > 0;

    /// <summary>Dispose of it when the lesson is over, however it ends.</summary>
    public static Claims.Claim BeginLesson() => lessons.Take();
}
