using Engine;

namespace Game;

/// <summary>The root of the game: it lives as long as the program and lends itself to routines that need a home.</summary>
public class Glimmerhold : MonoSingleton<Glimmerhold>
{
    protected override void OnCreated()
    {
        base.OnCreated();
        if (Transform.Parent == null)
            World.Current.Scenes.Persist(SceneObject);
    }
}
