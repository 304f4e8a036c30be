using System;
using Engine;
using Environment = Net.Vandrel.Pelican.Common.Environment;

namespace Vandrel.KZ.Mediator;

/// <summary>Which of the backend's sets of configuration is used. Players' builds use only the main set, which has the empty id.</summary>
public sealed class EnvironmentSpace
{
    public Guid GetSpace(Environment environment) => Guid.Empty;

    public void SetSpace(Guid space) => Preferences.Set("KZ_CurrentSpace", space.ToString());
}
