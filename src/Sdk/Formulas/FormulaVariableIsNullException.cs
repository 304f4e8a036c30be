using System;

namespace Vandrel.KZ.Bundles.Evaluator;

/// <summary>A formula has read something that exists, but has no value yet.</summary>
public sealed class FormulaVariableIsNullException(string message) : ArgumentNullException(null, message);
