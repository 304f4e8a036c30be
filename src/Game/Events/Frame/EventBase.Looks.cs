namespace Game;

public sealed partial class LimitedTimeEventAssistant
{
    // How an event shows itself: its bundle, its icon on the map, its reminders.
    public abstract partial class EventBase
    {
        /// <summary>False while its bundle is on the way, and when that did not come.</summary>
        public bool DependenciesLoaded { get; set; } = true;

        public NotificationCollection? Notifications { get; set; }

        public virtual string AssetBundleRootPath => "asset_bundle";

        public virtual string AssetBundleBinaryName => "clientversion_7_assetbundle";

        public bool UsesAssetBundle => !isStaged && GameEvent.TryGetNode(AssetBundleRootPath, out _);

        public virtual bool RequiresRegionNode => false;

        public int RegionNodeId => isStaged ? -1 : Setting("region_node_id");

        public bool HasRegionNode => RegionManager.IsInit && RegionManager.Instance.EventHasNode(this);

        public bool CheckRegionNodeCondition() => !RequiresRegionNode || HasRegionNode;

        /// <param name="failCallback">There is nothing to load. Of a download that fails nobody hears: the event stays inactive.</param>
        public void InitializeAssetBundle(Action<AssetBundle>? successCallback, Action? failCallback = null)
        {
            if (IsEnabled && !HasExpired && UsesAssetBundle)
            {
                var platform = RegionManager.GetAssetBundlePlatform();
                var path = $"{AssetBundleRootPath}.{platform}";
                if (GameEvent.TryGetNode(path, out var group))
                {
                    LoadAssetBundle(group, successCallback);
                    return;
                }

                Log.Error($"GameEvent {Id} is missing its asset bundle for {platform} at path {path}");
            }

            failCallback?.Invoke();
        }

        public void OnRegionNodeIconRequested()
        {
            if (!CheckIsActiveBaseConditionsForDisplay() || !RequiresRegionNode || !BaseIsStarted || !IsDisplayLevelMet || IsEventCompleted())
                LeaveRegionNode();
            else if (LoadRegionNodeIcon() is SceneObject icon)
                RegionNodeSystem.SubmitIconRequest(new RegionNodeSystem.RegionNodeIconRequest(RegionNodeId, this, icon, RegionNodeIconOnClick()));
        }

        public virtual void OnRegionNodeIconInserted()
        {
        }

        /// <summary>None for an icon that sees to its button itself.</summary>
        public virtual Action? RegionNodeIconOnClick() => null;

        /// <param name="bundledNotifications">Those of its kind, for an event that has none of its own.</param>
        public virtual void ScheduleNotifications(NotificationCollection? bundledNotifications)
        {
            Log.Message("EventBase: Schedule Notifications for " + GetEventType());
            if (Notifications == null)
                Notifications = bundledNotifications;
            if (LocalNotificationManager.IsInit)
                LocalNotificationManager.ScheduleEventNotifications(GetEventType(), EndDate, Notifications);
            else if (HasInstance())
                Instance.StartRoutine(WaitToScheduleNotifications());
        }

        private IEnumerator<Wait> WaitToScheduleNotifications()
        {
            Log.Message("EventBase: Wait for Schedule Notifications for " + GetEventType());
            while (!LocalNotificationManager.IsInit)
                yield return Wait.Frame;
            Log.Message($"EventBase: Waiting for Schedule Notifications for {GetEventType()}is done.");
            LocalNotificationManager.ScheduleEventNotifications(GetEventType(), EndDate, Notifications);
        }

        private void LoadAssetBundle(KZConfigGroup group, Action<AssetBundle>? successCallback)
        {
            var isLate = false;
            DependenciesLoaded = false;
            ContentAssistant.main!.LoadAndDownloadAssetBundleFromKz(
                group, AssetBundleBinaryName, Arrive, () => Log.Error($"GameEvent {Id} failed to load its asset bundle"));
            isLate = true;

            void Arrive(AssetBundle bundle)
            {
                successCallback?.Invoke(bundle);
                DependenciesLoaded = true;

                // The map has handed out its nodes without this event.
                if (isLate && RequiresRegionNode)
                    EventsParsed.Broadcast();
            }
        }

        private SceneObject? LoadRegionNodeIcon()
        {
            if (GetGeneralEventData(GetEventType()) is not GeneralGameEventData data)
            {
                Log.Error($"Event {Id} is missing its GeneralGameEventData");
                return null;
            }

            var icon = ContentAssistant.main!.LoadResource<SceneObject>(
                data.RegionNodeIcon, () => Log.Error($"Event {GetEventType()} failed to load its RegionNodeIcon"));
            if (icon == null)
                Log.Error($"Event {GetEventType()} is missing its RegionNodeIcon");
            return icon;
        }

        private void LeaveRegionNode()
        {
            if (HasRegionNode)
                RegionNodeSystem.RemoveRegionNodeIcon(RegionNodeId);
        }
    }
}
