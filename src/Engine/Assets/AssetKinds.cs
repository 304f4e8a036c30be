using System;
using System.Collections.Generic;

namespace Engine;

/// <summary>The table of all kinds of asset: which type is made by which loader.</summary>
internal static class AssetKinds
{
    private static readonly IAssetLoader Templates = new TemplateLoader();

    private static readonly Dictionary<Type, IAssetLoader> Loaders = new()
    {
        [typeof(SceneObject)] = Templates,
        [typeof(DataAsset)] = new DataLoader(),
        [typeof(AnimationClip)] = new MemberLoader<AnimationClip>(".clip"),
        [typeof(AnimatorGraph)] = new MemberLoader<AnimatorGraph>(".machine"),
        [typeof(FileAsset)] = new FileLoader(),
    };

    /// <summary>Components are found on their templates, and so is whatever an interface stands for.</summary>
    public static IAssetLoader Of(Type type)
    {
        if (type.IsAssignableTo(typeof(Component)) || type.IsInterface)
            return Templates;
        for (var kind = type; kind != null; kind = kind.BaseType)
        {
            if (Loaders.TryGetValue(kind, out var loader))
                return loader;
        }

        throw new ArgumentException($"{type.Name} is no kind of asset.");
    }
}
