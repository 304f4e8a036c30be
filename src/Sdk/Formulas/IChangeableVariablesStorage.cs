using System;

namespace Vandrel.KZ.Bundles.Evaluator;

/// <summary>A storage that tells when a formula which reads it may come out differently.</summary>
public interface IChangeableVariablesStorage : IVariablesStorage
{
    event Action? OnVariablesChanged;
}
