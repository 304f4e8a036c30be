using System;
using Vandrel.KZ.Core;
using Vandrel.KZ.Core.Persistence;

namespace Vandrel.KZ.Mediator.Controller;

/// <summary>
/// A controller that keeps a state in a file of its own. It loads the state in its constructor and saves it after each
/// change.
/// </summary>
public abstract class ControllerWithSave<T> : BaseController where T : class
{
    private readonly PersistenceManager persistenceManager;

    /// <param name="serializeTypes">For states that hold objects by their base types.</param>
    /// <param name="backupPath">Where a copy of each good save goes.</param>
    protected ControllerWithSave(
        string dataFileName, bool encryptData = true, bool serializeTypes = false, string? backupPath = null, params Type[] injectedTypes)
        : base(injectedTypes) =>
        persistenceManager = new PersistenceManager(dataFileName, encryptData ? settings!.AppIdString : null, serializeTypes, backupPath);

    protected T? State { get; set; }

    protected FileLoadingResult Load(T? defval = null, bool isLoggingError = true, bool removeOnParsingFail = true) =>
        MeasureController.Measure($"{GetType().Name}.Load()", () =>
        {
            var outcome = persistenceManager.Load(defval, out var state, removeOnParsingFail, isLoggingError);
            State = state;
            return outcome;
        });

    protected FileLoadingResult LoadWithMigration(StateLoaderWithMigration stateLoaderWithMigration, T defval) =>
        MeasureController.Measure($"{GetType().Name}.LoadWithMigration()", () =>
        {
            var outcome = stateLoaderWithMigration.Load(defval, persistenceManager, out var state);
            State = state;
            return outcome;
        });

    protected virtual void Save()
    {
        MeasureController.MeasureStart($"{GetType().Name}.Save()");
        persistenceManager.Save(State);
        MeasureController.MeasureEnd($"{GetType().Name}.Save()");
    }

    /// <param name="state">A copy that nobody changes any more.</param>
    protected void AsyncSave(T state) => persistenceManager.AsyncSave(state);
}
