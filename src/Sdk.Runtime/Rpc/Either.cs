using System;
using Newtonsoft.Json;
using Rpc.Marshaller;

namespace Rpc;

/// <summary>
/// The two-sided answer of a backend call: a failure on the left or the wanted value on the right.
/// Operations that take two functions take the one for the right side first.
/// </summary>
[JsonConverter(typeof(Either_JsonNetConverter))]
public abstract class Either<L, R>
{
    private Either()
    {
    }

    public abstract Either<L, R2> Map<R2>(Func<R, R2> f);
    public abstract Either<L2, R2> BiMap<R2, L2>(Func<R, R2> g, Func<L, L2> f);
    public abstract T Fold<T>(Func<R, T> whenRight, Func<L, T> whenLeft);
    public abstract L GetOrElse(L l);
    public abstract L GetLeft();
    public abstract R GetOrElse(R a);
    public abstract R GetRight();
    public abstract bool IsLeft();
    public abstract bool IsRight();
    public abstract Either<R, L> Swap();
    public abstract Either<L, R> FilterOrElse(Func<R, bool> p, L zero);
    public abstract void Match(Action<R> whenRight, Action<L> whenLeft);

    public static explicit operator L(Either<L, R> either) => either.GetLeft();
    public static explicit operator R(Either<L, R> either) => either.GetRight();
    public static implicit operator Either<L, R>(L left) => new Left(left);
    public static implicit operator Either<L, R>(R right) => new Right(right);

    public sealed class Left(L value) : Either<L, R>
    {
        public L Value { get; } = value;

        public override Either<L, R2> Map<R2>(Func<R, R2> f) => new Either<L, R2>.Left(Value);
        public override Either<L2, R2> BiMap<R2, L2>(Func<R, R2> g, Func<L, L2> f) => new Either<L2, R2>.Left(f(Value));
        public override T Fold<T>(Func<R, T> whenRight, Func<L, T> whenLeft) => whenLeft(Value);
        public override L GetOrElse(L l) => Value;
        public override L GetLeft() => Value;
        public override R GetOrElse(R a) => a;
        public override R GetRight() => throw new InvalidCastException("Either is not in the Right state.");
        public override bool IsLeft() => true;
        public override bool IsRight() => false;
        public override Either<R, L> Swap() => new Either<R, L>.Right(Value);
        public override Either<L, R> FilterOrElse(Func<R, bool> p, L zero) => this;
        public override void Match(Action<R> whenRight, Action<L> whenLeft) => whenLeft(Value);
    }

    public sealed class Right(R value) : Either<L, R>
    {
        public R Value { get; } = value;

        public override Either<L, R2> Map<R2>(Func<R, R2> f) => new Either<L, R2>.Right(f(Value));
        public override Either<L2, R2> BiMap<R2, L2>(Func<R, R2> g, Func<L, L2> f) => new Either<L2, R2>.Right(g(Value));
        public override T Fold<T>(Func<R, T> whenRight, Func<L, T> whenLeft) => whenRight(Value);
        public override L GetOrElse(L l) => l;
        public override L GetLeft() => throw new InvalidCastException("Either is not in the Left state.");
        public override R GetOrElse(R a) => Value;
        public override R GetRight() => Value;
        public override bool IsLeft() => false;
        public override bool IsRight() => true;
        public override Either<R, L> Swap() => new Either<R, L>.Left(Value);
        public override Either<L, R> FilterOrElse(Func<R, bool> p, L zero) => p(Value) ? this : new Left(zero);
        public override void Match(Action<R> whenRight, Action<L> whenLeft) => whenRight(Value);
    }
}
