using System.Collections.Generic;
using System.Numerics;
using Engine;
using Raylib_cs;
using MouseButton = Engine.MouseButton;

namespace Desktop;

/// <summary>Reports to the world what mouse and keyboard have done since it last looked.</summary>
internal sealed class PlayerHands(World world)
{
    private static readonly (MouseButton Button, Raylib_cs.MouseButton Device)[] Buttons =
    [
        (MouseButton.Left, Raylib_cs.MouseButton.Left),
        (MouseButton.Right, Raylib_cs.MouseButton.Right),
        (MouseButton.Middle, Raylib_cs.MouseButton.Middle),
    ];

    private readonly List<KeyboardKey> heldKeys = [];
    private readonly bool[] heldButtons = new bool[3];
    private readonly QuickTap quickTap = new();
    private Vector2 pointer = new(float.NaN);

    public void Look()
    {
        LookAtMouse();
        LookAtKeys();
    }

    /// <summary>Whatever is held is let go elsewhere once the window has lost the focus, and nobody tells.</summary>
    public void LetGo()
    {
        foreach (var key in heldKeys)
            world.Input.Release(Keys.Of(key));
        heldKeys.Clear();
    }

    private void LookAtMouse()
    {
        var place = world.Screen.FromWindow(Raylib.GetMousePosition() * Window.PixelsPerUnit);
        if (place != pointer)
            world.Input.Move(pointer = place);
        foreach (var (button, device) in Buttons)
        {
            bool isHeld = Raylib.IsMouseButtonDown(device);
            if (isHeld == heldButtons[(int)button])
                continue;
            heldButtons[(int)button] = isHeld;
            if (isHeld)
                world.Input.Press(button);
            else
                world.Input.Release(button);
        }

        if (quickTap.Look())
        {
            world.Input.Press(MouseButton.Left);
            world.Input.Release(MouseButton.Left);
        }

        var notches = Raylib.GetMouseWheelMove();
        if (notches != 0)
            world.Input.Scroll(notches);
    }

    private void LookAtKeys()
    {
        for (var key = (KeyboardKey)Raylib.GetKeyPressed(); key != KeyboardKey.Null; key = (KeyboardKey)Raylib.GetKeyPressed())
        {
            if (Keys.Of(key) == Key.None)
                continue;
            world.Input.Press(Keys.Of(key));
            heldKeys.Add(key);
        }

        for (var i = heldKeys.Count - 1; i >= 0; i--)
        {
            if (!Raylib.IsKeyUp(heldKeys[i]))
                continue;
            world.Input.Release(Keys.Of(heldKeys[i]));
            heldKeys.RemoveAt(i);
        }

        for (var letter = Raylib.GetCharPressed(); letter != 0; letter = Raylib.GetCharPressed())
            world.Input.Type(char.ConvertFromUtf32(letter));
    }
}
