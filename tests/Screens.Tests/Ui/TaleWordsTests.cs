using Engine;

namespace Game.Tests.Ui;

/// <summary>The text boxes of a tale, and the animator states that fill them.</summary>
public sealed class TaleWordsTests : GameTest
{
    private readonly TalesUI boxes;

    public TaleWordsTests()
        : base(withGameContent: true) => boxes = EngineObject.Instantiate(Assets.Load<TalesUI>("TalesUI")!);

    private (string, string, string) Shown => (boxes.CharacterName.Value, boxes.DialogText.Value, boxes.NarrationText.Value);

    [Fact]
    public void TaleTextIsShownWhenItsClipRequestsIt()
    {
        var clips = Enter(new IgnoreSequenceSelector()).SceneObject.AddComponent<TalesCutsceneController>();
        var before = Shown;
        Enter(new SetTalesText { Speaker = "Wick", Text = @"One.\nTwo." });
        Enter(new SetTalesText { Style = SetTalesText.TalesTextStyle.Narrative, Text = "It rained." });
        Assert.Equal(before, Shown);
        clips.SetDialogText("");
        clips.SetNarrationText("");
        Assert.Equal(("Wick", "One.\nTwo.", "It rained."), Shown);

        // Without a speaker, the words are those of the last one.
        Enter(new SetTalesText { ShowAutomatically = true, Text = "Three." });
        Assert.Equal(("Wick", "Three.", "It rained."), Shown);
    }

    [Fact]
    public void DelayedTextIsNotShownIfItsStateIsLeftEarlier()
    {
        var animator = Enter(new SetTalesText { ShowAutomatically = true, Text = "Too late.", Delay = 0.5f });
        Step(20);
        animator.SceneObject.Active = false;
        Step(60);
        Assert.NotEqual("Too late.", boxes.DialogText.Value);
        animator.SceneObject.Active = true;
        Step(60);
        Assert.Equal("Too late.", boxes.DialogText.Value);
    }

    [Theory]
    [InlineData(0, "TalesUI.Trigger_Dialog_Offscreen", "TalesUI.Trigger_Narration_Offscreen")]
    [InlineData(4, "TalesUI.Trigger_Dialog_EntranceRight", "TalesUI.Trigger_Narration_TextChange")]
    [InlineData(15, "TalesUI.Trigger_Dialog_Rant_FadeOutForTasks_Longer", "")]
    [InlineData(16, "", "")]
    [InlineData(-1, "", "")]
    public void EachAnimationOfABoxHasItsTrigger(int animation, string dialog, string narration) => Assert.Equal(
        (dialog, narration),
        (SetDialogAnimation.GetMessageForAnimation(animation), SetNarrationAnimation.GetMessageForAnimation(animation)));

    private static Animator Enter(StateBehaviour behaviour)
    {
        var state = new AnimatorState { Name = "Page" };
        state.Behaviours.Add(behaviour);
        var layer = new AnimatorLayer();
        layer.States.Add(state);
        var graph = new AnimatorGraph();
        graph.Layers.Add(layer);
        var animator = new SceneObject("Page").AddComponent<Animator>();
        animator.Graph = graph;
        return animator;
    }
}
