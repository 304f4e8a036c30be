using System.Globalization;
using Bench;
using BenchmarkDotNet.Running;

// `autoplay FIRST LAST SEEDS` plays levels; everything else chooses benchmarks.
if (args is ["autoplay", var first, var last, var seeds])
    Autoplay.Run(Number(first), Number(last), Number(seeds));
else
    BenchmarkSwitcher.FromAssembly(typeof(Program).Assembly).Run(args);

static int Number(string text) => int.Parse(text, CultureInfo.InvariantCulture);
