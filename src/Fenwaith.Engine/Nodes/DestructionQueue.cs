namespace Fenwaith.Engine;

/// <summary>Destroys objects after a delay, and calls OnDestroyed on destroyed components at the end of each frame.</summary>
internal static class DestructionQueue
{
    private static readonly List<(double DueTime, IDestroyable Target)> _delayedDestructions = [];
    private static readonly List<Component> _endedComponents = [];

    public static void DestroyLater(IDestroyable target, double seconds) => _delayedDestructions.Add((Clock.Now + seconds, target));

    public static void QueueEndedCallback(Component component) => _endedComponents.Add(component);

    public static void CleanUp()
    {
        for (var i = 0; i < _delayedDestructions.Count; i++)
        {
            var (dueTime, target) = _delayedDestructions[i];
            if (dueTime > Clock.Now && !target.IsGone) continue;
            if (target is Node node) node.Destroy();
            else ((Component)target).Destroy();
            _delayedDestructions[i--] = _delayedDestructions[^1];
            _delayedDestructions.RemoveAt(_delayedDestructions.Count - 1);
        }
        RunEndedCallbacks();
    }

    public static void RunEndedCallbacks()
    {
        for (var i = 0; i < _endedComponents.Count; i++)
        {
            try { _endedComponents[i].OnDestroyed(); }
            catch (Exception error) { Log.Exception(error, _endedComponents[i]); }
        }
        _endedComponents.Clear();
    }

    public static void Reset()
    {
        _delayedDestructions.Clear();
        _endedComponents.Clear();
    }
}
