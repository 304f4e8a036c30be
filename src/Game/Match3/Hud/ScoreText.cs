namespace Game;

/// <summary>The score as it was when the text appeared.</summary>
public class ScoreText : Component
{
    protected override void OnEnabled() =>
        GetComponent<Text>()!.Value = SessionAssistant.main.score.ToString("N0", Texts.Numbers);
}
