using System;

namespace Studio.Sounds;

/// <summary>Sound in the making, left and right. That of a loop has no end: what rings on past it is heard at its beginning.</summary>
internal sealed class Tape(int length, int rate, bool isLoop)
{
    public float[] Left { get; } = new float[length];
    public float[] Right { get; } = new float[length];
    public int Rate { get; } = rate;

    /// <summary>Changes one moment of sound, knowing those before it.</summary>
    public delegate void Effect(ref float left, ref float right);

    public void Add(float[] sound, double start, float strength, float pan)
    {
        int first = (int)Math.Round(start * Rate) % length;
        float left = strength * MathF.Sqrt((1 - pan) / 2), right = strength * MathF.Sqrt((1 + pan) / 2);
        for (int i = 0, place = first; i < sound.Length; i++, place++)
        {
            if (isLoop && place >= length)
                place -= length;
            Left[place] += sound[i] * left;
            Right[place] += sound[i] * right;
        }
    }

    /// <summary>Sends everything through an effect. That of a loop hears the last seconds before, so that it begins as it ends.</summary>
    public void Pass(Effect effect)
    {
        const int memory = 10;
        for (int i = isLoop ? Math.Max(0, length - memory * Rate) : length; i < length; i++)
        {
            float left = Left[i], right = Right[i];
            effect(ref left, ref right);
        }
        for (int i = 0; i < length; i++)
            effect(ref Left[i], ref Right[i]);
    }
}
