namespace Vandrel.KZ.Mediator.Tallyhouse.Coupons;

/// <summary>A coupon cannot be claimed or bought.</summary>
public class CouponsException(string message) : TallyhouseException(message);

public sealed class BadCouponException() : CouponsException("Can't claim coupon. Bad coupon code.");

public sealed class NotEnoughItemsException() : CouponsException("Not enough items.");

public sealed class UnknownItemsException() : CouponsException("Unknown items failure.");
