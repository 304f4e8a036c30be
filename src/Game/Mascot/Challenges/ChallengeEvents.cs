namespace Game;

// The mascot listens to these before there is anybody who says them.
public partial class ZazaraMapDialog
{
    public static readonly EventKey OnChallengeDialogOpened = new("OnChallengeDialogOpened");
    public static readonly EventKey OnChallengeDialogClosed = new("OnChallengeDialogClosed");
    public static readonly EventKey OnChallengeInsertNew = new("OnChallengeInsertNew");
}

public partial class ZazaraListInsert
{
    public static readonly EventKey OnChallengeClaimButtonClick = new("OnChallengeClaimButtonClick");

    /// <summary>Also the mascot on the map says it: the lesson about challenges goes on by either.</summary>
    public static readonly EventKey OnChallengeTutorialClickButton = new("OnChallengeTutorialClickButton");
}
