using System;
using System.Collections.Generic;
using System.Linq;
using Net.Vandrel.Services.Nevrin;

namespace Backend.Predictions;

/// <summary>What came of predictions. Each value of a problem is judged by itself, by the mean of the scores that it was part of.</summary>
internal sealed class Lessons
{
    /// <summary>The share of choices that goes to any value, so that one which began with bad luck can recover.</summary>
    private const double Curiosity = 0.1;

    private readonly Backstage stage;

    public Lessons(Backstage stage)
    {
        this.stage = stage;
        stage.Db.Define("""
            CREATE TABLE IF NOT EXISTS lessons (
                app TEXT NOT NULL, problem TEXT NOT NULL, player TEXT NOT NULL, counts_from TEXT NOT NULL, score REAL, lesson TEXT NOT NULL);
            CREATE INDEX IF NOT EXISTS lessons_by_problem ON lessons (app, problem, player)
            """);
    }

    public void Add(Caller caller, NevrinClientProblem problem, NevrinProblemService.InLearn lesson, double? score, DateTime countsFrom) => caller.Db.Run(
        "INSERT INTO lessons VALUES (?1, ?2, ?3, ?4, ?5, ?6)", caller.App, problem.Id.Id, caller.Player, countsFrom, score, stage.Marshaller.Marshal(lesson));

    /// <summary>Takes back what the player has said that does not count yet.</summary>
    public void Withdraw(Caller caller, NevrinClientProblem problem) => caller.Db.Run(
        "DELETE FROM lessons WHERE app = ?1 AND problem = ?2 AND player = ?3 AND counts_from > ?4", caller.App, problem.Id.Id, caller.Player, caller.Now);

    /// <summary>One that has never been scored if there is any, and otherwise mostly the best.</summary>
    public PredictOutput Choose(Caller caller, NevrinClientProblem problem, List<PredictOutput> candidates)
    {
        var means = caller.Db.All(
            """
            SELECT output.value, avg(score) FROM lessons, json_each(lesson, '$.outputs.outputs') AS output
            WHERE app = ?1 AND problem = ?2 AND counts_from <= ?3 AND score IS NOT NULL GROUP BY output.value
            """,
            row => KeyValuePair.Create(row.GetString(0), row.GetDouble(1)), caller.App, problem.Id.Id, caller.Now).ToDictionary();
        var shuffled = candidates.Shuffle();
        return Random.Shared.NextDouble() < Curiosity
            ? shuffled.First()
            : shuffled.MaxBy(candidate => means.GetValueOrDefault(stage.Marshaller.Marshal(candidate), double.PositiveInfinity))!;
    }
}
