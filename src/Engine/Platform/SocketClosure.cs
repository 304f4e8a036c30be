namespace Engine;

/// <summary>How a connection has ended.</summary>
/// <param name="WasClean">Both sides have said goodbye. Otherwise something that was sent may be lost.</param>
public readonly record struct SocketClosure(ushort Code, string Reason, bool WasClean);
