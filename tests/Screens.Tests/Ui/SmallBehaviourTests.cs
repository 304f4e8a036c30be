using System;
using System.IO;
using System.Numerics;
using Engine;
using Rpc.Transport;
using Vandrel.KZ.TransportFactory;

namespace Game.Tests.Ui;

/// <summary>What designers can put on an object, and none of today's screens has.</summary>
public class SmallBehaviourTests : GameTest
{
    [Theory]
    [InlineData("InitMyRectPos\n  setThisRectPos 30 40\n  setY no", 30, 20)]
    [InlineData("CopyParentRect\n  childRect @.", 10, 200)]
    [InlineData("CopyParentRect\n  childRect @.\n  copyWid yes\n  copyHeight no", 100, 20)]
    [InlineData("SetRectCanvasOnce\n  setHeight yes\n  height 70\n  delayThenDoIt yes", 10, 70)]
    [InlineData("SetRectCanvasOnce\n  setLeft yes\n  setRight yes\n  leftRight -8 -4", 12, 20)]
    [InlineData("Canvas\nCopyImageBoundToCanvas\n  imageFrom @Frame\n  canvasTo @.", 100, 200)]
    public void ARectangleGetsItsSizeFromWhatLiesOnIt(string components, float width, float height)
    {
        var frame = Make(components);
        Step(5);
        Assert.Equal(new Vector2(width, height), ((RectTransform)frame.Transform.GetChild(0)).Rect.Size);
    }

    [Fact]
    public void OneValueFadesAllThatIsBelow()
    {
        var fader = Make("AlphaValueSetter\n  value 0.5\nobject Hidden\n  active no\n  Image").GetComponentInChildren<AlphaValueSetter>()!;
        var image = fader.GetComponentInChildren<Image>(includeInactive: true)!;
        Assert.Equal(0.5f, image.Color.A);
        fader.value = 0.25f;
        Step();
        Assert.Equal(new Color(1, 1, 1, 0.25f), image.Color);
        Assert.Same(image.SceneObject, UIUtil.GetGameObjectByPath(UIUtil.GetHierarchy(image.SceneObject)));
    }

    [Fact]
    public void HelpersOfTheServicesAreMadeOneInAFrameAndAGapIsPassedOver()
    {
        var helper = new SceneObject("Helper").AddComponent<SdkInitHelper>();
        helper.SdkTemplates = [new SceneObject("A"), null, new SceneObject("B")];
        Step();
        Assert.Equal(1, helper.Transform.ChildCount);
        Step(3);
        Assert.Equal((2, 1), (helper.Transform.ChildCount, TakeErrors().Count));
    }

    [Fact]
    public void EachFastSliderFillsAMaterialOfItsOwn()
    {
        var shared = new Material();
        var slider = Make("Image\nFastSlider\n  scaleBarLength 2").GetComponentInChildren<FastSlider>()!;
        slider.GetComponent<Image>()!.Material = shared;
        Step();
        slider.UpdateSliderPercent(130);
        Assert.Equal((2, 0), (slider.GetComponent<Image>()!.Material!.Get("_Fill").X, shared.Get("_Fill").X));
    }

    [Fact]
    public void APictureIsScaledDownAndFreedWhenItIsHidden()
    {
        var smaller = JpegImageLoader.ScaleTexture(new Texture(2, 1, [0, 10, 200, 255, 100, 30, 0, 255]), 1, 1);
        Assert.Equal([50, 20, 100, 255], smaller.Read());

        var loader = Make("Image\nJpegImageLoader").GetComponentInChildren<JpegImageLoader>()!;
        loader.SetTexture(smaller);
        Assert.Same(smaller, loader.GetComponent<Image>()!.Sprite!.Texture);
        loader.Enabled = false;
        Assert.True(smaller == null && loader.GetComponent<Image>()!.Sprite == null);
    }

    [Fact]
    public void TheRunningLogMarksEachLine()
    {
        var file = Path.Combine(World.Platform.DataFolder, "running.txt");
        Directory.CreateDirectory(World.Platform.DataFolder);
        Log.FOError("before there is a file");
        Log.Initialize(file);
        Log.FOWarning("{0} moves\nleft", 3);
        Log.FOMessage("");
        Log.Initialize("");
        Assert.Equal([": WARNING - 3 moves", ": WARNING - left", ": {Blank Message Written}"], Array.ConvertAll(File.ReadAllLines(file), line => line[10..]));
    }

    [Fact]
    public void TheAreaBelowAFunctionIsReadBetweenItsSteps()
    {
        var area = new IntegrateFunc(static x => x, 0, 1, 4);
        Assert.Equal((0.5f, 0.078125f, 0.5f), (area.Total, area.Evaluate(0.375f), area.Evaluate(9)));
    }

    [Fact]
    public void ALineThatIsCutOnPurposeSaysSo()
    {
        Exception? error = null;
        new RequestProcessorWrapper(new OfflineRequestProcessor()).ProcessRequest(null!, output => error = output.NetworkError);
        Assert.Equal("Offline test mode.", Assert.IsType<BadConnectionException>(error).Message);
    }

    private SceneObject Make(string components)
    {
        Write(("templates/Frame.template", $"""
            object Frame
              RectTransform
                size 100 200
              Image
              object Inner
                RectTransform
                  size 10 20
                {components.Replace("\n", "\n    ", StringComparison.Ordinal)}
            """));
        return EngineObject.Instantiate(Assets.Load<SceneObject>("Frame")!);
    }
}
