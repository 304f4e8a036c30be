using System;
using System.Reflection;
using Newtonsoft.Json.Serialization;

namespace Vandrel.KZ.Json;

/// <summary>
/// Makes objects and fills their members by plain reflection. The library would have code compiled for each member, and the profile
/// alone has hundreds: the first frames of a new player waited for that.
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
