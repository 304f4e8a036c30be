namespace Game;

/// <summary>The garden's stories. Levels earn scrolls, and scrolls pay for what happens next. This file has the service's life.</summary>
public sealed partial class TalesManager : MonoService<TalesManager>
{
}
