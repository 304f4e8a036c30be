using System;
using System.Threading.Tasks;

namespace Engine;

/// <summary>A load that goes on in the background and ends on the main thread, in a later frame.</summary>
public sealed class LoadOperation<T> : IOperation
    where T : class
{
    private readonly Func<T?> finish;

    /// <param name="prepare">Runs on another thread; what it throws is left for the finish to find.</param>
    internal LoadOperation(Action prepare, Func<T?> finish)
    {
        this.finish = finish;
        var mainThread = World.Current.MainThread;
        Background.Watch(Task.Run(prepare).ContinueWith(_ => mainThread.Post(_ => Finish(), null), TaskScheduler.Default));
    }

    public bool IsDone { get; private set; }

    public float Progress => IsDone ? 1 : 0;

    /// <summary>Null while the load runs, and when there was nothing to load.</summary>
    public T? Result { get; private set; }

    private void Finish()
    {
        try
        {
            Result = finish();
        }
        catch (ContentException fault)
        {
            EngineLog.Error(fault.Message);
        }
        finally
        {
            IsDone = true;
        }
    }
}
