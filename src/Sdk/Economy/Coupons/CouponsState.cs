using System.Collections.Generic;
using Net.Vandrel.Services.Tallyhouse;
using Newtonsoft.Json;
using Vandrel.KZ.Mediator.Controller;

namespace Vandrel.KZ.Mediator.Tallyhouse.Coupons;

/// <summary>The player's coupons, as the ledger last said.</summary>
public sealed class CouponsState : BaseControllerState
{
    [JsonProperty(Order = 1)]
    public List<TargetedCoupon> Unclaimed { get; set; } = [];

    [JsonProperty(Order = 2, ItemConverterType = typeof(IdentifiedCoupon_JsonNetConverter))]
    public List<IdentifiedCoupon> Claimed { get; set; } = [];
}
