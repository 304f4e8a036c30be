namespace Vandrel.KZ.Nevrin;

/// <summary>Asks the prediction service.</summary>
public interface INevrinPredictor
{
    string? GetLastNevrinPrediction();
}
