using System.IO;

namespace Vandrel.KZ.Bundles.Downloader;

/// <summary>A download into memory.</summary>
public sealed class Downloader(DownloadOrder order) : BaseDownloader(order)
{
    protected override byte[] StartDownload()
    {
        using var response = CreateRequest();
        TotalBytes = LengthOf(response);
        CheckSpace("Disk is full. Need: {0} MB. Available: {1} MB.");
        var bytes = new byte[TotalBytes];
        Copy(response, new MemoryStream(bytes));
        return CheckSha256(bytes) is { } mismatch ? throw mismatch : bytes;
    }
}
