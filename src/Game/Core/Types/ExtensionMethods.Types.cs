using System.Reflection;

namespace Game;

/// <summary>Objects whose type is known only while the game runs. Too slow for every frame.</summary>
public static partial class ExtensionMethods
{
    /// <summary>Takes over every field; what they refer to is shared. A component stays on its own object.</summary>
    public static T CopyValues<T>(this T copyInto, T other) where T : class
    {
        if (copyInto is Component component)
        {
            if (!component.CopyFrom((Component)(object)other))
                throw new ArgumentException($"{other} is of another type than {copyInto}.", nameof(other));
            return copyInto;
        }

        foreach (var field in copyInto.GetType().GetAllMembers(BindingFlags.Instance).OfType<FieldInfo>())
            field.SetValue(copyInto, field.GetValue(other));
        return copyInto;
    }

    /// <param name="propName">A public field, which must exist.</param>
    public static object? GetMemberByName(this object? src, string propName) =>
        src == null ? null : (src.GetType().GetField(propName) ?? throw new MissingFieldException(src.GetType().Name, propName)).GetValue(src);

    public static Type[] DerivedTypes<T>(bool includeRootType = true, bool includeAbstractTypes = false) =>
    [
        .. AppDomain.CurrentDomain.GetAssemblies().SelectMany(ReflectionExtensions.GetLoadableTypes).Where(type =>
            type.IsAssignableTo(typeof(T)) && (includeRootType || type != typeof(T)) && (includeAbstractTypes || !type.IsAbstract)),
    ];
}
