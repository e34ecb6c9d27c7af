namespace Fenwaith.Engine;

public sealed partial class Node
{
    /// <summary>Whether the node is enabled, as well as all its parents, and belongs to an open scene.</summary>
    public bool IsLive { get; private set; }

    /// <summary>How many times the node has stopped being live. A routine ends when this number changes.</summary>
    internal int DeactivationCount { get; private set; }

    /// <summary>Whether this is the root node of a scene, which can be live without a parent.</summary>
    internal bool IsSceneRoot
    {
        get;
        set
        {
            field = value;
            UpdateLiveState();
        }
    }

    private void UpdateLiveState()
    {
        var shouldBeLive = _isOn && !IsGone && (IsSceneRoot || Parent is { IsLive: true });
        if (shouldBeLive == IsLive) return;
        if (shouldBeLive) Activation.Activate(this);
        else Deactivate();
    }

    /// <summary>Marks this node and all enabled nodes below it as live, before any of their components is called.</summary>
    internal void MarkLive(List<Component> activatedComponents)
    {
        IsLive = true;
        activatedComponents.AddRange(_components);
        foreach (var child in _children)
            if (child._isOn && !child.IsLive) child.MarkLive(activatedComponents);
    }

    private void Deactivate()
    {
        if (!IsLive) return;
        IsLive = false;
        DeactivationCount++;
        foreach (var component in _components) component.UpdateLiveState();
        foreach (var child in _children) child.Deactivate();
    }
}
