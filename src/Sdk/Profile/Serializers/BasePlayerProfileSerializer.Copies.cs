using System;
using System.Collections;
using System.Collections.Generic;

namespace Vandrel.KZ.Mediator;

public abstract partial class BasePlayerProfileSerializer
{
    public void LoadFromLocalProfile(IPlayerProfile destination, IPlayerProfile source) => Rewrite(destination, source, true);

    public void LoadFromServerProfile(IPlayerProfile destination, IPlayerProfile source) => Rewrite(destination, source, false);

    /// <summary>Nested objects are filled, not replaced: features hold on to them.</summary>
    protected void Rewrite(object? dist, object? src, bool rewriteCofferDontSaveFields, HashSet<object>? links = null)
    {
        links ??= new HashSet<object>(ReferenceEqualityComparer.Instance);
        if (dist == null || dist.GetType() != src?.GetType() || !links.Add(dist))
            return;
        foreach (var member in ProfileMember.Of(dist.GetType(), inherit: false))
        {
            if (member.StaysOnDevice && !rewriteCofferDontSaveFields)
                continue;
            var value = member.Read(src);
            if (member.Type.IsValueType || member.Type.IsAssignableTo(typeof(IEnumerable)) || IsValueLegitForSerialization(member.Type, value))
                member.Write(dist, value);
            else if (value != null)
                Rewrite(member.Read(dist) ?? Create(member, dist), value, rewriteCofferDontSaveFields, links);
        }
    }

    private static object? Create(ProfileMember member, object owner)
    {
        if (member.Type.IsAbstract || member.Type.GetConstructor(Type.EmptyTypes) is not { } constructor)
            return null;
        var created = constructor.Invoke(null);
        member.Write(owner, created);
        return created;
    }
}
