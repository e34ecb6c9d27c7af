namespace Fenwaith.Engine;

/// <summary>An object in a scene. Its components define what it looks like and what it does.</summary>
/// <remarks>They only work while the node is live: in an open scene, and enabled with all its parents.</remarks>
public sealed partial class Node : IDestroyable, IEnumerable
{
    private readonly List<Component> _components = [];
    private readonly List<Node> _children = [];
    private bool _isOn;
    private Area? _area;

    /// <param name="rotation">Rotation as Euler angles in degrees.</param>
    /// <param name="size">Size of the node's <see cref="Area"/>, for widgets.</param>
    public Node(
        string name, Vector3 position = default, Vector3 rotation = default, Vector3? scale = null,
        Vector2 size = default, string tag = "", int layer = 0, bool isOn = true)
    {
        Name = name;
        Tag = tag;
        Layer = layer;
        _isOn = isOn;
        _localPosition = position;
        _localRotation = rotation == default ? Quaternion.Identity : Rotations.FromAngles(rotation);
        _localScale = scale ?? Vector3.One;
        if (size != default) Area.Size = size;
    }

    public string Name { get; set; }
    public string Tag { get; set; }

    /// <summary>The layer for physics and cameras, 0 to 31. A change affects ray casts immediately.</summary>
    public int Layer
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            foreach (var component in _components) component.OnLayerChanged();
        }
    }

    /// <summary>Whether the node itself is enabled. To be live, it also needs all its parents to be enabled.</summary>
    public bool IsOn
    {
        get => _isOn;
        set
        {
            if (IsGone || _isOn == value) return;
            _isOn = value;
            Parent?.InvalidateLayout();
            UpdateLiveState();
        }
    }

    /// <summary>Whether the node has been destroyed.</summary>
    /// <remarks>It can't be changed any more, and disappears at the end of the frame.</remarks>
    public bool IsGone { get; private set; }

    /// <summary>The layout rectangle of a widget, shared by all components on the node.</summary>
    public Area Area => _area ??= new Area(this);

    public Node? Parent { get; private set; }
    public int ChildCount => _children.Count;
    public Node Child(int index) => _children[index];

    internal List<Component> Components => _components;

    /// <summary>Adds a component. If the node is live, this calls the component's OnCreated.</summary>
    public void Add(Component component)
    {
        if (IsGone || component.IsGone) return;
        if (component.HasNode)
            throw new InvalidOperationException(
                $"This {component.GetType().Name} is already on node \"{component.Node.Name}\", "
                + $"so it can't be added to \"{Name}\".");
        component.AttachTo(this);
        _components.Add(component);
        if (IsLive) Activation.Activate(component);
    }

    /// <summary>Adds a child node, which keeps its local transform.</summary>
    public void Add(Node child) => child.SetParent(this, keepWorldTransform: false);

    /// <summary>Moves the node to another parent, or removes it from the scene if the parent is null.</summary>
    /// <param name="keepWorldTransform">Whether to keep the world transform instead of the local one.</param>
    public void SetParent(Node? parent, bool keepWorldTransform)
    {
        if (IsGone || parent is { IsGone: true } || parent == Parent) return;
        if (parent != null && parent.IsAtOrBelow(this))
            throw new InvalidOperationException($"Node \"{Name}\" can't be moved below itself.");
        var wasLive = IsLive;
        if (keepWorldTransform) ChangeParentWithoutMoving(parent);
        else ChangeParent(parent);
        UpdateLiveState();

        // If the node has become live or stopped being so, its widgets have done this already.
        if (wasLive && IsLive) Widgets.Current.InvalidateOrder();
    }

    private void ChangeParentWithoutMoving(Node? parent)
    {
        var (position, rotation, scale) = (Position, Rotation, WorldScale);
        ChangeParent(parent);
        Place(position, rotation);
        LocalScale = parent == null ? scale : scale / parent.WorldScale;
    }

    private void ChangeParent(Node? parent)
    {
        Parent?.InvalidateLayout(); // of the siblings that remain
        Parent?._children.Remove(this);
        InvalidateLayout();
        Parent = parent;
        parent?._children.Add(this);
        parent?.InvalidateLayout(); // of the new siblings
        InvalidateTransform();
    }

    /// <summary>Moves the node after all its siblings. If it's a widget, it is then drawn in front of them.</summary>
    public void MoveToFront() => MoveAmongSiblings(isInFront: true);
    public void MoveToBack() => MoveAmongSiblings(isInFront: false);

    private void MoveAmongSiblings(bool isInFront)
    {
        if (IsGone || Parent == null) return;
        var siblings = Parent._children;
        siblings.Remove(this);
        siblings.Insert(isInFront ? siblings.Count : 0, this);
        Parent.InvalidateLayout();
        if (IsLive) Widgets.Current.InvalidateOrder();
    }

    /// <summary>Destroys the node and all below it.</summary>
    /// <remarks>They are disabled immediately, and OnDestroyed runs at the end of the frame.</remarks>
    /// <param name="afterSeconds">Delay in game time, which also passes while the node is disabled.</param>
    public void Destroy(double afterSeconds = 0)
    {
        if (IsGone) return;
        if (afterSeconds > 0)
        {
            DestructionQueue.DestroyLater(this, afterSeconds);
            return;
        }
        Parent?.InvalidateLayout();
        Parent?._children.Remove(this);
        MarkDestroyed();
    }

    private void MarkDestroyed()
    {
        IsGone = true;
        Deactivate();
        foreach (var component in _components) component.MarkDestroyed();
        foreach (var child in _children) child.MarkDestroyed();
    }

    /// <summary>Unlinks all nodes below this one. Otherwise, a leftover reference could keep all in memory.</summary>
    internal void UnlinkChildren()
    {
        foreach (var child in _children)
        {
            child.Parent = null;
            child.UnlinkChildren();
        }
        _children.Clear();
    }

    internal void RemoveComponent(Component component) => _components.Remove(component);

    /// <summary>Calls a callback on all live components that override it. Errors are logged.</summary>
    internal void CallComponents<T>(Callbacks callback, T argument, Action<Component, T> call)
    {
        // Not foreach, because a component may add others.
        for (var i = 0; i < _components.Count; i++) _components[i].CallIfLive(callback, argument, call);
    }

    /// <summary>Only lets components and children be listed in braces after the constructor.</summary>
    IEnumerator IEnumerable.GetEnumerator() => _children.GetEnumerator();

    public override string ToString() => Parent == null ? Name : $"{Parent}/{Name}";
}
