using System;
using System.Collections.Generic;
using Engine;
using Engine.Tests;

namespace Sdk.Tests;

/// <summary>A world with an object on which routines run, as the SDK has one in the game.</summary>
public abstract class SdkTest : WorldTest
{
    private readonly Runner runner;

    protected SdkTest() => runner = new SceneObject("Runner").AddComponent<Runner>();

    protected void Run(IEnumerator<Wait> steps) => runner.StartRoutine(steps);

    private sealed class Runner : Component;
}
