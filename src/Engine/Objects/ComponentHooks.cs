using System;
using System.Collections.Concurrent;
using System.Reflection;

namespace Engine;

/// <summary>Which hooks a component type overrides, so that the world never calls an empty one.</summary>
internal sealed class ComponentHooks
{
    private static readonly ConcurrentDictionary<Type, ComponentHooks> Known = new();

    private ComponentHooks(Type type)
    {
        Starts = Overrides(type, nameof(Component.OnStarted)) || Overrides(type, nameof(Component.OnStartedRoutine));
        Frame = Overrides(type, nameof(Component.OnFrame));
        Animate = Overrides(type, nameof(Component.OnAnimate));
        LateFrame = Overrides(type, nameof(Component.OnLateFrame));
        Application = Overrides(type, nameof(Component.OnFocus))
            || Overrides(type, nameof(Component.OnPause))
            || Overrides(type, nameof(Component.OnQuit));
        Hierarchy = Overrides(type, nameof(Component.OnParentChanged))
            || Overrides(type, nameof(Component.OnChildrenChanged));
    }

    public bool Starts { get; }

    public bool Frame { get; }

    public bool Animate { get; }

    public bool LateFrame { get; }

    public bool Application { get; }

    public bool Hierarchy { get; }

    public static ComponentHooks Of(Type type) => Known.GetOrAdd(type, t => new ComponentHooks(t));

    private static bool Overrides(Type type, string hook)
    {
        const BindingFlags instance = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;
        foreach (var method in type.GetMember(hook, MemberTypes.Method, instance))
        {
            var declared = (MethodInfo)method;
            if (declared.GetBaseDefinition().DeclaringType == typeof(Component))
                return declared.DeclaringType != typeof(Component);
        }

        return false;
    }
}
