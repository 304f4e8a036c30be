using System;
using Engine;
using Vandrel.KZ.Bundles;

namespace Vandrel.KZ;

/// <summary>The files that the configuration names, by dotted path. So far they are those that came with the game.</summary>
public static class KZConfig
{
    private const string Ending = ".zip";
    private const int VersionOfTheGame = 1;

    /// <exception cref="FileInfoNotFoundException">No file is declared at the path.</exception>
    public static byte[] GetBinarySync(string configPath) =>
        Find(configPath) is var file && file != null ? file.Bytes : throw new FileInfoNotFoundException(configPath);

    public static void GetBinaryAsync(string configPath, Action<byte[]> onSuccess, Action<Exception> onFailure)
    {
        byte[] bytes;
        try
        {
            bytes = GetBinarySync(configPath);
        }
        catch (FileException fault)
        {
            onFailure(fault);
            return;
        }

        onSuccess(bytes);
    }

    public static bool TryGetBinaryInfo(string configPath, out KZBinaryInfo? info)
    {
        var isDeclared = Find(configPath) != null;
        info = isDeclared ? new KZBinaryInfo(VersionOfTheGame) : null;
        return isDeclared;
    }

    private static FileAsset? Find(string configPath) => Assets.Load<FileAsset>(configPath.Replace('.', '/') + Ending);
}

/// <summary>What is known of a stored file.</summary>
public sealed record KZBinaryInfo(int Version);
