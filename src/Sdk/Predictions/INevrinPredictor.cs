using System;
using System.Collections.Generic;
using Net.Vandrel.Services.Nevrin;

namespace Vandrel.KZ.Nevrin;

/// <summary>Where predictions come from.</summary>
public interface INevrinPredictor
{
    /// <param name="onSuccess">Gets the values, and the question and its answer as one text.</param>
    void Predict(NevrinInternalID id, PredictInputs inputs, Action<List<PredictOutput>, string>? onSuccess, Action? onFail);

    /// <summary>That text of the last one, from this run or an earlier one.</summary>
    string? GetLastNevrinPrediction();
}
