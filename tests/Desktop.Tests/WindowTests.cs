using System;
using System.Collections.Generic;
using System.IO;
using Engine;

namespace Desktop.Tests;

[Collection(nameof(TestScreen))]
public sealed class WindowTests(TestScreen screen)
{
    [HandsOnFact]
    public void TheProgramTakesAClickPlaysAClipAndClosesInOrder()
    {
        var diary = new List<string>();
        var options = new Options
        {
            Size = (540, 960),
            Template = "ui/GoButton",
            DataFolder = Path.Combine(Path.GetTempPath(), "glimmerhold-window-tests"),
        };
        Host.Run(options, () =>
        {
            FirstScene.Open(options);
            var player = new SceneObject("Player").AddComponent<Player>();
            player.Diary = diary;
            player.StartRoutine(player.Play(screen.Hand!));
        });

        Assert.Equal(
            ["clicked", "clip ended at 1.00", "typed g", "key Escape", "focus lost", "frame after that", "quit", "destroyed"],
            diary);
    }

    /// <summary>Uses the program and writes down what it is told.</summary>
    private sealed class Player : Component
    {
        private bool hasLostFocus;

        public List<string> Diary { get; set; } = [];

        public IEnumerator<Wait> Play(Hand hand)
        {
            var clip = new AnimationClip { Name = "grow", Length = 0.1f };
            clip.Events.Add(new ClipEvent(0.1f, nameof(Note)));
            clip.Tracks.Add(new ClipTrack { Member = "LocalPosition", Keys = { new ClipKey(0, default), new ClipKey(0.1f, new(1, 0, 0, 0)) } });
            var animation = SceneObject.AddComponent<ClipPlayer>();
            animation.AddClip(clip);
            Find.First<Button>()!.OnClick.AddListener(() =>
            {
                Diary.Add("clicked");
                animation.Play("grow");
            });

            yield return Wait.Seconds(0.2);
            hand.Click(270, 480);
            yield return Wait.Until(() => animation.IsPlaying);
            yield return Wait.While(() => animation.IsPlaying);
            hand.Type("g");
            yield return Wait.Until(() => Input.Typed != "");
            Diary.Add($"typed {Input.Typed}");
            hand.Type("Escape");
            yield return Wait.Until(() => Input.WasPressed(Key.Escape));
            Diary.Add("key Escape");
            hand.CloseWindow();
        }

        public void Note() => Diary.Add(FormattableString.Invariant($"clip ended at {Transform.LocalPosition.X:0.00}"));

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
