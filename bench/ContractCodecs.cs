using System;
using System.Collections.Generic;
using System.Linq;
using BenchmarkDotNet.Attributes;
using Net.Vandrel.Pelican.Common;
using Newtonsoft.Json;
using Newtonsoft.Json.Serialization;
using Rpc.Marshaller;

namespace Bench;

/// <summary>
/// The manifest of a bundle of 100 files (40 kB), through its codec and through the JSON library's reflection over the
/// same classes. Aims: reading 1.5 times as fast, writing 1.7 times, both with fewer allocations.
/// </summary>
[MemoryDiagnoser]
public class ContractCodecs
{
    private readonly JsonNetMarshaller marshaller = new();
    private readonly JsonSerializerSettings reflection = new()
    {
        ContractResolver = new WithoutCodecs(),
        NullValueHandling = NullValueHandling.Ignore,
    };

    private BundleManifest manifest = null!;
    private string text = null!;

    [GlobalSetup]
    public void Fill()
    {
        manifest = new BundleManifest([.. Enumerable.Range(0, 100).Select(File)], DateTime.UtcNow, 7);
        text = marshaller.Marshal(manifest);
    }

    [Benchmark]
    public BundleManifest Read() => marshaller.Unmarshal<BundleManifest>(text);

    [Benchmark]
    public BundleManifest ReadByReflection() => JsonConvert.DeserializeObject<BundleManifest>(text, reflection)!;

    [Benchmark]
    public string Write() => marshaller.Marshal(manifest);

    [Benchmark]
    public string WriteByReflection() => JsonConvert.SerializeObject(manifest, reflection);

    private static BundleFile File(int number)
    {
        BundleFileLocation At(string extension) => new($"levels/core/{number}.{extension}", number * 100L, new string('a', 64));
        return new BundleFile(
            number, $"level {number}", At("zip"), number % 3 == 0 ? true : null, null, 3,
            new Dictionary<string, string> { ["kind"] = "level", ["theme"] = "forest" }, null, At("json"));
    }

    private sealed class WithoutCodecs : DefaultContractResolver
    {
        public WithoutCodecs() => NamingStrategy = new CamelCaseNamingStrategy();

        protected override JsonConverter? ResolveContractConverter(Type objectType) => null;
    }
}
