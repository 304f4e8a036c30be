using System.Buffers;
using Newtonsoft.Json;

namespace Rpc.Marshaller;

/// <summary>Gives the JSON library pooled text buffers, since it would otherwise allocate new ones for each message.</summary>
internal sealed class CharPool : IArrayPool<char>
{
    public static readonly CharPool Shared = new();

    public char[] Rent(int minimumLength) => ArrayPool<char>.Shared.Rent(minimumLength);

    public void Return(char[]? array)
    {
        if (array != null)
            ArrayPool<char>.Shared.Return(array);
    }
}
