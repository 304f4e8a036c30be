namespace Vandrel.KZ.Mediator.Monitoring;

/// <summary>The pages that the game adds to the panel.</summary>
public sealed class CustomTabsTab(RectTransform root, SceneObjectsPool pool, RectTransform tabsHeadersParent, MonitoringController monitoringController)
    : MonitoringTab(root, pool)
{
    private readonly List<PoolObject> spawnedTabObjects = [];
    private TabDefinition? activeTabDefinition;

    public override void Open()
    {
        Root.SceneObject.Active = true;
        var definitions = monitoringController.GetTabDefinitions().OrderBy(tab => tab.Order).ThenBy(tab => tab.SubOrder).ToList();
        tabsHeadersParent.SceneObject.Active = definitions.Count > 0;
        foreach (var definition in definitions)
            Spawn<TabHeader>().Init(definition.Name, () => ReloadTab(definition));
        if ((activeTabDefinition ?? definitions.FirstOrDefault()) is { } shown)
            ReloadTab(shown);
    }

    private void ReloadTab(TabDefinition tabDefinition)
    {
        ReturnExistingObjects();
        activeTabDefinition = tabDefinition;
        foreach (var itemDefinition in tabDefinition.Items)
        {
            var row = MakeRow(itemDefinition);
            row.Transform.SetAsLastSibling();
            spawnedTabObjects.Add(row);
        }
    }

    private PoolObject MakeRow(TabItemDefinition itemDefinition)
    {
        switch (itemDefinition)
        {
            case ITabPropertyDefinition property:
                var field = Pool.GetObject<TabProperty>()!;
                field.Init(property);
                return field;
            case TabButtonDefinition action:
                var button = Pool.GetObject<TabButton>()!;
                button.Init(action);
                return button;
            case TabDelimiterDefinition heading:
                var line = Pool.GetObject<TabDelimiter>()!;
                line.Init(heading.Text);
                return line;
            default:
                throw new ArgumentOutOfRangeException(nameof(itemDefinition));
        }
    }

    private void ReturnExistingObjects()
    {
        spawnedTabObjects.ForEach(Pool.ReturnObject);
        spawnedTabObjects.Clear();
    }
}
