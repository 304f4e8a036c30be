namespace Game;

/// <summary>Scenes that come beside the open ones and go again. Ask for one by its name, and load it there.</summary>
public sealed class AsyncSceneLoadAssistant : MonoService<AsyncSceneLoadAssistant>
{
    private readonly Dictionary<string, LoadState> states = [];

    public enum Status
    {
        INACTIVE,
        LOADING,
        ACTIVE,
    }

    public LoadState this[string sceneName] =>
        states.TryGetValue(sceneName, out var state) ? state : states[sceneName] = new LoadState(this, sceneName);

    /// <summary>How far a scene is. Several may ask for it; it is loaded once, and all of them hear of it.</summary>
    public sealed class LoadState
    {
        private readonly AsyncSceneLoadAssistant owner;
        private Action? onLoadComplete;
        private bool setActiveOnLoad;
        private bool isLoading;
        private Scene? scene;

        internal LoadState(AsyncSceneLoadAssistant owner, string sceneName)
        {
            this.owner = owner;
            SceneName = sceneName;
        }

        public string SceneName { get; }

        /// <summary>From 0 to 1; it never falls while the scene loads.</summary>
        public ObservableValue<float> Progress { get; } = new();

        /// <summary>Somebody wants the scene, whether it is there yet or not.</summary>
        public bool Active { get; private set; }

        public bool Loaded => Active && scene != null;

        public Status Status => !Active ? Status.INACTIVE : Loaded ? Status.ACTIVE : Status.LOADING;

        /// <param name="setActive">Otherwise the scene waits, ready, for <see cref="AllowSetActive"/>.</param>
        public void Load(Action? onComplete = null, Action<float>? onProgress = null, bool setActive = true)
        {
            setActiveOnLoad = setActive;
            if (Loaded)
            {
                onComplete?.Invoke();
                return;
            }

            if (onProgress != null)
            {
                Progress.Connect(onProgress, callWithInitialValue: true);
                onLoadComplete += () => Progress.Disconnect(onProgress);
            }

            onLoadComplete += onComplete;
            Active = true;
            if (!isLoading)
                owner.StartRoutine(Loading());
        }

        /// <summary>Holds the game up until the scene is there. Nothing happens when it is on its way already.</summary>
        public void LoadSync()
        {
            if (Active)
                return;
            Active = true;
            if (!isLoading)
                Arrive(World.Current.Scenes.Load(SceneName));
        }

        public void AllowSetActive() => setActiveOnLoad = true;

        /// <summary>A scene on its way comes first, and goes at once.</summary>
        public void Unload()
        {
            Active = false;
            AllowSetActive();
            if (isLoading)
                return;
            if (scene != null)
                World.Current.Scenes.Unload(scene);
            scene = null;
            Progress.Value = 0;
        }

        private IEnumerator<Wait> Loading()
        {
            isLoading = true;
            var load = World.Current.Scenes.LoadAsync(SceneName);
            while (!load.IsDone)
            {
                load.AllowsActivation = setActiveOnLoad;
                if (load.Progress > Progress.Value)
                    Progress.Value = load.Progress;
                yield return Wait.Frame;
            }

            isLoading = false;
            Arrive(load.Scene);
        }

        private void Arrive(Scene? arrived)
        {
            scene = arrived;
            Progress.Value = 1;
            var complete = onLoadComplete;
            onLoadComplete = null;
            complete?.Invoke();

            // A scene that does not exist is not there either; the engine has said so. Somebody may have begun anew just now.
            if (!Active || (scene == null && !isLoading))
                Unload();
        }
    }
}
