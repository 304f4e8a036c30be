namespace Game;

/// <summary>The texts that replace the parts of a reward.</summary>
public sealed class RewardTokenLocalizationMap : DataAsset
{
    /// <summary>The name of the event that <see cref="UpdateReplacements"/> broadcasts.</summary>
    public string UpdateMessage = "";

    public List<ReplacementTokenStringReplacement> Replacements = [];

    public void UpdateReplacements() => Messenger.Broadcast(UpdateMessage);
}

public readonly record struct ReplacementTokenStringReplacement(RewardReplacementToken ReplacementToken, string ReplacementText);
