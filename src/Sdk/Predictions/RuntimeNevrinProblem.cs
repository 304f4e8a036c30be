using System;
using Net.Vandrel.Services.Nevrin;

namespace Vandrel.KZ.Nevrin;

/// <summary>A problem of the list, and how far this player has come with it.</summary>
public sealed class RuntimeNevrinProblem(
    NevrinClientProblem problem, NevrinProblemSerializedData serializedData, Action requestSaveState, ProblemServices services)
{
    public NevrinClientProblem Problem { get; } = problem;

    public NevrinProblemSerializedData SerializedData { get; } = serializedData;

    public NevrinProblemStateMachine StateMachine { get; } = new(problem, serializedData, requestSaveState, services);
}
