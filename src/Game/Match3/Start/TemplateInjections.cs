namespace Game;

/// <summary>What features want to show on a dialog. Each place takes one of them, the most urgent.</summary>
/// <param name="dialogName">For the log.</param>
internal sealed class TemplateInjections(string dialogName, IReadOnlyList<SceneObject> points)
{
    private readonly List<TemplateInjectionRequest> requests = [];

    /// <param name="priority">The lowest wins, and of equal ones the first.</param>
    /// <param name="callbackOnCreate">Gets the copy, if there is one.</param>
    public void Request(int injectionIndex, SceneObject template, int priority, Action<SceneObject>? callbackOnCreate)
    {
        if (injectionIndex < 0 || injectionIndex >= points.Count)
            Log.Error($"Cannot inject prefab into {dialogName}. No injection point for index {injectionIndex}");
        else
            requests.Add(new TemplateInjectionRequest(template, priority, injectionIndex, callbackOnCreate));
    }

    /// <summary>Puts the winners in the place of what was there, and forgets the others.</summary>
    public void Inject()
    {
        var winners = requests.GroupBy(static request => request.InjectionIndex)
            .Select(static rivals => rivals.MinBy(static request => request.Priority)).ToList();
        requests.Clear();
        for (var i = 0; i < points.Count; i++)
        {
            points[i].KillChildren();

            // An empty place would leave a gap in the dialog's layout.
            points[i].Active = winners.Exists(winner => winner.InjectionIndex == i);
        }

        foreach (var winner in winners)
        {
            var copy = EngineObject.Instantiate(winner.Template, points[winner.InjectionIndex].Transform);
            winner.Callback?.Invoke(copy);
        }
    }

    private readonly record struct TemplateInjectionRequest(SceneObject Template, int Priority, int InjectionIndex, Action<SceneObject>? Callback);
}
