namespace Game;

/// <summary>Leads a player who has just been given a style to the wardrobe.</summary>
public static class CollectionsMapTutorial
{
    public static void MarkAsSeen() => ApiManager.Instance.IsCollectionMapTutorialDisplayed = true;

    public static void SetDataToExpectedState() => StylesAssistant.Instance.GrantStyleForFTUE();

    public static IEnumerator<Wait> Run()
    {
        yield return Wait.For(MapQueue.AwaitBareMap());
        if (!MapQueue.IsOnMap || !StylesAssistant.Instance.IsNeedToShowMapTutorial())
            yield break;

        using var lesson = Glimmerhold.BeginLesson();
        var isFollowed = false;
        MessengerEvents.Collections.OnMainMenuCollectionsButtonPressed.AddListener(Follow);
        CollectionsScreenTutorial.Report(EventActionType.Start);
        SetDataToExpectedState();
        try
        {
            using (ControlAssistant.main.HoldUIInput())
                yield return Wait.Seconds(1);
            foreach (var step in TM.Instance.ZazaraMapTutorial!.steps)
            {
                if (!isFollowed && TutorialGuide.CanPresent(step))
                    yield return Wait.For(TM.ShowStep(step, WaitForPupil, Follow));
            }

            MarkAsSeen();
        }
        finally
        {
            MessengerEvents.Collections.OnMainMenuCollectionsButtonPressed.RemoveListener(Follow);
        }

        void Follow() => isFollowed = true;

        IEnumerator<Wait> WaitForPupil(SceneObject visual)
        {
            while (!isFollowed)
                yield return Wait.Frame;
        }
    }
}
