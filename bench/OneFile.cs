using System.Collections.Generic;
using System.Text;
using Engine;

namespace Bench;

/// <summary>Content that a measurement writes for itself.</summary>
internal sealed class OneFile(string entry, string text) : IContentFiles
{
    public string Name => "bench";

    public IReadOnlyCollection<string> Entries => [entry];

    public byte[] Read(string wanted) => Encoding.UTF8.GetBytes(text);
}
