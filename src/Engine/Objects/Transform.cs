using System;
using System.Collections.Generic;
using System.Numerics;

namespace Engine;

/// <summary>
/// Where an object stands, relative to its parent. Siblings are drawn in their order, later ones on top.
/// World values are computed when somebody asks and kept until something above moves.
/// </summary>
public class Transform : Component
{
    private readonly List<Transform> children = [];
    private Transform? parent;
    private Vector3 localPosition;
    private Quaternion localRotation = Quaternion.Identity;
    private Vector3 localScale = Vector3.One;
    private float squeeze = 1;
    private Matrix4x4 localToWorld = Matrix4x4.Identity;

    // While a node is marked, everything below it is marked too; marking can therefore stop at the first marked node.
    private bool isOutdated = true;
    private uint version;

    [Runtime]
    public Transform? Parent
    {
        get => parent;
        set => SetParent(value);
    }

    public ChildList Children => new(children);

    public int ChildCount => children.Count;

    [ContentName("position")]
    public Vector3 LocalPosition
    {
        get => localPosition;
        set
        {
            if (localPosition == value)
                return;
            localPosition = value;
            Outdate();
            OnLocalPositionSet();
        }
    }

    [ContentName("rotation")]
    public Quaternion LocalRotation
    {
        get => localRotation;
        set
        {
            localRotation = value;
            Outdate();
        }
    }

    [ContentName("scale")]
    public Vector3 LocalScale
    {
        get => localScale;
        set
        {
            if (localScale == value)
                return;
            localScale = value;
            Outdate();
        }
    }

    /// <summary>Turn around the axis that points at the viewer, in degrees, counter-clockwise.</summary>
    [ContentName("angle")]
    public float LocalAngle
    {
        get => 2 * MathF.Atan2(localRotation.Z, localRotation.W) * (180 / MathF.PI);
        set => LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, value * (MathF.PI / 180));
    }

    [Runtime]
    public Vector3 Position
    {
        get => ToWorld.Translation;
        set => LocalPosition = ReferenceEquals(parent, null) ? value : parent.InverseTransformPoint(value);
    }

    [Runtime]
    public Quaternion Rotation
    {
        get => ReferenceEquals(parent, null) ? localRotation : parent.Rotation * localRotation;
        set => LocalRotation = ReferenceEquals(parent, null) ? value : Quaternion.Inverse(parent.Rotation) * value;
    }

    /// <summary>The product of all scales up to the root; only a close value when turned parents are scaled unevenly.</summary>
    public Vector3 WorldScale => ReferenceEquals(parent, null) ? localScale : parent.WorldScale * localScale;

    public Matrix4x4 LocalToWorld => ToWorld;

    public Matrix4x4 WorldToLocal => Matrix4x4.Invert(LocalToWorld, out var inverse) ? inverse : Matrix4x4.Identity;

    /// <summary>Where the object's z axis points in the world, one unit long. Cameras look along it.</summary>
    public Vector3 Forward => Axis(Vector3.UnitZ);

    public Vector3 Right => Axis(Vector3.UnitX);

    public Vector3 Up => Axis(Vector3.UnitY);

    public Transform Root
    {
        get
        {
            var node = this;
            while (!ReferenceEquals(node.parent, null))
                node = node.parent;
            return node;
        }
    }

    [Runtime]
    public int SiblingIndex
    {
        get => Siblings.IndexOf(this);
        set
        {
            var siblings = Siblings;
            siblings.Remove(this);
            siblings.Insert(Math.Clamp(value, 0, siblings.Count), this);
            NotifyChildrenChanged(parent);
        }
    }

    /// <summary>Controls yield to the finger with it, so that they leave the scale to those who animate it.</summary>
    internal float Squeeze
    {
        get => squeeze;
        set
        {
            if (squeeze == value)
                return;
            squeeze = value;
            Outdate();
        }
    }

    /// <summary>Grows whenever the world placement may have changed, so that others can keep what they derived from it.</summary>
    internal uint Version
    {
        get
        {
            // Only what is up to date notices the next change.
            if (isOutdated)
                Update();
            return version;
        }
    }

    /// <summary>The place in the tree, counted in drawing order; <see cref="SceneList.NumberTree"/> keeps it up to date.</summary>
    internal int TreeNumber { get; set; }

    internal Transform? ParentOrNull => parent;

    /// <summary>The same as <see cref="LocalToWorld"/> without a copy, for those who ask thousands of times a frame.</summary>
    internal ref readonly Matrix4x4 ToWorld
    {
        get
        {
            if (isOutdated)
                Update();
            return ref localToWorld;
        }
    }

    private List<Transform> Siblings =>
        !ReferenceEquals(parent, null) ? parent.children : SceneObject.Scene?.Roots ?? [this];

    public Transform GetChild(int index) => children[index];

    public void SetAsFirstSibling() => SiblingIndex = 0;

    public void SetAsLastSibling() => SiblingIndex = int.MaxValue;

    /// <summary>Moves the object below another one, or to the top of its scene, at the end of the siblings there.</summary>
    public void SetParent(Transform? newParent, bool keepWorldPlacement = true)
    {
        if (newParent == null)
            newParent = null;
        if (ReferenceEquals(newParent, parent))
            return;
        if (!ReferenceEquals(newParent, null) && newParent.IsChildOf(this))
            throw new InvalidOperationException($"{Name} cannot become a child of {newParent.Name}, which is below it.");

        var world = LocalToWorld;
        var before = parent;
        Siblings.Remove(this);
        parent = newParent;
        var scene = ReferenceEquals(newParent, null) ? SceneObject.Scene : newParent.SceneObject.Scene;
        if (!ReferenceEquals(scene, SceneObject.Scene))
            Scene.Assign(SceneObject, scene);
        Siblings.Add(this);

        Outdate();
        OnParentSet();
        if (keepWorldPlacement)
            PlaceAt(world, before);
        Activation.Apply(SceneObject);
        NotifyChildrenChanged(before);
        NotifyChildrenChanged(parent);
        NotifyParentChanged();
    }

    public bool IsChildOf(Transform other)
    {
        for (var node = this; !ReferenceEquals(node, null); node = node.parent)
        {
            if (ReferenceEquals(node, other))
                return true;
        }

        return false;
    }

    /// <summary>Follows names separated by slashes down the tree; inactive objects count.</summary>
    public Transform? Find(string path)
    {
        var node = this;
        foreach (var name in path.Split('/'))
        {
            Transform? next = null;
            foreach (var child in node.children)
            {
                if (child.SceneObject.Name == name)
                {
                    next = child;
                    break;
                }
            }

            if (ReferenceEquals(next, null))
                return null;
            node = next;
        }

        return node;
    }

    public Vector3 TransformPoint(Vector3 local) => Vector3.Transform(local, LocalToWorld);

    public Vector3 InverseTransformPoint(Vector3 world) => Vector3.Transform(world, WorldToLocal);

    /// <summary>Lets a rectangle keep its own description of the place in step.</summary>
    private protected virtual void OnLocalPositionSet() { }

    /// <summary>Before anybody else hears of it.</summary>
    internal virtual void OnParentSet() { }

    internal void Outdate()
    {
        if (isOutdated)
            return;
        isOutdated = true;
        version++;
        foreach (var child in children)
            child.Outdate();
    }

    internal void HandOverTo(Transform successor)
    {
        successor.parent = parent;
        successor.localPosition = localPosition;
        successor.localRotation = localRotation;
        successor.localScale = localScale;
        successor.children.AddRange(children);
        var siblings = Siblings;
        var index = siblings.IndexOf(this);
        if (index >= 0)
            siblings[index] = successor;
        successor.TreeNumber = TreeNumber;
        children.Clear();
        parent = null;
        successor.OnLocalPositionSet();
        successor.OnParentSet();
        foreach (var child in successor.children)
        {
            child.parent = successor;
            child.OnParentSet();
        }
    }

    /// <summary>Links a child of a detached tree, where nobody listens yet.</summary>
    internal void Adopt(Transform child)
    {
        child.parent = this;
        children.Add(child);
        child.Outdate();
        child.OnParentSet();
    }

    /// <summary>Brings a detached tree into play, with its placement read as a local one unless it gets one in the world.</summary>
    internal void Enter(Transform? newParent, (Vector3 Position, Quaternion Rotation)? place)
    {
        if (ReferenceEquals(newParent, null))
        {
            World.Current.Scenes.Active.Add(SceneObject);
        }
        else
        {
            newParent.Adopt(this);
            Scene.Assign(SceneObject, newParent.SceneObject.Scene);
        }

        if (place is var (position, rotation))
        {
            Rotation = rotation;
            Position = position;
        }

        Activation.Apply(SceneObject);
        NotifyChildrenChanged(newParent);
    }

    internal void Detach()
    {
        var before = parent;
        Siblings.Remove(this);
        parent = null;
        NotifyChildrenChanged(before);
    }

    private static void NotifyChildrenChanged(Transform? node)
    {
        World.Current.Scenes.HasChangedTree = true;
        if (ReferenceEquals(node, null))
            return;
        foreach (var component in FollowersOn(node.SceneObject))
        {
            if (component.IsCreated)
                component.OnChildrenChanged();
        }
    }

    /// <summary>Those that want to hear of changes in the tree, in a list that stands still while they change more.</summary>
    private static Component[] FollowersOn(SceneObject target) =>
        target.Components.Exists(static component => component.Hooks.Hierarchy)
            ? target.Components.FindAll(static component => component.Hooks.Hierarchy).ToArray()
            : [];

    private void NotifyParentChanged()
    {
        foreach (var component in FollowersOn(SceneObject))
        {
            if (component.IsCreated)
                component.OnParentChanged();
        }

        foreach (var child in Children)
            child.NotifyParentChanged();
    }

    private Vector3 Axis(Vector3 local)
    {
        var world = Vector3.TransformNormal(local, LocalToWorld);
        var length = world.Length();
        return length > 0 ? world / length : Vector3.Transform(local, Rotation);
    }

    private void Update()
    {
        var local = Matrix4x4.CreateScale(localScale * squeeze);
        if (!localRotation.IsIdentity)
            local *= Matrix4x4.CreateFromQuaternion(localRotation);
        local.Translation = localPosition;
        localToWorld = ReferenceEquals(parent, null) ? local : local * parent.ToWorld;
        isOutdated = false;
    }

    private static bool HaveSameAxes(Transform? one, Transform? other)
    {
        var first = ReferenceEquals(one, null) ? Matrix4x4.Identity : one.LocalToWorld;
        var second = ReferenceEquals(other, null) ? Matrix4x4.Identity : other.LocalToWorld;
        first.Translation = second.Translation = Vector3.Zero;
        return first == second;
    }

    private void PlaceAt(Matrix4x4 world, Transform? before)
    {
        if (HaveSameAxes(before, parent))
        {
            // Scale and rotation stay to the last digit, however often an object changes hands.
            LocalPosition = ReferenceEquals(parent, null) ? world.Translation : parent.InverseTransformPoint(world.Translation);
            return;
        }

        var local = ReferenceEquals(parent, null) ? world : world * parent.WorldToLocal;
        if (!Matrix4x4.Decompose(local, out var scale, out var rotation, out var position))
            return;
        localScale = scale;
        localRotation = rotation;
        Outdate();
        LocalPosition = position;
    }

    /// <summary>The children as they are at each moment: adding behind the walker is safe.</summary>
    public readonly struct ChildList(List<Transform> children)
    {
        public int Count => children.Count;

        public Transform this[int index] => children[index];

        public Enumerator GetEnumerator() => new(children);

        public struct Enumerator(List<Transform> children)
        {
            private int index = -1;

            public readonly Transform Current => children[index];

            public bool MoveNext() => ++index < children.Count;
        }
    }
}
