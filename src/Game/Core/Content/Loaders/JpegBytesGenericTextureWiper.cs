using SharedCore.FiniteStateMachine;

namespace Game;

/// <summary>Says when pictures that come and go within one screen are no longer needed: when the game moves on.</summary>
public sealed class JpegBytesGenericTextureWiper : Component
{
    public List<GuidReference> exiting = [];
    public List<GuidReference> entering = [];

    public event Action? TextureWipe;

    // The pictures that it is there for are those of hidden objects, so it listens while it is hidden itself.
    protected override void OnCreated() => this.Hear<State?, State, Transition>(Messages.StateTransitionBegun, OnTransition);

    private static bool Names(List<GuidReference> references, State? state) =>
        state != null && references.Exists(reference => reference.Id == state.Data.UniqueId);

    private void OnTransition(State? left, State entered, Transition transition)
    {
        if (Names(exiting, left) || Names(entering, entered))
            TextureWipe?.Invoke();
    }
}
