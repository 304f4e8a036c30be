using System;
using Vandrel.KZ.Tools;

namespace Vandrel.KZ.Mediator.Controller;

/// <summary>However often it is told to save, the state is written once: in the next frame, or before the program rests or ends.</summary>
public abstract class ControllerWithDeferredSave<T> : ControllerWithSave<T> where T : class
{
    private bool needSave;

    protected ControllerWithDeferredSave(
        string dataFileName, bool encryptData = true, bool serializeTypes = false, string? backupPath = null, params Type[] injectedTypes)
        : base(dataFileName, encryptData, serializeTypes, backupPath, injectedTypes)
    {
        FrameCallbacks.ApplicationUpdate += (_, _) => FlushIfNeeded();
        FrameCallbacks.FocusChanged += hasFocus =>
        {
            if (!hasFocus)
                FlushIfNeeded();
        };
        FrameCallbacks.ApplicationQuit += FlushIfNeeded;
    }

    protected sealed override void Save() => needSave = true;

    protected void Flush()
    {
        ActionBeforeSave();
        base.Save();
        needSave = false;
    }

    /// <summary>The last chance to bring the state up to date.</summary>
    protected virtual void ActionBeforeSave() { }

    private void FlushIfNeeded()
    {
        if (needSave)
            Flush();
    }
}
