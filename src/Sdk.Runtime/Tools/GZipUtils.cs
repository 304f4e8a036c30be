using System.IO;
using System.IO.Compression;
using Vandrel.KZ.Mediator.Utils;

namespace Vandrel.KZ.Tools;

public static class GZipUtils
{
    public static byte[] Decompress(byte[] compressedBytes) =>
        ZipUtils.Unpack(new GZipStream(new MemoryStream(compressedBytes), CompressionMode.Decompress));
}
