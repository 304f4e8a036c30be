using System;

namespace Vandrel.KZ.Bundles.Evaluator;

/// <summary>A trait or variable was named that nobody has declared.</summary>
public sealed class FormulaVariableDoesNotExist(string name) : Exception($"Formula value \"{name}\" does not existed");
