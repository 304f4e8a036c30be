using System;
using System.Globalization;

namespace Game;

/// <summary>The board is drawn with numbers: what stands in a cell, and behind "_" what lies under or over it.</summary>
public static partial class LevelLayoutParser
{
    private const int FirstSpawner = 3000;

    private static readonly int[] RainbowJarLevels = [4, 9, 14, 19, 24, 29, 34, 39, 44, 49, 59, 69, 79, 89, 99];
    private static readonly int[] HoneyJarLevels = [4, 9, 14, 19, 24, 29, 39, 49];
    private static readonly int[] MirrorLevels = [0, 1, 2, 3, 4, 9, 14, 19, 24, -1];

    private static void ReadBoard(LevelProfile profile, object[] rows)
    {
        for (var row = 0; row < Math.Min(rows.Length, profile.height); row++)
        {
            var cells = ((string)rows[row]).Split([' ', ',', '\t', '\r', '\n'], StringSplitOptions.RemoveEmptyEntries);
            for (var x = 0; x < Math.Min(cells.Length, profile.width); x++)
                ReadCell(profile, x, profile.height - 1 - row, cells[x]);
        }
    }

    private static void ReadCell(LevelProfile profile, int x, int y, string text)
    {
        var parts = text.Split('_');
        var code = int.Parse(parts[0], CultureInfo.InvariantCulture);
        var overlay = parts.Length > 1 ? int.Parse(parts[1], CultureInfo.InvariantCulture) : -1;
        if (code == 0)
            return;
        var slot = new SlotSettings(x, y);
        profile.slots.Add(slot);
        if (code > FirstSpawner)
        {
            slot.generator = true;
            code -= FirstSpawner;
        }

        slot.enchanted = code is >= 41 and <= 50;
        ReadContent(profile, slot, code switch
        {
            >= 41 and <= 47 => code - 30,
            48 => 19,
            _ => code,
        });
        ReadOverlay(slot, overlay);
    }

    private static void ReadContent(LevelProfile profile, SlotSettings slot, int code)
    {
        switch (code)
        {
            case 2:
                Piece("SimpleChip");
                break;
            case >= 11 and <= 17:
                Piece("SimpleChip");
                slot.color_id = code - 10;
                break;
            case 19:
                Piece("Fruit");
                break;
            case 24:
                Block("Torch");
                break;
            case 25:
                Block("Chest", 2);
                break;
            case 26:
                Piece("SimpleChip");
                slot.bubble = true;
                break;
            case 27:
                Piece("Barrel");
                break;
            case 28:
                Piece("BuriedCrystal");
                profile.hasCrystals = true;
                break;
            case >= 31 and <= 35:
                Block("Obstacle", code - 31);
                break;
            case >= 101 and <= 115:
                Block("Multiplier2X");
                slot.multiplier_wall_code = code;
                break;
            case >= 201 and <= 215:
                Block("RainbowJar", RainbowJarLevels[code - 201]);
                break;
            case 220 or 221:
                Block("FlowerBed");
                slot.bee = code == 221;
                profile.hasBees = true;
                break;
            case 230:
                Piece("Bush");
                break;
            case >= 241 and <= 248:
                Block("HoneyJar", HoneyJarLevels[code - 241]);
                break;
            case >= 250 and <= 252:
                Block("CrystalBall", 252 - code);
                break;
            case 260:
                Block("Dragon");
                break;
            case >= 261 and <= 263:
                Block("DragonDummy");
                break;
            case >= 270 and <= 318:
                Block("Mirror", MirrorLevels[code % 10]);
                slot.mirror_activation_order = ((code - 270) / 10) + 1;
                break;
            case >= 320 and <= 326:
                Block("Mirror");
                slot.mirror_color_id = code - 319;
                break;
            case 330 or 331:
                Block("SEGF");
                slot.segfInitialCondition = code - 330;
                break;
            case >= 340 and <= 342:
                Block("RunestonePurple", 342 - code);
                break;
            case >= 350 and <= 352:
                Block("RunestoneOrange", 352 - code);
                break;
            case 401:
                Piece("CRBLineClearH");
                break;
            case 402:
                Piece("CRBLineClearV");
                break;
            case 403:
                Piece("CRBColorBomb");
                break;
            case 404:
                Piece("CRBEnchantmentPotion");
                break;
        }

        void Piece(string kind) => slot.chip = kind;

        void Block(string kind, int level = 0) => (slot.block_type, slot.block_level) = (kind, level);
    }

    private static void ReadOverlay(SlotSettings slot, int overlay)
    {
        slot.block_bottom_type = overlay switch
        {
            1 or 3 => "Goo",
            4 or 5 => "BeanPlot",
            6 or 7 => "BubblePool",
            8 or 9 or 12 or 13 => "MagicCarpet",
            1002 or 1003 => "WishingWell",
            _ => "",
        };
        slot.block_top_type = overlay is 2 or 3 or 5 or 7 or 9 or 13 or 14 or 15 or 1003 ? "Net" : "";
        slot.magic_carpet_target = overlay is 10 or 14;
        slot.magic_carpet_non_landing = overlay is 11 or 12 or 13 or 15;
    }
}
