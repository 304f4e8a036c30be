using Game;

namespace AssetBundles;

/// <summary>Finding and opening bundles, at once or in the background, each together with those that it needs.</summary>
public partial class AssetBundleManager
{
    private readonly Dictionary<string, AssetBundleLoadOperation> opening = [];

    /// <summary>None when no place has the bundle, or when it cannot be read, which is reported.</summary>
    public AssetBundle? LoadAssetBundleSync(string assetBundleName, Action? failCallback = null)
    {
        var name = RemapVariantName(assetBundleName);
        if (loaded.TryGetValue(name, out var present))
            return present.m_AssetBundle;
        var bundle = OpenFile(name, failCallback);
        if (bundle == null)
        {
            if (opening.ContainsKey(name))
                Log.Error($"[AssetBundleManager] Unable to sync load bundle {name} since async bundle load already in progress.");
            return null;
        }

        var needs = NeedsOf(name).FindAll(needed => Share(needed) || Take(needed, OpenFile(needed, failCallback)));
        Register(name, bundle).Needs = needs;
        return bundle;
    }

    /// <summary>The same in the background. Whoever asks for a bundle that is on its way joins in.</summary>
    /// <param name="downloadIfNotAvailable">Asks the server for what is not here.</param>
    public AssetBundleLoadOperation LoadAssetBundleAsync(
        string assetBundleName, Action? failCallback = null, bool downloadIfNotAvailable = false)
    {
        var name = RemapVariantName(assetBundleName);
        if (loaded.ContainsKey(name))
            return AssetBundleLoadOperation.Done(name);
        if (!opening.TryGetValue(name, out var operation))
        {
            operation = opening[name] = new AssetBundleLoadOperation(name);
            operation.Failed += failCallback;
            StartRoutine(Open(operation, downloadIfNotAvailable));
        }
        else
        {
            operation.Failed += failCallback;
        }

        return operation;
    }

    private IEnumerator<Wait> Open(AssetBundleLoadOperation operation, bool canDownload)
    {
        var name = operation.AssetBundleName;
        List<string> needs = [];
        try
        {
            foreach (var needed in NeedsOf(name))
            {
                if (!Share(needed))
                {
                    var other = new BundleFile(needed, FilesFor(needed), canDownload ? AddressOf(needed) : null, HashOf(needed));
                    yield return Wait.For(other.Open());
                    if (!Take(needed, other.Bundle))
                        continue;
                }

                needs.Add(needed);
            }

            var file = new BundleFile(name, FilesFor(name), canDownload ? AddressOf(name) : null, HashOf(name));
            yield return Wait.For(file.Open());
            if (file.Bundle == null)
                yield break;

            // Somebody may have been in a hurry and have opened it meanwhile.
            if (loaded.ContainsKey(name))
            {
                file.Bundle.Unload();
                yield break;
            }

            Register(name, file.Bundle).Needs = needs;
            needs = [];
        }
        finally
        {
            needs.ForEach(Release);
            opening.Remove(name);
            operation.Finish(loaded.ContainsKey(name));
        }
    }

    /// <summary>Counts one more who needs an open bundle.</summary>
    private bool Share(string name)
    {
        if (!loaded.TryGetValue(name, out var present))
            return false;
        present.m_ReferencedCount++;
        return true;
    }

    /// <summary>Takes in what was opened, or shares what somebody else has opened meanwhile.</summary>
    private bool Take(string name, AssetBundle? bundle)
    {
        if (Share(name))
        {
            if (bundle != null)
                bundle.Unload();
            return true;
        }

        if (bundle != null)
            Register(name, bundle);
        else
            Log.Error($"[AssetBundleManager] {name}, which others need, is missing.");
        return bundle != null;
    }

    private AssetBundle? OpenFile(string name, Action? failCallback)
    {
        foreach (var file in FilesFor(name))
        {
            try
            {
                var bundle = AssetBundle.Open(file);
                if (bundle != null)
                    return bundle;
            }
            catch (ContentException fault)
            {
                Log.Error($"Unable to load bundle {name} for reason {fault.Message}");
                failCallback?.Invoke();
            }
        }

        return null;
    }

    /// <summary>Names come from configuration too, and must not lead out of the places that are meant.</summary>
    private List<string> FilesFor(string name) =>
        [.. locations.Select(location => SafeFile.Below(location, name)).OfType<string>()];
}
