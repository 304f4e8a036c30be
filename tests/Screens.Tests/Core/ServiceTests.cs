using System;
using Engine;

namespace Game.Tests.Core;

public class ServiceTests : GameTest
{
    [Fact]
    public void SecondServiceIsDestroyedAndTheFirstStaysInUse()
    {
        Assert.Throws<Exception>(() => Bell.Instance);
        var first = new SceneObject("first").AddComponent<Bell>();
        var second = new SceneObject("second").AddComponent<Bell>();
        Assert.Same(first, Bell.Instance);
        Step();
        Assert.True(second == null);
        Assert.Same(first, Bell.Instance);
        Assert.Equal(2, TakeErrors().Count);
        Assert.Throws<Exception>(Bell.ForceInitialize);
        World.Close();
        Assert.False(Bell.HasInstance());
    }

    [Fact]
    public void SingletonIsCreatedWhenMissingAndTwoInstancesAreAnError()
    {
        var made = Gate.Instance;
        Assert.Equal(typeof(Gate).FullName, made.Name);
        Assert.Single(TakeErrors());
        EngineObject.DestroyNow(made.SceneObject);
        Assert.False(Gate.HasInstance());

        var gates = new SceneObject("gates");
        gates.AddComponent<Gate>();
        gates.AddComponent<Gate>();
        EngineObject.DestroyNow(gates.AddComponent<Gate>());
        Assert.Throws<Exception>(() => Gate.Instance);
        Assert.Single(TakeErrors());
        Assert.True(Gate.HasInstance());
    }

    [Fact]
    public void ASingletonComesFromItsTemplate()
    {
        Write(("templates/Scripts/Tower.template", "object Tower\n  object Top\n    Vane\n"));
        Assert.Equal("/Tower/Top", Vane.Instance.Transform.GetPath());
    }

    [Prefab("Tower")]
    private sealed class Vane : MonoSingleton<Vane>;

    private sealed class Bell : MonoService<Bell>;

    private sealed class Gate : MonoSingleton<Gate>;
}
