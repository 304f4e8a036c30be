namespace Game;

/// <summary>The picture behind the board: that of the level's region, unless a live event has one of its own.</summary>
public partial class FieldAssistant
{
    private const int None = -1;

    /// <summary>Whoever has a backdrop for the coming level hands it over now.</summary>
    public static readonly EventKey RequestGameplayBackground = new("FieldAssistant.RequestGameplayBackground");

    private int currentBackgroundId = None;
    private byte[]? backdrop;

    /// <summary>Brought by the board's canvas.</summary>
    [Runtime]
    public Image? backgroundImage { get; set; }

    /// <summary>The bytes of a picture, which is used for the next board only. None takes the last one back.</summary>
    public void SetPreloadedBackdrop(byte[]? picture) => backdrop = picture;

    /// <summary>For other screens that want one of the board's pictures behind them.</summary>
    public static void LoadBackgroundSync(Image referenceImage, string backgroundName)
    {
        var picture = Assets.Load<Sprite>("backgrounds/" + backgroundName);
        if (picture == null)
            Log.Error("Can't load image " + backgroundName);
        else
            referenceImage.Sprite = picture;
    }

    public bool IsBackgroundLoaded() => backgroundImage != null && backgroundImage.Sprite != null;

    /// <summary>Frees the picture's memory. The next board loads its own.</summary>
    public void UnloadBackground()
    {
        if (!IsBackgroundLoaded())
            return;
        (backgroundImage!.Sprite, currentBackgroundId) = (null, None);
        Assets.FreeUnused();
    }

    private IEnumerator<Wait> ShowBackground()
    {
        if (RegionManager.HasInstance())
            yield return Startup.RegionsKnown;
        var id = LevelProfile.Main!.backgroundID;
        RequestGameplayBackground.Broadcast();
        if (backdrop != null && ContentAssistant.CreateTextureFromByteArray(backdrop) is var texture && texture != null)
        {
            backgroundImage!.Sprite = Sprite.Of(texture);
            currentBackgroundId = None;
        }
        else if (GameplayBackground.OfRegion() is Sprite scenery)
        {
            var isAnother = scenery != backgroundImage!.Sprite;
            (backgroundImage.Sprite, currentBackgroundId) = (scenery, None);
            if (isAnother)
                Assets.FreeUnused();
        }
        else if (id != currentBackgroundId)
        {
            var loading = GameplayBackground.LoadAsync(id);
            yield return Wait.For(loading);
            backgroundImage!.Sprite = loading.Result;
            currentBackgroundId = id;
            Assets.FreeUnused();
        }

        backdrop = null;
        backgroundImage!.Enabled = true;
        SetupFakeTransBoard();
    }

    private void SetupFakeTransBoard()
    {
        if (GraphicsHelper.CheckUseFakeBoardTransparency && TransMat.HasInstance() && backgroundImage!.Sprite != null)
            TransMat.Instance.ShowThrough(backgroundImage.Sprite.Texture, 2 * GameCamera.cam.Size);
    }

    /// <summary>The picture stays at hand: the next level mostly has the same one.</summary>
    private void HideBackground()
    {
        if (backgroundImage != null)
            backgroundImage.Enabled = false;
    }
}
