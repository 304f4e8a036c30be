namespace Game;

/// <summary>Passes buffs on to the listeners of their type.</summary>
public sealed class InstantBuffHandler(IBuffable client) : BuffHandlerBase(client)
{
    protected override void OnGetBuffDataResponse(BuffDataResponse response) => ListenersOf(response.BuffType)?.Invoke(response);
}
