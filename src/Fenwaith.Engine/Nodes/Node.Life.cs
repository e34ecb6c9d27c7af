namespace Fenwaith.Engine;

public sealed partial class Node
{
    /// <summary>Whether the node hangs in a scene and it and all its parents are on.</summary>
    public bool IsLive { get; private set; }

    /// <summary>Counts how often the node fell asleep. A routine that began in an earlier life has ended.</summary>
    internal int Lives { get; private set; }

    /// <summary>Set for the top node of a scene, which is live without a parent.</summary>
    internal bool IsSceneRoot
    {
        get;
        set
        {
            field = value;
            UpdateLife();
        }
    }

    private void UpdateLife()
    {
        var shouldLive = _isOn && !IsGone && (IsSceneRoot || Parent is { IsLive: true });
        if (shouldLive == IsLive) return;
        if (shouldLive) Awakening.Wake(this);
        else FallAsleep();
    }

    /// <summary>First half of waking up: the whole branch counts as live before any of its components is called.</summary>
    internal void MarkLive(List<Component> woken)
    {
        IsLive = true;
        woken.AddRange(_components);
        foreach (var child in _children)
            if (child._isOn && !child.IsLive) child.MarkLive(woken);
    }

    private void FallAsleep()
    {
        if (!IsLive) return;
        IsLive = false;
        Lives++;
        foreach (var component in _components) component.UpdateLife();
        foreach (var child in _children) child.FallAsleep();
    }
}
