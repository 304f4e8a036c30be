using System;
using System.Collections.Generic;
using System.Linq;
using Engine;

namespace Game.Tests.Core;

public class BinderTests : GameTest
{
    private readonly SceneObject shop;

    public BinderTests()
    {
        Write(("templates/Tag.template", "object Tag\n"), ("templates/Shop.template", """
            object Shop
              RectTransform
              object Price
              object Shelf
                object Row
                  object Price
                    Text
                  object Buy
                    Button
            """));
        shop = EngineObject.Instantiate(Assets.Load<SceneObject>("Shop")!);
    }

    [Fact]
    public void BindFillsMarkedMembersFromTheObjectsBelow()
    {
        var bound = shop.AddComponent<Complete>();
        bound.BindNow();
        Assert.Equal((shop, "/Shop(Clone)/Shelf/Row/Price"), (bound.Own, bound.Price!.Transform.GetPath()));
        Assert.Equal(["Row", "Shelf"], bound.Parts!.Select(part => part.Name));
        Assert.Same(shop.FindDeep("Shelf")!.GetComponent<CanvasGroup>(), Assert.IsType<CanvasGroup>(bound.Added));
        Assert.Equal((null, null, null), (bound.NotAdded, bound.Optional, bound.TooMany));
        Assert.Equal(("/Shop(Clone)/Tag", false), (bound.Copy!.Transform.GetPath(), bound.Copy.Active));
        Assert.Equal(["Could not inject into TooMany Bind can only inject multiple linkages into a List<T>."], TakeErrors());

        shop.FindDeep("Buy")!.GetComponent<Button>()!.Click();
        Assert.Equal(1, bound.Bought);
    }

    [Fact]
    public void BindErrorListsTheObjectsThatExist()
    {
        var failure = Assert.Throws<Exception>(shop.FindDeep("Shelf")!.AddComponent<Wanting>().BindNow);
        Assert.Equal(
            "Could not inject linkage into Shelf for GameObject query : Row/\n==========================\nShelf\n  Row\n    Price\n    Buy",
            failure.Message);
        Assert.Single(TakeErrors());
    }

    private abstract class Buying : Component
    {
        public int Bought { get; private set; }

        [Bind("Buy")]
        private void Buy() => Bought++;
    }

    private sealed class Complete : Buying
    {
        [Bind]
        public SceneObject? Own = null;

        [Bind("Shelf/Price")]
        public Text? Price { get; private set; }

        [Bind("Shelf"), Bind("Row")]
        public SceneObject? TooMany { get; set; }

        [Bind("Shelf", 2), Bind("Row", 1)]
        public List<Transform>? Parts { get; set; }

        [Bind("Shelf")]
        public CanvasGroup? Added { get; set; }

        [Bind("Row", createIfMissing: false)]
        public CanvasGroup? NotAdded { get; set; }

        [Bind("Sale", allowNoneI: true)]
        public Text? Optional { get; set; }

        [Instantiate("Tag", show: false)]
        public SceneObject? Copy { get; set; }
    }

    private sealed class Wanting : Component
    {
        [Bind("Row/")]
        public SceneObject? Nameless { get; set; }
    }
}
