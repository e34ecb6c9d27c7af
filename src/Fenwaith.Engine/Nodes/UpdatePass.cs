namespace Fenwaith.Engine;

/// <summary>Calls one callback, such as OnFrame, on all live components that override it.</summary>
/// <param name="callback">The callback that components have to override to be called.</param>
/// <param name="call">Calls this callback.</param>
/// <param name="getIndexField">Returns a reference to the field in which a component keeps its index in this list, such
/// as <see cref="Component.FramePassIndex"/>. It is -1 if the component isn't in the list, and saves searching.</param>
internal sealed class UpdatePass(Callbacks callback, Action<Component> call, UpdatePass.IndexFieldGetter getIndexField)
{
    public delegate ref int IndexFieldGetter(Component component);

    private readonly List<Component?> _components = [];
    private bool _hasGaps; // whether there are nulls in the list, which are removed before the next pass

    /// <summary>Adds a component if it overrides the callback. It isn't called before the next pass.</summary>
    public void Add(Component component)
    {
        if (!component.Overrides(callback)) return;
        ref var index = ref getIndexField(component);
        if (index >= 0) return;
        index = _components.Count;
        _components.Add(component);
    }

    public void Remove(Component component)
    {
        ref var index = ref getIndexField(component);
        if (index < 0) return;
        _components[index] = null; // doesn't move any others, because a pass may be running
        index = -1;
        _hasGaps = true;
    }

    public void Run()
    {
        if (_hasGaps) CloseGaps();
        var count = _components.Count; // without those that are added during the pass
        for (var i = 0; i < count; i++)
        {
            if (_components[i] is not { } component) continue;
            Controls.RunningComponent = component; // decides which input it sees
            try { call(component); }
            catch (Exception error) { Log.Exception(error, component); }
        }
        Controls.RunningComponent = null;
    }

    private void CloseGaps()
    {
        var targetIndex = 0;
        for (var sourceIndex = 0; sourceIndex < _components.Count; sourceIndex++)
        {
            if (_components[sourceIndex] is not { } component) continue;
            getIndexField(component) = targetIndex;
            _components[targetIndex++] = component;
        }
        _components.RemoveRange(targetIndex, _components.Count - targetIndex);
        _hasGaps = false;
    }

    public void Reset()
    {
        foreach (var component in _components)
            if (component != null) getIndexField(component) = -1;
        _components.Clear();
        _hasGaps = false;
    }
}
