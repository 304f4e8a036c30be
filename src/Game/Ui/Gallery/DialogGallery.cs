using System.Collections.Generic;
using Engine;

namespace Game;

/// <summary>Opens each screen with something to show, for those who want to look at it.</summary>
public sealed class DialogGallery : Component
{
    public void Message() => StandardDialog.Show(
        "Good night",
        "The lanterns burn low, and the garden goes to sleep. Shall we come back tomorrow?",
        showCloseButton: true,
        "Stay a little",
        onOk: () => StandardDialog.Show("Good morning", "You stayed all night.", showCloseButton: false, "Yawn"));

    public void Loading() => UIAssistant.main.DoWithLoadingScreen("Loading", () => { }, []);

    /// <summary>As long as a slow server.</summary>
    public void Progress() => StartRoutine(WaitForSomething());

    private static IEnumerator<Wait> WaitForSomething()
    {
        MessengerEvents.OIP.ShowOIPCommand.Broadcast();
        yield return Wait.Seconds(3);
        MessengerEvents.OIP.HideOIPCommand.Broadcast();
    }
}
