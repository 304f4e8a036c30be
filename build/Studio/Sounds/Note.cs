namespace Studio.Sounds;

/// <summary>One sound of one instrument.</summary>
/// <param name="Pitch">The pitch at its beginning, in semitones.</param>
/// <param name="Target">The pitch at its end, to which it glides.</param>
/// <param name="Start">Seconds from the beginning.</param>
/// <param name="Length">How many seconds held sounds and glides last. Struck and plucked ones fade at their own speed.</param>
/// <param name="Pan">From -1 on the left to 1 on the right.</param>
internal sealed record Note(Instrument Instrument, float Pitch, float Target, double Start, float Length, float Strength, float Pan = 0);
