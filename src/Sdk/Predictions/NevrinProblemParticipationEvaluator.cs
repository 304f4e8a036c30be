using System.Collections.Generic;
using System.Linq;
using Vandrel.KZ.Bundles.Evaluator;
using Vandrel.KZ.Tools;

namespace Vandrel.KZ.Nevrin;

public interface INevrinProblemParticipationEvaluator
{
    /// <returns>Whether it was decided now. A decision stands as long as the problem is listed.</returns>
    bool CalculateParticipation(RuntimeNevrinProblem runtimeProblem, IEnumerable<RuntimeNevrinProblem> currentProblems);
}

/// <summary>Admits a share of the players whom a problem aims at. A flow serves one problem at a time.</summary>
public sealed class NevrinProblemParticipationEvaluator(FormulaCalculator formulaCalculator) : INevrinProblemParticipationEvaluator
{
    public bool CalculateParticipation(RuntimeNevrinProblem runtimeProblem, IEnumerable<RuntimeNevrinProblem> currentProblems)
    {
        var (problem, data) = (runtimeProblem.Problem, runtimeProblem.SerializedData);
        if (data.Participation != ProblemParticipationEnum.NotAvailable
            || currentProblems.Any(other => other.Problem.Flow.Id == problem.Flow.Id && other.SerializedData.Participation == ProblemParticipationEnum.Participate)
            || !formulaCalculator.EvaluatePredicateExpression(problem.General.Target))
            return false;
        data.Participation = RandomUtils.Double() < problem.General.Exposure ? ProblemParticipationEnum.Participate : ProblemParticipationEnum.NotParticipate;
        return true;
    }
}
