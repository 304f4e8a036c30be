using System;
using System.Diagnostics.CodeAnalysis;
using Engine;
using Newtonsoft.Json;

namespace Vandrel.KZ;

// Files by the paths that declare them, as in BinaryReads.
public static partial class KZConfig
{
    internal const string GetAvailability = "get binary availability";
    internal const string Delete = "delete binary";

    public static void StartDownloadBinary(string path, Action<byte[]>? onSuccess = null, Action<Exception>? onFail = null)
    {
        if (Allows("start download binary"))
            view.StartDownloadBinary(path, onSuccess, onFail);
    }

    public static bool DeleteBinary(string path) => Allows(Delete) && view.DeleteBinary(path);

    public static KZBinaryStatus GetBinaryAvailability(string path) => Allows(GetAvailability) ? view.GetBinaryAvailability(path) : null!;

    public static byte[] GetBinarySync(string path) => Allows() ? view.GetBinarySync(path) : null!;

    public static AssetBundle GetAssetBundleSync(string path) => Allows() ? view.GetAssetBundleSync(path) : null!;

    public static string GetBinaryAsStringSync(string path) => Allows() ? view.GetBinaryAsStringSync(path) : null!;

    public static T? GetBinaryAsJsonSync<T>(string path, JsonSerializerSettings? jsonSettings = null) =>
        Allows() ? view.GetBinaryAsJsonSync<T>(path, jsonSettings) : default;

    public static bool TryGetBinaryAvailability(string path, [NotNullWhen(true)] out KZBinaryStatus? status) =>
        Allows(out status, action: GetAvailability) && view.TryGetBinaryAvailability(path, out status);

    public static bool TryGetBinaryFileSync(string path, [NotNullWhen(true)] out byte[]? result) =>
        Allows(out result) && view.TryGetBinarySync(path, out result);

    public static bool TryGetAssetBundleSync(string path, [NotNullWhen(true)] out AssetBundle? result) =>
        Allows(out result) && view.TryGetAssetBundleSync(path, out result);

    public static bool TryGetBinaryAsStringSync(string path, [NotNullWhen(true)] out string? result) =>
        Allows(out result) && view.TryGetBinaryAsStringSync(path, out result);

    public static bool TryGetBinaryAsJsonSync<T>(string path, out T? result, JsonSerializerSettings? jsonSettings = null) =>
        Allows(out result) && view.TryGetBinaryAsJsonSync(path, out result, jsonSettings);

    public static void GetBinaryAsync(string path, Action<byte[]>? onSuccess, Action<Exception>? onFail)
    {
        if (Allows(onFail))
            view.GetBinaryAsync(path, onSuccess, onFail);
    }

    public static void GetAssetBundleAsync(string path, Action<AssetBundle>? onSuccess, Action<Exception>? onFail)
    {
        if (Allows(onFail))
            view.GetAssetBundleAsync(path, onSuccess, onFail);
    }

    public static void GetBinaryAsStringAsync(string path, Action<string>? onSuccess, Action<Exception>? onFail)
    {
        if (Allows(onFail))
            view.GetBinaryAsStringAsync(path, onSuccess, onFail);
    }

    public static void GetBinaryAsJsonAsync<T>(string path, Action<T?>? onSuccess, Action<Exception>? onFail, JsonSerializerSettings? jsonSettings = null)
    {
        if (Allows(onFail))
            view.GetBinaryAsJsonAsync(path, onSuccess, onFail, jsonSettings);
    }
}
