using System;
using System.Net;
using System.Net.Sockets;
using Backend.Identities;
using Rpc.Transport.Server;

namespace Backend;

/// <summary>
/// The game's services on this machine. Several contracts share the wire name of a service, so each endpoint has a table
/// of its own.
/// </summary>
public sealed class LocalBackend : IDisposable
{
    private readonly Players players = new();
    private readonly SimpleHttpServer markwell;

    private LocalBackend(int port)
    {
        Markwell = new Uri($"http://127.0.0.1:{port}/markwell/");
        markwell = new SimpleHttpServer(Markwell + "v2", MayCall);
        Tokens = new Tokens(markwell.Marshaller);
        markwell.AddServiceDispatcher(new SignupOfDevices(markwell.Marshaller, players, Tokens));
        markwell.AddServiceDispatcher(new Contexts(markwell.Marshaller, players, Tokens));
        markwell.Start();
    }

    /// <summary>Who the players are.</summary>
    public Uri Markwell { get; }

    public Tokens Tokens { get; }

    /// <summary>Starts on a port that is free.</summary>
    public static LocalBackend Start()
    {
        while (true)
        {
            try
            {
                return new LocalBackend(FreePort());
            }
            catch (HttpListenerException)
            {
                // Somebody else was faster.
            }
        }
    }

    public void Dispose() => markwell.Dispose();

    private static int FreePort()
    {
        using var probe = new TcpListener(IPAddress.Loopback, 0);
        probe.Start();
        return ((IPEndPoint)probe.LocalEndpoint).Port;
    }

    /// <summary>Players without a token sign what they say instead.</summary>
    private bool MayCall(SimpleHttpServerContext caller, string service) =>
        service == "SignupService" ? caller.Signature != null : Tokens.Check(caller.Authorization) != null;
}
