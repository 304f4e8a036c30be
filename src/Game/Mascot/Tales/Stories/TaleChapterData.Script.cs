namespace Game;

/// <content>What happens in the scene: the pages before its first task, after each task, and at its end.</content>
public sealed partial class TaleChapterData
{
    public List<StoryBeat> Opening = [];
    public List<StoryBeat> Closing = [];

    /// <summary>Tasks are known by their place in the list.</summary>
    protected override void OnLoaded()
    {
        for (var task = 0; task < Sequences.Count; task++)
            Sequences[task].SequenceSelector = task;
    }
}
