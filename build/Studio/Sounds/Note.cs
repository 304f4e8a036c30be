namespace Studio.Sounds;

/// <summary>One sound of one instrument.</summary>
/// <param name="Pitch">Where it begins, in half steps.</param>
/// <param name="Target">Where it glides until its end.</param>
/// <param name="Start">Seconds from the beginning.</param>
/// <param name="Length">Seconds that held sounds and glides last. What was struck rings as long as it rings.</param>
/// <param name="Pan">From -1 on the left to 1 on the right.</param>
internal sealed record Note(Instrument Instrument, float Pitch, float Target, double Start, float Length, float Strength, float Pan = 0);
