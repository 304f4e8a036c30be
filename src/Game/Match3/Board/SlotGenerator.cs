using System.Collections.Generic;
using Engine;

namespace Game;

/// <summary>Refills a column from its top.</summary>
public partial class SlotGenerator : Component
{
    public static readonly List<SlotGenerator> ActiveSlotGenerators = [];

    public Slot slot { get; private set; } = null!;

    protected override void OnCreated()
    {
        slot = GetComponent<Slot>()!;
        slot.generator = true;
    }

    protected override void OnEnabled() => ActiveSlotGenerators.Add(this);

    protected override void OnDisabled() => ActiveSlotGenerators.Remove(this);
}
