using System;
using System.Collections.Generic;
using System.Globalization;
using System.Linq;
using Engine;

namespace Studio.Levels;

/// <summary>The marks with which a board is drawn, and the numbers that the game reads in their place.</summary>
internal sealed class Cells
{
    private const int Spawner = 3000;
    private const int FirstColour = 11;

    /// <summary>What a cell can hold: its first number, and how many strengths or kinds follow. Below 0 they count down.</summary>
    private static readonly Dictionary<string, (int First, int Count)> Contents = new(
        LevelText.Colours.Select((name, index) => KeyValuePair.Create(name, (FirstColour + index, 1))))
    {
        ["empty"] = (1, 1),
        ["piece"] = (2, 1),
        ["colour"] = (FirstColour, 7),
        ["fruit"] = (19, 1),
        ["torch"] = (24, 1),
        ["chest"] = (25, 1),
        ["bubble"] = (26, 1),
        ["barrel"] = (27, 1),
        ["buried-crystal"] = (28, 1),
        ["obstacle"] = (31, 5),
        ["enchanted"] = (41, 7),
        ["multiplier"] = (101, 15),
        ["rainbow-jar"] = (201, 15),
        ["flower-bed"] = (220, 1),
        ["bees"] = (221, 1),
        ["bush"] = (230, 1),
        ["honey-jar"] = (241, 8),
        ["crystal-ball"] = (252, -3),
        ["dragon"] = (260, 4),
        ["mirror"] = (270, 49),
        ["coloured-mirror"] = (320, 7),
        ["event"] = (330, 2),
        ["purple-runestone"] = (340, 3),
        ["orange-runestone"] = (350, 3),
        ["row-booster"] = (401, 1),
        ["column-booster"] = (402, 1),
        ["colour-booster"] = (403, 1),
        ["potion"] = (404, 1),
    };

    /// <summary>What lies under and over it.</summary>
    private static readonly Dictionary<string, int> Layers = new()
    {
        ["goo"] = 1,
        ["net"] = 2,
        ["goo net"] = 3,
        ["plot"] = 4,
        ["plot net"] = 5,
        ["pool"] = 6,
        ["pool net"] = 7,
        ["carpet"] = 8,
        ["carpet net"] = 9,
        ["landing"] = 10,
        ["well"] = 1002,
        ["well net"] = 1003,
    };

    private readonly Dictionary<string, string> codes = new()
    {
        ["."] = "0",
        ["o"] = "2",
        ["v"] = $"{Spawner + 2}",
    };

    public Cells(IEnumerable<ContentLine> marks)
    {
        foreach (ContentLine mark in marks)
            codes[mark.Name] = Read(mark);
    }

    public string Row(ContentLine row, int length)
    {
        string[] marks = $"{row.Name} {row.Value}".Split(' ', StringSplitOptions.RemoveEmptyEntries);
        if (marks.Length != length)
            throw row.Fault($"a row has {length} cells, this one {marks.Length}");
        return string.Join(' ', marks.Select(mark => codes.GetValueOrDefault(mark) ?? throw row.Fault($"explain \"{mark}\" under cells")));
    }

    private static string Read(ContentLine mark)
    {
        string[] parts = mark.Value.Split(" with ");
        Queue<string> words = new(parts[0].Split(' '));
        int spawner = words.Peek() == "new" && words.Dequeue() != "" ? Spawner : 0;
        if (!words.TryDequeue(out string? name) || !Contents.TryGetValue(name, out (int First, int Count) content))
            throw mark.Fault($"a cell holds one of {string.Join(", ", Contents.Keys)}");
        int kind = 1;
        if (words.TryDequeue(out string? number) && (!int.TryParse(number, CultureInfo.InvariantCulture, out kind) || kind < 1 || kind > Math.Abs(content.Count)))
            throw mark.Fault($"{name} goes from 1 to {Math.Abs(content.Count)}");
        string code = $"{spawner + content.First + ((kind - 1) * Math.Sign(content.Count))}";
        if (parts.Length == 1)
            return code;
        return Layers.TryGetValue(parts[1], out int layers)
            ? $"{code}_{layers}"
            : throw mark.Fault($"a cell is with one of {string.Join(", ", Layers.Keys)}");
    }
}
