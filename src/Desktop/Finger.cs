using System.Collections.Generic;
using System.Numerics;
using Engine;

namespace Desktop;

/// <summary>Presses buttons in the player's place, so that a picture can show what comes after.</summary>
internal sealed class Finger : Component
{
    private const int FramesBefore = 10;
    private const int FramesBetween = 45;

    public void Press(IEnumerable<string> buttons) => StartRoutine(PressAll(buttons));

    private static IEnumerator<Wait> PressAll(IEnumerable<string> buttons)
    {
        var input = World.Current.Input;
        var due = (long)FramesBefore;
        foreach (var name in buttons)
        {
            yield return Wait.Until(() => Time.Frame >= due);
            due += FramesBetween;
            var found = Find.Object(name);
            if (found == null || found.Transform is not RectTransform button)
            {
                EngineLog.Error($"There is no button {name}.");
                continue;
            }

            var place = button.SceneObject.GetComponentInParent<Canvas>()!.Root.Camera!.WorldToScreen(button.Position);
            input.Move(new Vector2(place.X, place.Y));
            input.Press(MouseButton.Left);
            yield return Wait.Frame;
            input.Release(MouseButton.Left);
        }
    }
}
