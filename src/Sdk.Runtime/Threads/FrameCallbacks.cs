using System;
using System.Collections.Generic;
using System.Threading;
using Engine;
using Vandrel.KZ.Core.Persistence;

namespace Vandrel.KZ.Tools;

/// <summary>
/// Passes the frames, and what happens to the program, on to whoever in the SDK has no object of its own. One that fails
/// is reported, and the others still get their turn. Who joins from another thread is being built there, and hears nothing
/// before the SDK has started.
/// </summary>
public sealed class FrameCallbacks : Component
{
    private static readonly List<UpdateCallback> ApplicationUpdateActions = [];

    private static Action<bool>? focusChanged;
    private static Action? applicationQuit;

    private bool hasQuit;

    /// <param name="deltaTime">Game time since the last frame, in seconds.</param>
    public delegate void UpdateCallback(float deltaTime, DateTime reliableUtcTime);

    public static event UpdateCallback ApplicationUpdate
    {
        add => Change(() => ApplicationUpdateActions.Add(value));
        remove => Change(() => ApplicationUpdateActions.Remove(value));
    }

    public static event Action<bool>? PreFocusChanged;

    /// <summary>If the focus changes before a newcomer can hear of it, he is told as soon as he can.</summary>
    public static event Action<bool> FocusChanged
    {
        add
        {
            var hadFocus = World.IsRunning && World.Current.HasFocus;
            Change(() =>
            {
                focusChanged += value;
                if (World.Current.HasFocus != hadFocus)
                    value(!hadFocus);
            });
        }

        remove => Change(() => focusChanged -= value);
    }

    public static event Action ApplicationQuit
    {
        add => Change(() => applicationQuit += value);
        remove => Change(() => applicationQuit -= value);
    }

    /// <summary>The clock that callbacks are told. This machine's can be wrong.</summary>
    public static Func<DateTime> ReliableUtcTime { get; set; } = () => WallClock.UtcNow;

    public static int FrameCount { get; private set; }

    protected override void OnFrame()
    {
        if (ApplicationUpdateActions.Count > 0)
        {
            var (delta, now) = (Time.Delta, ReliableUtcTime());

            // Callbacks come and go meanwhile, so the end is looked up each time.
            for (var i = 0; i < ApplicationUpdateActions.Count; i++)
            {
                try
                {
                    ApplicationUpdateActions[i](delta, now);
                }
                catch (Exception exception)
                {
                    EngineLog.Exception(exception);
                }
            }
        }

        FrameCount++;
    }

    protected override void OnFocus(bool hasFocus)
    {
        Raise<Action<bool>>(PreFocusChanged, handler => handler(hasFocus));
        Raise<Action<bool>>(focusChanged, handler => handler(hasFocus));
    }

    protected override void OnQuit()
    {
        hasQuit = true;
        RaiseQuit();
    }

    /// <summary>Those who heard of the end after this object may have changed something that is still to be saved.</summary>
    protected override void OnDisabled()
    {
        if (hasQuit)
            RaiseQuit();
    }

    /// <summary>The world has ended, and with it everybody who listened.</summary>
    protected override void OnDestroyed()
    {
        ApplicationUpdateActions.Clear();
        PreFocusChanged = focusChanged = null;
        applicationQuit = null;
        FrameCount = 0;
    }

    private static void Change(Action change)
    {
        if (MainThreadDispatcher.IsMainThread)
            change();
        else if (World.IsRunning)
            MainThreadDispatcher.Enqueue(() => SafeCallbackAfterInit.Call(change));
    }

    /// <summary>Whoever joins because of the end hears of it too, and the last saves that anybody begins are waited for.</summary>
    private static void RaiseQuit()
    {
        var all = applicationQuit;
        while (Interlocked.Exchange(ref applicationQuit, null) is { } handlers)
            Raise(handlers, handler => handler());
        applicationQuit = all;
        SaveOrder.FinishAll();
    }

    private static void Raise<T>(T? handlers, Action<T> call) where T : Delegate
    {
        foreach (var handler in Delegate.EnumerateInvocationList(handlers))
        {
            try
            {
                call(handler);
            }
            catch (Exception exception)
            {
                EngineLog.Exception(exception);
            }
        }
    }
}
