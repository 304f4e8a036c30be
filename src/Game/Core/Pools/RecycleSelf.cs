namespace Game;

/// <summary>Lets the end of an animation, or a button, give the object back.</summary>
public class RecycleSelf : Component
{
    [Operation] public void RecycleThisGameobject() => SceneObject.Recycle();
}
