using System;
using System.Linq;
using Engine;
using SharedCore;

namespace Game.Tests.Meta;

/// <summary>
/// Three tales without pictures. The first, open from the start, has two chapters of three tasks. The second opens after the first, the
/// third after either.
/// </summary>
public abstract class TaleTest : PlayerTest
{
    protected static TalesManager Tales => TalesManager.Instance;

    protected static TalesManager.TalesCofferData.ProgressData Progress => TalesManager.CurrentTaleProgress;

    protected static TaleChapterData Chapter(int tale, int id, int next = -1, string name = "", params int[] prerequisites) => new()
    {
        ChapterPelicanIdentifier = id,
        NextChapterIdentifier = next,
        ChapterName = name == "" ? $"Chapter {id}" : name,
        TaleCommonData = new TaleCommonData { TalePelicanIdentifier = tale, PrerequisiteTaleIds = [.. prerequisites] },
        Sequences = [.. Enumerable.Range(0, 3).Select(static task => new TaleChapterData.SequenceData { SequenceSelector = task, SequenceGroup = task / 2 })],
    };

    protected void StartTales(params (string Path, object Value)[] more)
    {
        GoOnline();
        Begin();
        Configure(more);
        Api.CurrentLevel = 8;
    }

    protected void Configure(params (string Path, object Value)[] more)
    {
        (string Path, object Value)[] usual =
        [
            ("features.tales.enabled", true), ("features.tales.unlock_level", 7), ("features.tales.tale_0.enabled", true),
            ("features.tales.tale_0.chapter_0.enabled", true), ("features.tales.tale_0.chapter_1.enabled", true),
        ];
        Download(GoOnline(), [.. more.UnionBy(usual, static value => value.Path)]);
        ApplyDownload();
    }

    /// <summary>Starts with the small test configuration of the last run. Discards the errors that other features log about missing values.</summary>
    protected void ComeBack(bool isKilled = true)
    {
        Restart(isKilled);
        Begin();
        TakeErrors();
    }

    private void Begin()
    {
        Start(static () =>
        {
            EngineObject.Instantiate(Assets.Load<SceneObject>("Core/Tales")!);
            Tales.BakedTalesBundleInitializers = [];
        });
        Tales.AddTaleData(Chapter(tale: 0, id: 0, next: 1));
        Tales.AddTaleData(Chapter(tale: 0, id: 1));
        Tales.AddTaleData(Chapter(tale: 1, id: 0, prerequisites: 0));
        Tales.AddTaleData(Chapter(tale: 2, id: 0, prerequisites: [0, 1]));
    }
}
