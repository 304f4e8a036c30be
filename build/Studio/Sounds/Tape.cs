using System;

namespace Studio.Sounds;

/// <summary>Sound in the making, left and right. That of a loop has no end: what rings on past it is heard at its beginning.</summary>
internal sealed class Tape(int length, int rate, bool isLoop)
{
    public float[] Left { get; private set; } = new float[length];
    public float[] Right { get; private set; } = new float[length];
    public int Rate { get; } = rate;

    /// <summary>Changes one moment of sound, knowing those before it.</summary>
    public delegate void Effect(ref float left, ref float right);

    public void Add(float[] sound, double start, float strength, float pan)
    {
        int first = (int)Math.Round(start * Rate);
        float left = strength * MathF.Sqrt((1 - pan) / 2), right = strength * MathF.Sqrt((1 + pan) / 2);
        for (int i = 0; i < sound.Length; i++)
        {
            int place = isLoop ? ((first + i) % length + length) % length : first + i;
            Left[place] += sound[i] * left;
            Right[place] += sound[i] * right;
        }
    }

    /// <summary>Sends everything through an effect. A loop goes round once before, so that the effect begins as it ends.</summary>
    public void Pass(Effect effect)
    {
        for (int round = isLoop ? 0 : 1; round < 2; round++)
            for (int i = 0; i < length; i++)
            {
                float left = Left[i], right = Right[i];
                effect(ref left, ref right);
                if (round == 1)
                    (Left[i], Right[i]) = (left, right);
            }
    }
}
