using System;
using System.Collections.Generic;
using System.IO;
using System.Numerics;
using Engine;

namespace Desktop.Tests;

[Collection(nameof(TestScreen))]
public sealed class WindowTests(TestScreen screen)
{
    [HandsOnFact]
    public void InputArrivesAndTheWindowClosesInOrder()
    {
        var diary = new List<string>();
        Host.Run(
            new Options { Size = (540, 960), DataFolder = Path.Combine(Path.GetTempPath(), "glimmerhold-window-tests") },
            () =>
            {
                var witness = new SceneObject("Witness").AddComponent<Witness>();
                witness.Diary = diary;
                witness.StartRoutine(witness.Play(screen.Hand!));
            });

        Assert.Equal(["click at <540, 960>", "typed g", "key Escape", "focus lost", "frame after that", "quit", "destroyed"], diary);
    }

    /// <summary>Writes down what it is told.</summary>
    private sealed class Witness : Component
    {
        private bool hasLostFocus;

        public List<string> Diary { get; set; } = [];

        public IEnumerator<Wait> Play(Hand hand)
        {
            yield return Wait.Seconds(0.2);
            hand.Click(270, 480);
            yield return Wait.Until(() => Input.WasReleased(MouseButton.Left));
            Diary.Add($"click at {Input.Pointer}");
            hand.Type("g");
            yield return Wait.Until(() => Input.Typed != "");
            Diary.Add($"typed {Input.Typed}");
            hand.Type("Escape");
            yield return Wait.Until(() => Input.WasPressed(Key.Escape));
            Diary.Add("key Escape");
            hand.CloseWindow();
        }

        protected override void OnFrame()
        {
            if (Time.RealNow > 10)
                World.Current.Quit();
            if (hasLostFocus)
                Diary.Add("frame after that");
        }

        protected override void OnFocus(bool hasFocus)
        {
            hasLostFocus = !hasFocus;
            Diary.Add(hasFocus ? "focus" : "focus lost");
        }

        protected override void OnQuit() => Diary.Add("quit");

        protected override void OnDestroyed() => Diary.Add("destroyed");
    }
}
