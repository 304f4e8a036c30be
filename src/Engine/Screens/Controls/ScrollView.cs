using System;
using System.Numerics;

namespace Engine;

/// <summary>What happens where the content ends.</summary>
public enum ScrollEnds
{
    /// <summary>It can be pulled a little further, and springs back.</summary>
    Elastic,

    /// <summary>It stops.</summary>
    Firm,

    /// <summary>It can leave the view.</summary>
    Open,
}

/// <summary>Moves a large content behind a small view with the finger, with the wheel and with bars.</summary>
public partial class ScrollView : Component, IDraggable, IScrollable
{
    private const float Still = 1e-10f;

    private RectTransform? viewport;
    private Vector2 velocity;
    private Vector2 pointerStart;
    private Vector2 contentStart;
    private Vector2 before;
    private Rect viewBefore;
    private Rect contentBefore;

    /// <summary>What moves, below the viewport.</summary>
    [Required]
    public RectTransform? Content { get; set; }

    /// <summary>None takes the view's own rectangle.</summary>
    public RectTransform? Viewport
    {
        get => viewport != null ? viewport : RectTransform;
        set => viewport = value;
    }

    public bool Horizontal { get; set; } = true;

    public bool Vertical { get; set; } = true;

    public ScrollEnds Ends { get; set; }

    /// <summary>How many seconds the content takes to spring back.</summary>
    public float Elasticity { get; set; } = 0.1f;

    /// <summary>The content goes on when the finger lets go.</summary>
    public bool Inertia { get; set; } = true;

    /// <summary>The part of the speed that is left after a second.</summary>
    public float Deceleration { get; set; } = 0.135f;

    /// <summary>How far a notch of the wheel goes.</summary>
    public float WheelStep { get; set; } = 90;

    /// <summary>Gets the new <see cref="Position"/>.</summary>
    public EventList<Vector2> OnChanged { get; } = new();

    /// <summary>Units a second.</summary>
    [Runtime]
    public Vector2 Velocity
    {
        get => velocity;
        set => velocity = value;
    }

    /// <summary>
    /// The finger holds the content. Who moves the content meanwhile sets it to false: the next move of the finger then
    /// begins anew from there.
    /// </summary>
    [Runtime]
    public bool IsDragging { get; set; }

    /// <summary>From 0, 0 at the lower left end to 1, 1.</summary>
    [Runtime]
    public Vector2 Position
    {
        get => new(PositionOn(Axis.Horizontal), PositionOn(Axis.Vertical));
        set
        {
            SetPosition(value.X, Axis.Horizontal);
            SetPosition(value.Y, Axis.Vertical);
        }
    }

    /// <summary>1 at the top, 0 at the bottom.</summary>
    [Runtime]
    public float VerticalPosition
    {
        get => PositionOn(Axis.Vertical);
        set => SetPosition(value, Axis.Vertical);
    }

    /// <summary>0 at the left, 1 at the right.</summary>
    [Runtime]
    public float HorizontalPosition
    {
        get => PositionOn(Axis.Horizontal);
        set => SetPosition(value, Axis.Horizontal);
    }

    public void StopMoving() => velocity = Vector2.Zero;

    /// <summary>Moves the content so that the rectangle, somewhere in it, is seen as a whole, if it fits.</summary>
    public void Reveal(RectTransform target)
    {
        Layout.RunNow();
        if (Content == null)
            return;
        var view = Viewport!.Rect;
        var seen = BoxIn(target);
        var move = Vector2.Max(Vector2.Zero, view.Min - seen.Min);
        move += Vector2.Min(Vector2.Zero, view.Max - Vector2.Max(seen.Max, view.Min + seen.Size));
        velocity = Vector2.Zero;
        MoveContent(Content.AnchoredPosition + move);
    }

    public virtual void OnDragPrepared(PointerEvent pointer)
    {
        if (pointer.Button == MouseButton.Left)
            velocity = Vector2.Zero;
    }

    public virtual void OnDragBegin(PointerEvent pointer)
    {
        if (pointer.Button != MouseButton.Left || Content == null)
            return;
        pointerStart = pointer.PositionIn(Viewport!);
        contentStart = Content.AnchoredPosition;
        IsDragging = true;
    }

    public virtual void OnDrag(PointerEvent pointer)
    {
        if (pointer.Button != MouseButton.Left || Content == null)
            return;
        if (!IsDragging)
            OnDragBegin(pointer);
        var place = contentStart + pointer.PositionIn(Viewport!) - pointerStart;
        var beyond = BeyondEnds(place - Content.AnchoredPosition);
        place += beyond;
        if (Ends == ScrollEnds.Elastic)
            place -= new Vector2(Stretch(beyond.X, Viewport!.Rect.Width), Stretch(beyond.Y, Viewport!.Rect.Height));
        MoveContent(place);
    }

    public virtual void OnDragEnd(PointerEvent pointer)
    {
        if (pointer.Button == MouseButton.Left)
            IsDragging = false;
    }

    public virtual void OnScroll(PointerEvent pointer)
    {
        if (Content == null)
            return;
        var step = -pointer.Wheel * WheelStep;
        var place = Content.AnchoredPosition + (Vertical ? new Vector2(0, step) : new Vector2(-step, 0));
        if (Ends != ScrollEnds.Open)
            place += BeyondEnds(place - Content.AnchoredPosition);
        velocity = Vector2.Zero;
        MoveContent(place);
    }

    protected internal override void OnDisabled()
    {
        velocity = Vector2.Zero;
        IsDragging = false;
        Listen(null, null);
    }

    protected internal override void OnLateFrame()
    {
        if (Content == null)
            return;
        Layout.RunNow();
        var elapsed = Time.UnscaledDelta;
        var beyond = BeyondEnds(Vector2.Zero);
        if (!IsDragging && (beyond.LengthSquared() > Still || velocity.LengthSquared() > Still))
            Glide(beyond, elapsed);
        if (IsDragging && Inertia && elapsed > 0)
            velocity = Vector2.Lerp(velocity, (Content.AnchoredPosition - before) / elapsed, Math.Min(1, elapsed * 10));

        UpdateBars();
        var (view, content) = (Viewport!.Rect, ContentBox());
        if (view == viewBefore && content == contentBefore && before == Content.AnchoredPosition)
            return;
        (viewBefore, contentBefore, before) = (view, content, Content.AnchoredPosition);
        OnChanged.Invoke(Position);
    }

    /// <summary>Every move of the content goes through here.</summary>
    protected virtual void MoveContent(Vector2 place)
    {
        var present = Content!.AnchoredPosition;
        if (!Horizontal)
            place.X = present.X;
        if (!Vertical)
            place.Y = present.Y;
        if (Vector2.DistanceSquared(place, present) > Still)
            Content.AnchoredPosition = place;
    }

    protected virtual void SetPosition(float value, Axis axis)
    {
        Layout.RunNow();
        if (Content == null)
            return;
        var (view, content) = (Viewport!.Rect, ContentBox());
        var i = (int)axis;
        var move = view.Min[i] - (value * (content.Size[i] - view.Size[i])) - content.Min[i];
        if (MathF.Abs(move) <= 0.01f)
            return;
        var place = Content.AnchoredPosition;
        place[i] += move;
        velocity[i] = 0;
        Content.AnchoredPosition = place;
    }

    /// <summary>How much a pull beyond the end gives way: the further, the harder.</summary>
    private static float Stretch(float beyond, float view) =>
        (1 - (1 / ((MathF.Abs(beyond) * 0.55f / Math.Max(1, view)) + 1))) * view * MathF.Sign(beyond);

    private void Glide(Vector2 beyond, float elapsed)
    {
        var place = Content!.AnchoredPosition;
        for (var axis = 0; axis < 2; axis++)
        {
            if (Ends == ScrollEnds.Elastic && beyond[axis] != 0)
            {
                var speed = velocity[axis];
                place[axis] = Spring(place[axis], place[axis] + beyond[axis], ref speed, Elasticity, elapsed);
                velocity[axis] = MathF.Abs(speed) < 1 ? 0 : speed;
            }
            else if (Inertia)
            {
                var speed = velocity[axis] * MathF.Pow(Deceleration, elapsed);
                velocity[axis] = MathF.Abs(speed) < 1 ? 0 : speed;
                place[axis] += velocity[axis] * elapsed;
            }
            else
            {
                velocity[axis] = 0;
            }
        }

        if (velocity == Vector2.Zero)
            return;
        if (Ends == ScrollEnds.Firm)
            place += BeyondEnds(place - Content.AnchoredPosition);
        MoveContent(place);
    }

    /// <summary>A step of a spring that never swings over.</summary>
    private static float Spring(float from, float to, ref float speed, float time, float elapsed)
    {
        var pull = 2 / Math.Max(0.0001f, time);
        var x = pull * elapsed;
        var fade = 1 / (1 + x + (0.48f * x * x) + (0.235f * x * x * x));
        var change = from - to;
        var drift = (speed + (pull * change)) * elapsed;
        speed = (speed - (pull * drift)) * fade;
        var result = to + ((change + drift) * fade);
        if (to > from != result > to)
            return result;
        speed = 0;
        return to;
    }

    private float PositionOn(Axis axis)
    {
        if (Content == null)
            return 0;
        var (view, content) = (Viewport!.Rect, ContentBox());
        var i = (int)axis;
        var hidden = content.Size[i] - view.Size[i];
        return hidden > 0 ? (view.Min[i] - content.Min[i]) / hidden : view.Min[i] > content.Min[i] ? 1 : 0;
    }

    /// <summary>What brings the content, moved by so much, back to the view's edges.</summary>
    private Vector2 BeyondEnds(Vector2 move)
    {
        if (Ends == ScrollEnds.Open)
            return Vector2.Zero;
        var (view, content) = (Viewport!.Rect, ContentBox());
        var (min, max) = (content.Min + move, content.Max + move);
        var x = !Horizontal ? 0 : view.X < min.X ? view.X - min.X : view.Right > max.X ? view.Right - max.X : 0;
        var y = !Vertical ? 0 : view.Top > max.Y ? view.Top - max.Y : view.Y < min.Y ? view.Y - min.Y : 0;
        return new Vector2(x, y);
    }

    /// <summary>The content as the view sees it. Small content counts as large as the view, and stands by its pivot.</summary>
    private Rect ContentBox()
    {
        var box = BoxIn(Content!);
        var view = Viewport!.Rect;
        var missing = Vector2.Max(Vector2.Zero, view.Size - box.Size);
        return Rect.Between(box.Min - (missing * Content!.Pivot), box.Max + (missing * (Vector2.One - Content.Pivot)));
    }

    private Rect BoxIn(RectTransform rect)
    {
        var toView = rect.LocalToWorld * Viewport!.WorldToLocal;
        var area = rect.Rect;
        Span<Vector2> corners = [area.Min, new Vector2(area.X, area.Top), area.Max, new Vector2(area.Right, area.Y)];
        var (min, max) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        foreach (var corner in corners)
        {
            var seen = Vector2.Transform(corner, toView);
            (min, max) = (Vector2.Min(min, seen), Vector2.Max(max, seen));
        }

        return Rect.Between(min, max);
    }
}
