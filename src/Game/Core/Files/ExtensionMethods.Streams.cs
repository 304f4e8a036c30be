using System.IO;

namespace Game;

public static partial class ExtensionMethods
{
    private const int BlockSize = 4096;

    /// <summary>Whatever is left, also of a stream that does not know its length.</summary>
    public static byte[] ReadAllBytes(this BinaryReader reader)
    {
        using var rest = new MemoryStream();
        reader.BaseStream.CopyTo(rest, BlockSize);
        return rest.ToArray();
    }
}
