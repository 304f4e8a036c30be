namespace Vandrel.KZ.Mediator.Controller;

/// <summary>What a controller keeps between runs.</summary>
public abstract class BaseControllerState
{
    public int Version { get; set; }
}
