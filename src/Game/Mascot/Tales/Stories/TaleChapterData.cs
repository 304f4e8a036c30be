namespace Game;

/// <summary>A scene of a tale: its tasks, and the template that plays them. To the player, scenes of one name are one chapter.</summary>
public sealed partial class TaleChapterData : DataAsset
{
    /// <summary>In the order in which they are done, counted from 0.</summary>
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
        public int SequenceGroup;

        /// <summary>By which the chapter's animator knows the task.</summary>
        public int SequenceSelector;

        public AssetByGuidBundleReference? BundledTexture;
        public int ScrollCost = 2;

        [TextKey]
        public string TaskDescription = "";

        /// <summary>Does not count for the chapter's progress.</summary>
        public bool HideInInspector;

        /// <summary>None until <see cref="LoadSprite"/>.</summary>
        [Runtime]
        public Sprite? TaskButtonSprite { get; private set; }

        public void LoadSprite()
        {
            if (TaskButtonSprite != null)
                return;
            var texture = ContentAssistant.main!.LoadResource<Texture>(BundledTexture);
            TaskButtonSprite = texture == null ? null : Sprite.Of(texture);
        }

        public void ClearSprite() => TaskButtonSprite = null;

        public bool Equals(SequenceData? other) => other != null && other.SequenceSelector == SequenceSelector;

        public override bool Equals(object? other) => Equals(other as SequenceData);

        public override int GetHashCode() => SequenceSelector;
    }
}
