namespace Game;

/// <summary>The dialog in which <see cref="UIAssistant.ShowGenericPopup(SceneObject?, object?[])"/> shows its templates.</summary>
public sealed class GenericPopupComponent : UiGenericContainerDialog
{
    /// <summary>Each template gets a copy of its own.</summary>
    public bool ClearCachedPrefabBeforeShowNewOne { get; set; }

    protected override void DoPreSetupUI(SceneObject? uiTemplate)
    {
        if (ClearCachedPrefabBeforeShowNewOne)
            DropContent();
    }
}
