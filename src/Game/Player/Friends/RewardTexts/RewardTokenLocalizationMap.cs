namespace Game;

/// <summary>Words that stand for parts of a reward.</summary>
public sealed class RewardTokenLocalizationMap : DataAsset
{
    /// <summary>The event that tells of a change.</summary>
    public string UpdateMessage = "";

    public List<ReplacementTokenStringReplacement> Replacements = [];

    public void UpdateReplacements() => Messenger.Broadcast(UpdateMessage);
}

public readonly record struct ReplacementTokenStringReplacement(RewardReplacementToken ReplacementToken, string ReplacementText);
