using System;
using System.IO;
using System.Threading.Tasks;
using Backend;
using Engine;
using Vandrel.KZ.General;

namespace Desktop;

/// <summary>The backend that the game brings along, unless the command line names another. It starts while the window opens.</summary>
internal sealed class OwnBackend(Options options) : IDisposable
{
    private readonly Task<LocalBackend?> started = Task.Run(() => options.Backend == null ? Start(options) : null);

    /// <summary>Tells the SDK where its backend is.</summary>
    public void Introduce()
    {
        var settings = Settings.Load();
        if (settings != null)
            settings.Use(options.Backend ?? started.Result?.Address);
    }

    public void Dispose() => started.Result?.Dispose();

    private static LocalBackend? Start(Options options)
    {
        try
        {
            return LocalBackend.Start(new BackendOptions(Path.Combine(options.Home, "backend")));
        }
        catch (System.Net.HttpListenerException refusal)
        {
            EngineLog.Warning($"The backend may not listen, so the game stays offline: {refusal.Message}");
            return null;
        }
    }
}
