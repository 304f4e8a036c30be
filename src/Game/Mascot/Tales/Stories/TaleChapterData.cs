namespace Game;

/// <summary>A scene of a tale: its tasks, and the template that plays them. To the player, scenes of one name are one chapter.</summary>
public sealed partial class TaleChapterData : DataAsset
{
    /// <summary>In the order in which they are done, counted from 0.</summary>
    [ContentName("tasks")]
    public List<SequenceData> Sequences = [];

    public string ChapterName = "";
    public int ChapterPelicanIdentifier;

    /// <summary>None after the last one.</summary>
    public int NextChapterIdentifier = -1;

    public AssetByGuidBundleReference? BundledTaleTemplate;

    [Required]
    public TaleCommonData TaleCommonData;

    public bool Enabled => TalesManager.Instance.GetChapterEnabled(TaleCommonData.TalePelicanIdentifier, ChapterPelicanIdentifier);

    /// <summary>In scrolls. The configuration has the last word; -1 for a task that nobody knows.</summary>
    public int GetTaskCost(int sequenceId)
    {
        var price = TalesManager.Instance.GetTaskCost(TaleCommonData.TalePelicanIdentifier, ChapterPelicanIdentifier, sequenceId);
        return price < 0 && Sequences.Find(task => task.SequenceSelector == sequenceId) is { } task ? task.ScrollCost : price;
    }

    /// <summary>A task: what the player sees of it on its button, and what it costs.</summary>
    public sealed class SequenceData : IEquatable<SequenceData>
    {
        /// <summary>Tasks of one group stand in one row of buttons.</summary>
        [ContentName("group")]
        public int SequenceGroup;

        /// <summary>By which the chapter's animator knows the task.</summary>
        public int SequenceSelector;

        /// <summary>The picture on its button.</summary>
        [ContentName("picture")]
        public AssetByGuidBundleReference? BundledTexture;

        [ContentName("cost")]
        public int ScrollCost = 2;

        /// <summary>In English; other languages translate the whole sentence.</summary>
        [ContentName("task")]
        public string TaskDescription = "";

        /// <summary>What the player sees for his scrolls.</summary>
        public List<StoryBeat> Beats = [];

        /// <summary>The step of the lesson on tasks that comes with it; none for most.</summary>
        public int Lesson = -1;

        /// <summary>Does not count for the chapter's progress.</summary>
        public bool HideInInspector;

        /// <summary>None until <see cref="LoadSprite"/>.</summary>
        [Runtime]
        public Sprite? TaskButtonSprite { get; private set; }

        public void LoadSprite()
        {
            if (TaskButtonSprite == null)
                TaskButtonSprite = ContentAssistant.main!.LoadResource<Sprite>(BundledTexture);
        }

        public void ClearSprite() => TaskButtonSprite = null;

        public bool Equals(SequenceData? other) => other != null && other.SequenceSelector == SequenceSelector;

        public override bool Equals(object? other) => Equals(other as SequenceData);

        public override int GetHashCode() => SequenceSelector;
    }
}
