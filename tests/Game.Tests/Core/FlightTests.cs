using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using Engine;

namespace Game.Tests.Core;

public class FlightTests : GameTest
{
    private const float Frame = 0.1f;

    private readonly List<string> calls = [];
    private SceneObject bird;

    public FlightTests()
    {
        bird = new SceneObject("bird");
    }

    [Fact]
    public void AFlightShowsItsStartAndLandsExactlyThere()
    {
        Step(1, Frame);
        Run(bird.FlyTowards(new Vector3(4, 0, 0), 0.4f, 1, () => calls.Add("moved"), () => calls.Add("landed")));
        List<float> places = [bird.Transform.Position.X];
        for (var i = 0; i < 5; i++)
        {
            Step(1, Frame);
            places.Add(bird.Transform.Position.X);
        }

        Assert.Equal([0, 1, 2, 3, 4, 4], places.Select(place => MathF.Round(place, 3)));
        Assert.Equal("moved moved moved moved landed", string.Join(' ', calls));
        Assert.Equal(1, bird.SecondsForFlyTowardsAtSpeed(new Vector3(7, 4, 9), 5));
    }

    [Fact]
    public void WhatFliesToATargetFollowsItAndCallsOnceOnTheWay()
    {
        var target = new SceneObject("target").Transform;
        target.LocalScale = new Vector3(2);
        Run(bird.FlyTowardsAndScaleToTarget(target, 0.5f, timeToSendCustomCallback: 0.2f, finishCallback: Note("landed"), customTimeCallback: Note("near")));
        Step(3, Frame);
        Assert.Equal(["near"], calls);
        target.Position = new Vector3(0, 9, 0);
        Step(4, Frame);
        Assert.Equal((target.Position, target.LocalScale), (bird.Transform.Position, bird.Transform.LocalScale));
        Assert.Equal(["near", "landed"], calls);
    }

    [Fact]
    public void AFlightEndsWithWhatFlies()
    {
        Run(bird.FlyToAndDestroyInTime(Vector3.One, 0.2f, finishCallback: Note("landed")));
        Assert.True(VisualCloneChip.IsAnyActions());
        Step(4, Frame);
        Assert.True(bird == null);
        Assert.False(VisualCloneChip.IsAnyActions());

        bird = new SceneObject("bird");
        var flight = Run(bird.FlyTowards(Vector3.One, 0.2f, finishCallback: Note("landed again")));
        EngineObject.DestroyNow(bird);
        Step(2, Frame);
        Assert.False(flight.IsRunning);
        Assert.Equal(["landed"], calls);
    }

    [Fact]
    public void WorkOnAnotherThreadComesBackEvenWhenItFails()
    {
        CoroutineExecutor.Instance.AsyncAndContinue(
            () => throw new InvalidOperationException("too heavy"),
            () => calls.Add($"back {MainThread.IsCurrent}"));
        StepUntil(() => calls.Count > 0);
        Assert.Equal(["back True"], calls);
        Assert.Equal(["InvalidOperationException: too heavy"], TakeErrors());
    }

    [Fact]
    public void ATimerCanBeWoundUpAgain()
    {
        var timer = new WaitTimer(0.2f);
        Run(Waiting());
        Step(6, Frame);
        Assert.Equal("start 2 4", string.Join(' ', calls));

        IEnumerator<Wait> Waiting()
        {
            var start = Time.Frame;
            calls.Add("start");
            yield return timer;
            calls.Add($"{Time.Frame - start}");
            timer.Reset();
            yield return timer;
            calls.Add($"{Time.Frame - start}");
        }
    }

    private static Routine Run(IEnumerator<Wait> routine) => CoroutineExecutor.Instance.StartRoutine(routine);

    private Action Note(string call) => () => calls.Add(call);
}
