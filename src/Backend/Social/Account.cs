using System;
using System.Linq;

namespace Backend.Social;

/// <param name="Portrait">The name of its picture.</param>
internal sealed record Account(string Id, string Name, string Portrait)
{
    public string FirstName => Name.Split(' ')[0];
}

/// <summary>An account that uses an app.</summary>
/// <param name="Permissions">What the app may do with it.</param>
internal sealed record Member(Account Account, Guid App, string[] Permissions)
{
    public string Id => Account.Id;

    public void Need(string permission)
    {
        if (!Permissions.Contains(permission))
            throw new GraphRefusal(GraphRefusal.MissingPermission, $"The account has not allowed {permission}.");
    }
}
