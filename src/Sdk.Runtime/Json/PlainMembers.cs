using System;
using System.Reflection;
using Newtonsoft.Json.Serialization;

namespace Vandrel.KZ.Json;

/// <summary>
/// Creates objects and sets their members by plain reflection. The JSON library would compile code for each member, and the profile alone
/// has hundreds, which delayed the first frames of a new player.
/// </summary>
public sealed class PlainMembers : DefaultContractResolver
{
    public static PlainMembers Instance { get; } = new();

    protected override JsonContract CreateContract(Type objectType)
    {
        var contract = base.CreateContract(objectType);
        if (contract.DefaultCreator != null)
            contract.DefaultCreator = () => Activator.CreateInstance(contract.CreatedType, nonPublic: true)!;
        return contract;
    }

    protected override IValueProvider CreateMemberValueProvider(MemberInfo member) => new ReflectionValueProvider(member);
}
