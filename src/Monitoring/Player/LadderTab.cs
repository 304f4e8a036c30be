using Vandrel.KZ.Mediator.Ladders;

namespace Vandrel.KZ.Mediator.Monitoring;

/// <summary>All ladders, and what this device knows of the player's place in them.</summary>
public sealed class LadderTab(RectTransform root, SceneObjectsPool pool) : MonitoringTab(root, pool)
{
    public override void Open()
    {
        CreateText($"<color=#800080ff>Ladders: {KZBaseLadder.All.Count}</color>");
        foreach (var ladder in KZBaseLadder.All)
            Spawn<MonitoringLadderEntry>().SetLadder(ladder);
        Root.SceneObject.Active = true;
    }
}
