/*
 * Shows one region as a tile in a scrolling list. SetRegion gives the tile its region, picks the
 * look for the state, fills the texts and loads the picture. While the picture's bytes are
 * missing, each change of the scroll view checks again. Disabling detaches the tile from the view
 * and drops the picture, so a tile that is enabled again needs another SetRegion.
 */
using System;
using System.Collections.Generic;
using System.Globalization;
using System.Numerics;
using Engine;

namespace Game;

public enum RegionState
{
    Locked,
    Active,
    Completed,
    MODE04_RoyalTournament,
    MODE05_MoreRegions,
}

/// <summary>A region in the list. Its picture takes up memory only while the tile is in use.</summary>
public sealed class RegionListItemGeneral : Component
{
    /// <summary>An object may belong to several looks.</summary>
    public List<Look> Views = [];

    public List<Image> RegionIcons = [];

    [Content]
    private List<Text> _regionNames = [];

    [Content]
    private List<Text> _regionLevelsRanges = [];

    [Content]
    private List<Text> _regionNumbers = [];

    [Content]
    [TextKey]
    private string _levelsRangeLocKey = "Region_Level_Range";

    [Required]
    private JpegBytesGenericLoader _jpegBytesLoader;

    /// <summary>For a region whose bundle has not come yet.</summary>
    [Content]
    private Sprite? _defaultSprite;

    private ScrollView? _scrollRect;
    private bool awaitsThumbnail;

    [Runtime]
    public RegionManager.RegionDefinition? RegionDataVisual { get; private set; }

    public int CurrentRegionId => RegionDataVisual?.Id ?? 0;

    public void SetRegion(RegionManager.RegionDefinition regionDataVisual, RegionState state, ScrollView? scrollRect)
    {
        RegionDataVisual = regionDataVisual;
        Follow(scrollRect);
        // Each object is judged by all looks that share it, not by its own entry alone. With one
        // object listed under Locked and then Active, the state Locked would otherwise switch it
        // on and the second entry would switch it off again.
        foreach (var look in Views)
            look.View.Active = Views.Exists(other => other.View == look.View && other.State == state);
        if (regionDataVisual.Metadata is not { } metadata)
            return;

        var range = Texts.Get(_levelsRangeLocKey).Replace("{0}", FormattableString.Invariant($"{regionDataVisual.LevelIdMin}-{regionDataVisual.LevelIdMax}"));
        _regionNames.ForEach(text => text.Value = metadata.TitleLocalized);
        _regionLevelsRanges.ForEach(text => text.Value = range);
        _regionNumbers.ForEach(text => text.Value = CurrentRegionId.ToString(CultureInfo.InvariantCulture));
        LoadThumbnail();
    }

    public void LoadThumbnail()
    {
        var bytes = RegionDataVisual?.Metadata?.ThumbnailJpegBytes;
        // Missing bytes mean that the picture may still come, so OnScrollChange tries again. Bytes
        // that yield no picture are logged and not retried; both cases show the default sprite.
        awaitsThumbnail = bytes == null;
        _jpegBytesLoader.ManualLoad(bytes, out var picture);
        if (bytes != null && picture == null)
            Log.Error("Sprite is not provided for region: " + CurrentRegionId);
        Show(picture != null ? picture : _defaultSprite);
    }

    /// <summary>
    /// Leaves awaitsThumbnail as it is, so scrolling does not bring back a picture that had been
    /// loaded; that takes LoadThumbnail or SetRegion.
    /// </summary>
    public void UnloadThumbnail()
    {
        _jpegBytesLoader.ManualLoad(null, out _);
        Show(null);
    }

    /// <summary>The list puts tiles that leave its view away; one that stays looks whether its picture has come meanwhile.</summary>
    public void OnScrollChange(Vector2 delta)
    {
        if (awaitsThumbnail && RegionDataVisual is { Metadata: not null, DependenciesLoaded: true })
            LoadThumbnail();
    }

    protected override void OnDisabled()
    {
        Follow(null);
        UnloadThumbnail();
    }

    /// <summary>
    /// Lets go of the old view before taking the new one, so a tile set repeatedly with the same
    /// view listens once. Null only detaches.
    /// </summary>
    private void Follow(ScrollView? view)
    {
        if (_scrollRect != null)
            _scrollRect.OnChanged.RemoveListener(OnScrollChange);
        _scrollRect = view;
        if (view != null)
            view.OnChanged.AddListener(OnScrollChange);
    }

    private void Show(Sprite? picture) => RegionIcons.ForEach(icon => icon.Sprite = picture);

    public sealed class Look
    {
        public RegionState State;
        public SceneObject View = null!;
    }
}
