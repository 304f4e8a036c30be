using System;
using System.Collections.Generic;
using System.Globalization;
using System.Linq;
using Claunia.PropertyList;
using Engine;

namespace Studio.Levels;

/// <summary>A level as its designer writes it. The content's README describes the format.</summary>
internal static class LevelText
{
    public static readonly string[] Colours = ["Bean", "Butterfly", "Cloud", "Crystal", "Honey", "Feather", "Mushroom"];

    private const int Size = 8;
    private static readonly string[] Boosts = ["moves", "wand", "arrows"];

    /// <summary>What comes from above besides the colours.</summary>
    private static readonly Dictionary<string, string> Falling = new()
    {
        ["barrel"] = "barrel_config",
        ["buried-crystal"] = "buried_crystal_config",
    };

    private static readonly Dictionary<string, string> OtherTargets = new()
    {
        ["Bubble"] = "type_bubble_count",
        ["Heart"] = "type_heart_count",
        ["Fruit"] = "type_fruit_count",
        ["Chest"] = "type_chest_count",
        ["Torch"] = "type_torch_count",
        ["RainbowJar"] = "type_rainbow_jar_count",
        ["HoneyJar"] = "type_honey_jar_count",
        ["BeanSprout"] = "type_bean_sprout_count",
        ["CrystalBall"] = "type_crystal_ball_count",
        ["DragonCoin"] = "type_dragon_coin_count",
        ["Mirror"] = "type_magic_mirror_count",
        ["SEGF"] = "type_event_treat_count",
        ["Runestone"] = "type_runestone_count",
        ["MagicCarpet"] = "type_magic_carpet_count",
        ["WaterDrop"] = "type_water_drop_count",
    };

    public static string ToPropertyList(string file, string text)
    {
        List<ContentLine> lines = ContentLine.Parse(file, text);
        ContentLine? marks = lines.Find(line => line.Name == "cells");
        Cells cells = new(marks?.Below ?? []);
        NSDictionary level = new() { { "row_count", Size }, { "col_count", Size }, { "background_id", 1 } };
        foreach (ContentLine line in lines.Where(line => line != marks))
            Write(level, line, cells);
        string[] needed = ["limiting_element_move_count", "piece_types", "challange_config", "layout_map"];
        return needed.All(level.ContainsKey)
            ? level.ToXmlPropertyList()
            : throw new ContentException($"{file}:1", "a level needs moves, colours, targets and a board");
    }

    private static void Write(NSDictionary level, ContentLine line, Cells cells)
    {
        switch (line.Name)
        {
            case "moves":
                level["limiting_element_move_count"] = new NSNumber(Count(line, line.Value));
                break;
            case "background":
                level["background_id"] = new NSNumber(Count(line, line.Value));
                break;
            case "colours":
                level["piece_types"] = List(line.Items().Select(item => IndexOf(item, Colours, item.Value)));
                break;
            case "scores":
                level["score_thresholds"] = List(line.Value.Split(' ').Select(score => Count(line, score)));
                break;
            case "boosts":
                level["available_pre_game_boosts"] = List(line.Items().Select(item => IndexOf(item, Boosts, item.Value) + 1));
                break;
            case "falling":
                foreach (ContentLine item in line.Items())
                    level[FallingKey(item)] = new NSDictionary { { "active", true } };
                break;
            case "targets":
                level["challange_config"] = new NSDictionary { { "type_counts", new NSArray([.. line.Items().SelectMany(Target)]) } };
                break;
            case "board" when line.Below.Count == Size:
                level["layout_map"] = new NSArray([.. line.Below.Select(row => new NSString(cells.Row(row, Size)))]);
                break;
            case "board":
                throw line.Fault($"a board has {Size} rows");
            default:
                throw line.Fault($"a level has no \"{line.Name}\"");
        }
    }

    private static NSObject[] Target(ContentLine item)
    {
        string[] words = item.Value.Split(' ');
        if (words.Length != 2)
            throw item.Fault("write a target as its name and how many: Bean 20");
        if (!OtherTargets.TryGetValue(words[0], out string? key))
            key = $"type{IndexOf(item, Colours, words[0])}_count";
        return [new NSString(key), new NSNumber(Count(item, words[1]))];
    }

    private static string FallingKey(ContentLine item) =>
        Falling.GetValueOrDefault(item.Value)
        ?? throw item.Fault($"\"{item.Value}\" is none of {string.Join(", ", Falling.Keys)}");

    private static NSArray List(IEnumerable<int> numbers) => new([.. numbers.Select(number => new NSNumber(number))]);

    private static int IndexOf(ContentLine line, string[] names, string name)
    {
        int index = Array.IndexOf(names, name);
        return index >= 0 ? index : throw line.Fault($"\"{name}\" is none of {string.Join(", ", names)}");
    }

    private static int Count(ContentLine line, string text) =>
        int.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out int number) && number > 0
            ? number
            : throw line.Fault($"\"{text}\" is no number above 0");
}
