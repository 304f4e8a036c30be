using System;
using System.Collections.Generic;
using System.Linq;
using System.Text;

namespace Studio.Art;

/// <summary>
/// Draws SVG files and gathers them on atlas pages. `art/sheet` in the pack lists each page with its size and wrap mode,
/// and below it the sprites: place and size in pixels; then, in screen units from the lower left, the part that is there,
/// the size of the whole, the pivot and the border.
/// </summary>
internal sealed class Sprites : IKind
{
    private const int PageSize = 2048;

    /// <summary>A sprite with its place on a page.</summary>
    private readonly record struct Placed(string Title, Cell Cell, int X, int Y);

    public IEnumerable<Entry> Make(IReadOnlyList<Source> sources, Cache cache)
    {
        if (sources.FirstOrDefault(source => !source.File.EndsWith(".svg", StringComparison.Ordinal)) is Source stranger)
            throw new AggregateException(new Mistake(stranger.File, "art is made of .svg files"));

        var cells = Work.Each(sources, source => (Source: source, Cell: Cell.Of(source, cache)));
        StringBuilder sheet = new();
        List<Entry> entries = [];

        List<Placed>[] pages = Arrange(cells.Where(one => one.Cell.Standalone == ""));
        string[] keys = Work.Each(pages, page => Cache.KeyOf(["page", .. page.Select(one => $"{one.Cell.Key} {one.X} {one.Y}")]));
        string[] files = Work.Each(pages, page => cache.Keep(keys[Array.IndexOf(pages, page)], () => Compose(page, cache)));
        for (int i = 0; i < pages.Length; i++)
        {
            entries.Add(new Entry($"art/page-{i}.png", files[i], keys[i]));
            (int width, int height) = SizeOf(pages[i]);
            sheet.Append($"page-{i} {width} {height} clamp\n");
            foreach (Placed one in pages[i])
                sheet.Append($"\t{one.Title} {one.X} {one.Y} {one.Cell.Width} {one.Cell.Height} {one.Cell.Facts}\n");
        }

        foreach ((Source source, Cell cell) in cells.Where(one => one.Cell.Standalone != ""))
        {
            string key = Cache.KeyOf("alone", cell.Key);
            entries.Add(new Entry($"art/{source.Title}.png", cache.Keep(key, () => cell.Load(cache).ToPng()), key));
            sheet.Append($"{source.Title} {cell.Width} {cell.Height} {cell.Standalone}\n\t{source.Title} 0 0 {cell.Width} {cell.Height} {cell.Facts}\n");
        }

        string text = sheet.ToString(), name = Cache.KeyOf("sheet", text);
        entries.Add(new Entry("art/sheet", cache.Keep(name, () => Encoding.UTF8.GetBytes(text)), name));
        return entries;
    }

    /// <summary>What lies in one top folder is drawn together, so it shares as few pages as can be: whole folders go where they fit, big ones first.</summary>
    private static List<Placed>[] Arrange(IEnumerable<(Source Source, Cell Cell)> cells)
    {
        List<(Page Room, List<Placed> Sprites)> pages = [];
        var groups = cells.GroupBy(one => one.Source.Title.Split('/')[0])
            .OrderByDescending(group => group.Sum(one => (long)one.Cell.Width * one.Cell.Height)).ThenBy(group => group.Key, StringComparer.Ordinal);
        foreach (var group in groups)
        {
            var waiting = group.OrderByDescending(one => one.Cell.Height).ThenByDescending(one => one.Cell.Width)
                .ThenBy(one => one.Source.Title, StringComparer.Ordinal).ToList();
            int page = pages.FindIndex(page => Fill(new Page(page.Room), waiting, []).Count == 0);
            for (; waiting.Count > 0; page = -1)
            {
                if (page < 0)
                {
                    page = pages.Count;
                    pages.Add((new Page(PageSize), []));
                }
                int before = waiting.Count;
                waiting = Fill(pages[page].Room, waiting, pages[page].Sprites);
                if (waiting.Count == before)
                    throw new AggregateException(new Mistake(waiting[0].Source.File, $"too big for an atlas page of {PageSize} pixels; give it data-standalone"));
            }
        }
        return [.. pages.Select(page => page.Sprites)];
    }

    /// <summary>Places what fits and returns the rest.</summary>
    private static List<(Source Source, Cell Cell)> Fill(Page page, List<(Source Source, Cell Cell)> waiting, List<Placed> placed)
    {
        List<(Source, Cell)> rest = [];
        foreach ((Source source, Cell cell) in waiting)
            if (page.TryPlace(cell.Width + 2 * Cell.Rim, cell.Height + 2 * Cell.Rim, out int x, out int y))
                placed.Add(new Placed(source.Title, cell, x + Cell.Rim, y + Cell.Rim));
            else
                rest.Add((source, cell));
        return rest;
    }

    /// <summary>Pages end where their last sprites do.</summary>
    private static (int Width, int Height) SizeOf(List<Placed> sprites) =>
        (sprites.Max(one => one.X + one.Cell.Width) + Cell.Rim, sprites.Max(one => one.Y + one.Cell.Height) + Cell.Rim);

    private static byte[] Compose(List<Placed> sprites, Cache cache)
    {
        (int width, int height) = SizeOf(sprites);
        Picture page = new(width, height);
        foreach (Placed one in sprites)
        {
            Picture cell = one.Cell.Load(cache);
            page.Paste(cell, new(0, 0, cell.Width, cell.Height), one.X - Cell.Rim, one.Y - Cell.Rim, 0);
        }
        return page.ToPng();
    }
}
