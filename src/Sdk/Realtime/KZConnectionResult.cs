using System;
using System.Collections.Generic;
using System.Linq;
using Net.Vandrel.Services.Dashwire;

namespace Vandrel.KZ;

/// <summary>What a player finds in a room.</summary>
public readonly struct KZConnectionResult(Joined joined)
{
    /// <summary>As it was on entering.</summary>
    public Guid[] UsersInRoom { get; } = [.. joined.Users];

    /// <summary>The oldest first.</summary>
    public KZMessage[] Messages { get; } = [.. joined.Messages.Select(message => new KZMessage(message))];
}

/// <summary>A message that was sent earlier.</summary>
public readonly struct KZMessage(Message message)
{
    public string? Author { get; } = message.Author;

    public DateTime Timestamp { get; } = message.Timestamp;

    /// <summary>Of a text, its bytes in UTF-8.</summary>
    public List<byte> Payload { get; } = message.Payload;

    /// <summary>None when it was for everybody.</summary>
    public List<Guid>? Recipients { get; } = message.Recipients;

    public MessageType MessageType { get; } = message.MessageType;
}
