using Engine;

namespace Game;

/// <summary>The charm that a bracelet event collects in this level, whether or not the level asks for it.</summary>
public partial class SessionAssistant
{
    [Runtime]
    public static CollectionType CurrentBraceletCharmType { get; set; } = CollectionType.NONE;
}
