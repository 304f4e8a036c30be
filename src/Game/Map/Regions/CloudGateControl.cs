namespace Game;

/// <summary>Clouds over what the player has not seen yet. Its animator parts them in the state "Clear".</summary>
public sealed class CloudGateControl : Component
{
    private const string clearState = "Clear";

    [Required]
    private Animator _animator;

    [Content]
    private SceneObject? _clearGateParticlesPrefab;

    private SceneObject? _clearGateParticles;

    [Operation]
    public void CreateGateClearParticles()
    {
        if (_clearGateParticlesPrefab != null)
            _clearGateParticles = Transform.InstantiateChild(_clearGateParticlesPrefab);
    }

    public IEnumerator<Wait> ClearGateRoutine()
    {
        _animator.Play(clearState);
        while (IsActiveAndEnabled && _animator.isPlaying())
            yield return Wait.Frame;
        Destroy(_clearGateParticles);
    }
}
