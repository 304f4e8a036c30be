using System;
using System.IO;
using System.Linq;
using System.Text;

namespace Studio.Sounds;

/// <summary>Plays a recipe and writes it down: what ends as a WAV file, music and other loops packed.</summary>
internal static class Recording
{
    /// <summary>What is heard all the time is soft and holds nothing that would need more. A second of music takes 19 KB.</summary>
    private const int EffectRate = 44100, LoopRate = 24000;

    /// <summary>In decibels below the loudest that a file can hold: how far effects swing, and how loud music is on average.</summary>
    private const float EffectPeak = -6, MusicAverage = -24;

    /// <summary>In seconds. A slip would keep everybody waiting.</summary>
    private const double Longest = 300;

    /// <summary>What is weaker than this part of the peak is silence.</summary>
    private const float Silence = 0.001f;

    /// <summary>How far apart two players sit, from the middle to the side.</summary>
    private const float Apart = 0.6f;

    /// <param name="shift">Half steps higher than written.</param>
    /// <exception cref="AggregateException">It has faults that one would hear, each a <see cref="Mistake"/>.</exception>
    public static byte[] Make(Recipe recipe, float shift, string file)
    {
        bool isLoop = recipe.Loop != null;
        int rate = isLoop ? LoopRate : EffectRate;
        double tail = (recipe.Room?.Time ?? 0) + 8 * (recipe.Echo?.Time ?? 0);
        if ((recipe.Loop ?? recipe.Notes.Max(note => note.Start + note.Length) + tail) is not (> 0 and <= Longest) and var seconds)
            throw new Mistake(file, $"it would last {seconds:0} seconds, and no sound is longer than {Longest}");

        // Music strikes the same note many times, and each needs to be worked out once.
        var sounds = Work.Each([.. recipe.Notes.GroupBy(Essence)], notes =>
        {
            float wide = notes.Key.Instrument.Wide / 2;
            float[] one = Player.Play(notes.Key, shift - wide, rate), other = wide == 0 ? one : Player.Play(notes.Key, shift + wide, rate);
            return notes.Select(note => (Note: note, One: one, Other: other));
        }).SelectMany(notes => notes).ToArray();

        double length = recipe.Loop ?? sounds.Max(sound => sound.Note.Start + (double)sound.One.Length / rate) + tail;
        Tape tape = new((int)Math.Round(length * rate), rate, isLoop);
        foreach ((Note note, float[] one, float[] other) in sounds)
        {
            float apart = one == other ? 0 : Apart;
            tape.Add(one, note.Start, note.Strength, Math.Max(-1, note.Pan - apart));
            tape.Add(other, note.Start, note.Strength, Math.Min(1, note.Pan + apart));
        }

        if (recipe.Echo is (float pause, float echo))
            tape.Pass(Spaces.Echo(pause, echo, rate));
        if (recipe.Room is (float time, float room))
            tape.Pass(Spaces.Room(time, room, rate));
        tape.Pass(Spaces.Trim(recipe.Dull, rate));

        // Where an effect is heard from is up to the game; only music fills the room.
        float[][] channels = recipe.IsMusic ? [tape.Left, tape.Right] : [[.. tape.Left.Zip(tape.Right, (left, right) => left + right)]];
        float scale = Reading.Strength(recipe.Level + (recipe.IsMusic
            ? MusicAverage - LoopCheck.LoudnessOf(channels)
            : EffectPeak - Reading.Decibels(channels[0].Max(MathF.Abs))));
        channels = [.. channels.Select(channel => channel.Select(sample => sample * scale).ToArray())];
        if (!isLoop)
            return Write(WithoutSilence(channels[0], rate), rate);

        Mistake[] faults = [.. LoopCheck.FaultsOf(channels, rate, recipe.IsMusic).Select(fault => new Mistake(file, fault))];
        return faults.Length == 0 ? Packing.Pack(channels, rate) : throw new AggregateException(faults);
    }

    /// <summary>All that makes a difference to how a note sounds by itself.</summary>
    private static Note Essence(Note note) =>
        note with { Start = 0, Strength = 1, Pan = 0, Length = note.Instrument.IsHeld || note.Target != note.Pitch ? note.Length : 1 };

    private static float[] WithoutSilence(float[] samples, int rate)
    {
        float least = samples.Max(MathF.Abs) * Silence;
        int end = Array.FindLastIndex(samples, sample => MathF.Abs(sample) > least) + 1, fade = Math.Min(end, rate / 50);
        for (int i = 0; i < fade; i++)
            samples[end - 1 - i] *= (float)i / fade;
        return samples[..end];
    }

    private static byte[] Write(float[] samples, int rate)
    {
        int size = samples.Length * sizeof(short);
        using MemoryStream file = new();
        using BinaryWriter writer = new(file);
        writer.Write("RIFF"u8);
        writer.Write(36 + size);
        writer.Write("WAVEfmt "u8);
        writer.Write(16);
        writer.Write((short)1);
        writer.Write((short)1);
        writer.Write(rate);
        writer.Write(rate * sizeof(short));
        writer.Write((short)sizeof(short));
        writer.Write((short)16);
        writer.Write("data"u8);
        writer.Write(size);
        foreach (float sample in samples)
            writer.Write((short)MathF.Round(sample * short.MaxValue));
        return file.ToArray();
    }
}
