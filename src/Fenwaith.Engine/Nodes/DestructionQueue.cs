namespace Fenwaith.Engine;

/// <summary>Destroys objects after a delay, and calls OnDestroyed at the end of each frame.</summary>
internal static class DestructionQueue
{
    private static readonly List<(double DueTime, IDestroyable Target)> _delayedDestructions = [];
    private static readonly List<Component> _destroyedComponents = [];

    public static void DestroyLater(IDestroyable target, double seconds) =>
        _delayedDestructions.Add((Clock.Now + seconds, target));

    public static void QueueOnDestroyed(Component component) => _destroyedComponents.Add(component);

    public static void CleanUp()
    {
        for (var i = 0; i < _delayedDestructions.Count; i++)
        {
            var (dueTime, target) = _delayedDestructions[i];
            if (dueTime > Clock.Now && !target.IsGone) continue;
            if (target is Node node) node.Destroy();
            else ((Component)target).Destroy();
            // Replace it by the last one, which is faster than moving all others, and continue with that.
            _delayedDestructions[i] = _delayedDestructions[^1];
            _delayedDestructions.RemoveAt(_delayedDestructions.Count - 1);
            i--;
        }
        CallOnDestroyed();
    }

    /// <summary>Calls OnDestroyed on all destroyed components, even on those that the callbacks destroy.</summary>
    public static void CallOnDestroyed()
    {
        for (var i = 0; i < _destroyedComponents.Count; i++)
        {
            try { _destroyedComponents[i].OnDestroyed(); }
            catch (Exception error) { Log.Exception(error, _destroyedComponents[i]); }
        }
        _destroyedComponents.Clear();
    }

    public static void Reset()
    {
        _delayedDestructions.Clear();
        _destroyedComponents.Clear();
    }
}
