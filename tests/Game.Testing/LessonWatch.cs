using Engine;

namespace Game.Tests;

/// <summary>
/// Checks that the game counts as being in a tutorial, which disables the back key, from the first step of a lesson to its last, and also
/// between two steps.
/// </summary>
public sealed class LessonWatch : Component
{
    private TM.Desc lesson = new();
    private int heard = -1;
    private int gaps;

    public static LessonWatch Over(TM.Desc? lesson)
    {
        var watch = new SceneObject("lesson watch").AddComponent<LessonWatch>();
        World.Current.Scenes.Persist(watch.SceneObject);
        watch.lesson = lesson!;
        return watch;
    }

    public void AssertThatAllWasHeardUndisturbed() => Assert.Equal((lesson.steps.Count - 1, 0), (heard, gaps));

    protected override void OnFrame()
    {
        var step = Find.First<TutorialGuide>() is TutorialGuide guide ? lesson.steps.FindIndex(step => step.says == guide.Step.says) : -1;
        heard = int.Max(heard, step);
        if ((step >= 0 || (heard >= 0 && heard < lesson.steps.Count - 1)) && !Glimmerhold.inTutorial())
            gaps++;
    }
}
