namespace Rpc;

/// <summary>The answer of a call that has nothing to say but that it was served.</summary>
public sealed class Void;
