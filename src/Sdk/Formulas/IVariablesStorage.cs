using System.Diagnostics.CodeAnalysis;
using Vandrel.KZ.General;

namespace Vandrel.KZ.Bundles.Evaluator;

/// <summary>A group of variables that formulas can name, such as those of a flow or of the event being raised.</summary>
public interface IVariablesStorage
{
    string GetGroupName();

    /// <summary>A variable that is found may still have no value.</summary>
    bool TryGetVariable(string entry, [NotNullWhen(true)] out IGenericVariable? result);
}
