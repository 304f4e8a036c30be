using Net.Vandrel.Pelican.Common;
using Vandrel.KZ.Bundles.Evaluator;

namespace Vandrel.KZ.Bundles;

/// <summary>A condition that stands in the configuration, ready to be asked.</summary>
public sealed class FormulaEvaluator(Formula formula, FormulaCalculator formulaCalculator)
{
    public bool Evaluate() => formulaCalculator.EvaluatePredicateExpression(formula);
}
