namespace Vandrel.KZ.Mediator.Monitoring;

/// <summary>Which game this is, and which player.</summary>
public sealed class GeneralTab(RectTransform root, SceneObjectsPool pool) : MonitoringTab(root, pool)
{
    public override void Open()
    {
        Spawn<GeneralPropertiesDelimiter>().Init("Application");
        Add("Application ID", $"{KZApi.AppId}");
        Add("Portal Application ID", $"{KZApi.PortalAppId}");
        Add("Application Version", World.Current.Platform.Version);
        Add("Engine Version", typeof(World).Assembly.GetName().Version!.ToString(3));
        Spawn<GeneralPropertiesDelimiter>().Init("User");
        Add("User ID", $"{KZApi.UserId}");
        Add("Device ID", KZApi.DeviceId);
        Spawn<GeneralPropertiesDelimiter>().Init("SDK");
        Add("SDK Version", KZApi.SdkVersion);
        Root.SceneObject.Active = true;
    }

    private void Add(string name, string? value) => Spawn<GeneralProperty>().Init(name, value);
}
