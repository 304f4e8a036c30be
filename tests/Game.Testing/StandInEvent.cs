using System;
using System.Collections.Generic;
using Vandrel.KZ;
using Vandrel.KZ.Bundles;
using EventType = Game.LimitedTimeEventAssistant.EventType;

namespace Game.Tests;

/// <summary>Stands in for events with levels of their own. Its levels are the first ones of the map.</summary>
public sealed class StandInEvent : LimitedTimeEventAssistant.SimpleEvent
{
    public StandInEvent(EventType type)
        : base(id: 70 + (int)type, type, TimeSpan.FromDays(1), new Store())
    {
        for (var level = 1; level <= 3; level++)
            Levels[level] = new EventLevelData(type == EventType.RoyalTournamentEvent ? $"{level + 1}" : Level.GetMainLevelPath(1, level));
        LimitedTimeEventAssistant.Stage(this);
    }

    public bool IsOver { get; set; }

    public Store Files => (Store)GameEvent;

    public override bool IsActive => !IsOver;

    public sealed class Store : KZBaseGameEvent
    {
        public Exception? Fault { get; set; }

        /// <summary>The downloads that have begun. Each is completed by calling it.</summary>
        public List<Action> Downloads { get; } = [];

        public override byte[] GetBinarySync(string path) => Fault == null ? KZConfig.GetBinarySync(path) : throw Fault;

        public override void GetBinaryAsync(string path, Action<byte[]> onSuccess, Action<Exception> onFailure) =>
            Downloads.Add(() => onSuccess(KZConfig.GetBinarySync(path)));

        public override bool TryGetBinaryInfo(string path, out KZBinaryInfo info)
        {
            info = default(KZBinaryInfo) with { Version = 9 };
            return Fault is not FileInfoNotFoundException;
        }
    }
}
