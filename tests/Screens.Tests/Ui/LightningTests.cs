using System.Linq;
using System.Numerics;
using Engine;

namespace Game.Tests.Ui;

public class LightningTests : GameTest
{
    private readonly LightningRenderer sky;

    public LightningTests() => sky = new SceneObject("Sky").AddComponent<LightningRenderer>();

    [Theory]
    [InlineData(4, 0.1f, 1 / 30f)]
    [InlineData(4, 2, 0.5f)]
    [InlineData(1, 0.4f, 0.4f)]
    [InlineData(0, 1, 0)]
    public void BoltsShareTheDurationOfTheirBurstDownToAVisibleMinimum(int count, float duration, float share)
    {
        new LightningBurst { boltCount = count, duration = duration, delay = 0.25f }.Strike(sky, Vector3.Zero, Vector3.UnitX);
        var bolts = sky.Bolts.ToList();
        Assert.Equal(count, bolts.Count);
        Assert.All(bolts, bolt => Assert.InRange(bolt.LifeTime / share, 0.8f, 1.2f));
        Assert.All(bolts.Index(), bolt => Assert.InRange(bolt.Item.Delay - 0.25f, share * 0.399f * bolt.Index, share * 1.201f * bolt.Index));
        if (count > 1)
            Assert.Equal(share, bolts[^2].LifeTime);
    }

    [Theory]
    [InlineData(true, false, 4, 0, 2)]
    [InlineData(false, true, 0, 2, 4)]
    [InlineData(false, false, 0, 0, 0)]
    public void SizzleBoltSpansItsBoxAndIsDestroyedAfterItsDuration(bool across, bool upright, float width, float height, float wander)
    {
        var sizzle = new SceneObject("Sizzle").AddComponent<SizzleRect>();
        sizzle.Transform.Position = new Vector3(7, 7, 0);
        (sizzle.boxWid, sizzle.boxHi, sizzle.zapSideToSide, sizzle.zapTopToBottom, sizzle.burst.boltCount) = (4, 2, across, upright, 1);
        sizzle.Setup(0.6f);
        sizzle.DoZapNow();
        var bolt = sky.Bolts.Single();
        var (way, middle) = (Vector3.Abs(bolt.End - bolt.Start), (bolt.Start + bolt.End) / 2);
        Assert.Equal((width, height), (across ? way.X : 0, upright ? way.Y : 0));
        Assert.InRange(Vector3.Distance(new Vector3(7, 7, 0), middle), 0, wander / 2);
        Step(35);
        Assert.False(sizzle == null);
        Step(5);
        Assert.True(sizzle == null);
    }

    [Fact]
    public void AShakenCameraComesBackToWhereItBegan()
    {
        var shake = new SceneObject("Camera").AddComponent<CameraShake>();
        (shake.duration, shake.yOffsetCurve) = (0.5f, new Curve(new CurveKey(0, 1), new CurveKey(1, 1)));
        shake.Transform.Position = new Vector3(1, 2, 0);
        Step();
        shake.StartShakeCamera(0);
        Step(10);
        Assert.Equal(new Vector3(1, 3, 0), shake.Transform.Position);
        shake.StartShakeCamera(0.1f);
        Step(10);
        Assert.Equal(new Vector3(1, 2, 0), shake.Transform.Position);
    }
}
