using System.IO;
using System.Security.Cryptography;
using Game;

namespace AssetBundles;

/// <summary>Opens one bundle in the background, wherever it is: in a folder here, among earlier downloads, or on the server.</summary>
/// <param name="files">Where it may lie here.</param>
/// <param name="address">Where the server has it; none when it must not be asked.</param>
/// <param name="hash">The SHA-256 of its bytes, in hexadecimal digits. Without one, a download is neither trusted nor kept.</param>
internal sealed class BundleFile(List<string> files, string? address, string hash)
{
    public AssetBundle? Bundle { get; private set; }

    public IEnumerator<Wait> Open()
    {
        foreach (var file in files)
        {
            yield return Wait.For(Read(file));
            if (Bundle != null)
                yield break;
        }

        if (address == null || hash.Length == 0)
            yield break;

        // A new version has a new hash, and so never meets what was kept of the old one.
        var kept = Path.Combine(World.Current.Platform.DataFolder, "bundles", Path.GetFileName(hash) + ".pack");
        if (!File.Exists(kept))
        {
            var request = new HttpRequest("GET", address).Send();
            yield return Wait.For(request);
            if (!request.IsSuccess)
            {
                Log.Error($"Failed downloading bundle from {address}: {(request.Status == 0 ? request.Error : request.Status)}");
                yield break;
            }

            if (!Convert.ToHexString(SHA256.HashData(request.Answer)).Equals(hash, StringComparison.OrdinalIgnoreCase))
            {
                Log.Error($"Failed downloading bundle from {address}: it is another file than the manifest says");
                yield break;
            }

            SafeFile.Write(kept, request.Answer);
        }

        yield return Wait.For(Read(kept));
    }

    private IEnumerator<Wait> Read(string file)
    {
        var reading = AssetBundle.OpenAsync(file);
        yield return Wait.For(reading);
        Bundle = reading.Result;
    }
}
