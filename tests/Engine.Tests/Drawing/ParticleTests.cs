using System.Numerics;

namespace Engine.Tests.Drawing;

public sealed class ParticleTests : WorldTest
{
    [Fact]
    public void BurstParticlesMoveIndependentlyOfTheirSourceAndExpire()
    {
        var sparks = new SceneObject("Sparks").AddComponent<Particles>();
        (sparks.Burst, sparks.Duration, sparks.Life) = (10, 0.1f, new Vector2(0.4f, 0.5f));
        (sparks.Speed, sparks.Direction, sparks.Spread, sparks.Size) = (new Vector2(2), 0, 0, new Vector2(0.2f));

        Step();
        Assert.Equal(10, sparks.Count);
        sparks.Transform.LocalPosition = new Vector3(0, 50, 0);
        Step(15);
        Assert.Equal((10, false, true), (sparks.Count, sparks.IsPlaying, sparks.IsAlive));
        Assert.Equal(2 * 16 / 60f, sparks.Bounds.Center.X, 0.01f);
        Assert.Equal(0, sparks.Bounds.Center.Y, 0.01f);

        Step(20);
        Assert.False(sparks.IsAlive);
        sparks.Play();
        Step();
        Assert.Equal(50, sparks.Bounds.Center.Y, 0.01f);
    }

    [Fact]
    public void AStreamLastsUntilItIsStopped()
    {
        var petals = new SceneObject("Petals").AddComponent<Particles>();
        (petals.Rate, petals.Loops, petals.Duration, petals.Life) = (60, true, 0.25f, new Vector2(1));

        Step(150);
        Assert.InRange(petals.Count, 57, 61);
        petals.Stop();
        Step(30);
        Assert.InRange(petals.Count, 27, 31);
        petals.SceneObject.Active = false;
        Assert.False(petals.IsAlive);
    }

    [Fact]
    public void TrailIsAsLongAsTheDistanceMovedDuringItsLife()
    {
        var comet = new SceneObject("Comet").AddComponent<TrailRenderer>();
        (comet.Life, comet.StartWidth) = (0.5f, 0);
        for (var i = 0; i < 120; i++)
        {
            comet.Transform.LocalPosition += new Vector3(0.1f, 0, 0);
            Step();
        }

        Assert.InRange(comet.Bounds.Width, 2.8f, 3);
        Step(60);
        Assert.Equal(0, comet.Bounds.Width, 0.01f);
    }
}
