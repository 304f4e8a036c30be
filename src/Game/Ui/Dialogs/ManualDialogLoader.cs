using System.Collections.Generic;
using Engine;

namespace Game;

/// <summary>Brings the panels of its scene into play as soon as the scene is there.</summary>
public sealed class ManualDialogLoader : Component
{
    public string ParentCanvasTag { get; set; } = "UI";

    public List<DialogPanel> Panels { get; } = [];

    /// <summary>Tells the <see cref="IDialogPanelLoadListener"/>s beside <see cref="UIAssistant"/>.</summary>
    public bool SendPanelLoadEvent { get; set; }

    protected override void OnStarted()
    {
        var canvas = Find.Tagged(ParentCanvasTag);
        if (canvas == null)
            EngineLog.Error("parentCanvas is null!!    ParentCanvasTag=" + ParentCanvasTag);
        else
            StartRoutine(UIAssistant.main.DoLoadDialogsSync(canvas, Panels, SendPanelLoadEvent));
    }
}

/// <summary>The same for panels that lie in bundles.</summary>
public sealed class ManualDialogBundleLoader : Component
{
    public List<AssetByGuidBundleReference> Panels { get; } = [];

    protected override IEnumerator<Wait> OnStartedRoutine()
    {
        if (UIAssistant.main == null)
            EngineLog.Error("UIAssistant.main == null. Loading order problem found. Waiting for UIAssistant instance");
        while (UIAssistant.main == null)
            yield return Wait.Frame;
        foreach (var panel in Panels)
            UIAssistant.main.LoadDialogPanelSync(panel);
    }
}
