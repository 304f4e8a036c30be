namespace Game;

/// <summary>The next reward on the screen of an event: an icon for each of its goods.</summary>
internal sealed class RewardIcons
{
    private readonly List<GenericRewardItem> icons = [];

    public void Show(List<RewardData>? rewards, GenericRewardItem? template, Transform parent)
    {
        if (rewards == null || template == null)
        {
            Log.Error(template == null ? "Can't instantiate reward icon prefab" : "_currentReward == null");
            return;
        }

        foreach (var reward in rewards)
        {
            var icon = EngineObject.Instantiate(template, parent);
            icon.SetItem(reward);
            icon.SetActive(true);
            icons.Add(icon);
        }
    }

    public void Remove()
    {
        foreach (var icon in icons.FindAll(static icon => icon != null))
            EngineObject.Destroy(icon.SceneObject);
        icons.Clear();
    }
}
