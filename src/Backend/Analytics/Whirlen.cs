using System.Globalization;
using Engine;
using Net.Vandrel.Services.Common.Traits;
using Net.Vandrel.Services.Shared;
using Net.Vandrel.Services.Whirlen;
using Rpc;

namespace Backend.Analytics;

/// <summary>What players do and what is known of them, kept for analysts. Events are JSON, which SQLite can look into.</summary>
internal static class Whirlen
{
    public static void Open(Backstage stage)
    {
        stage.Db.Define("""
            CREATE TABLE IF NOT EXISTS events (
                number INTEGER PRIMARY KEY, app TEXT NOT NULL, player TEXT NOT NULL, received_at TEXT NOT NULL, id INTEGER NOT NULL, event TEXT NOT NULL);
            CREATE TABLE IF NOT EXISTS traits (
                app TEXT, player TEXT, name TEXT, value ANY, device TEXT, received_at TEXT NOT NULL, PRIMARY KEY (app, player, name)) STRICT
            """);
        stage.Serve("whirlen", new Events(stage));
        stage.Serve("whirlen", new Traits(stage));
    }

    /// <summary>
    /// Takes every event that can be read, since one that is refused holds up all later ones of its device for ever. One
    /// that comes again, because an answer was lost, cannot be told from a new one and is kept too.
    /// </summary>
    private sealed class Events(Backstage stage) : EventServiceServer<Caller, string>(stage.Marshaller)
    {
        public override Either<GenericFailure, EventSendingSuccess> SendEvent(Caller ctx, ClientEvent @event)
        {
            var number = ctx.Db.One<long>(
                "INSERT INTO events (app, player, received_at, id, event) VALUES (?1, ?2, ?3, ?4, ?5) RETURNING number",
                ctx.App, ctx.Player, ctx.Now, @event.EventID, stage.Marshaller.Marshal(@event));
            return new EventSendingSuccess(number.ToString(CultureInfo.InvariantCulture), []);
        }
    }

    /// <summary>A device sends only what has changed, so a batch is laid over what is known, name by name.</summary>
    private sealed class Traits(Backstage stage) : TraitServiceServer<Caller, string>(stage.Marshaller)
    {
        public override Either<GenericFailure, CommonSuccess> SendTraits(Caller ctx, ClientTraitData payload)
        {
            foreach (var (name, value) in payload.Contexts.ConvertAll(Unpack))
            {
                ctx.Db.Run(
                    "INSERT OR REPLACE INTO traits VALUES (?1, ?2, ?3, ?4, ?5, ?6)",
                    ctx.App, ctx.Player, name ?? throw new MalformedCall("A trait has no name"), value, payload.DeviceData.Id, ctx.Now);
            }

            return new CommonSuccess();
        }

        private static (string? Name, object? Value) Unpack(Trait trait) => trait switch
        {
            Trait.ti { Value: var it } => (it.Name, it.Value),
            Trait.tl { Value: var it } => (it.Name, it.Value),
            Trait.td { Value: var it } => (it.Name, double.IsNaN(it.Value) ? null : it.Value),
            Trait.ts { Value: var it } => (it.Name, it.Value),
            Trait.tb { Value: var it } => (it.Name, it.Value),
            Trait.tt { Value: var it } => (it.Name, it.Value.InUtc()),
            _ => throw new MalformedCall("A trait is of no known type"),
        };
    }
}
