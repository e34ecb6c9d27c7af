namespace Fenwaith.Engine;

/// <summary>Destroys objects after a delay, and calls `Ended` on destroyed components at the end of each frame.</summary>
internal static class DestructionQueue
{
    private static readonly List<(double Due, IDestroyable Thing)> _delayed = [];
    private static readonly List<Component> _ended = [];

    public static void DestroyLater(IDestroyable thing, double seconds) => _delayed.Add((Clock.Now + seconds, thing));

    public static void CallEndedLater(Component component) => _ended.Add(component);

    public static void CleanUp()
    {
        for (var i = 0; i < _delayed.Count; i++)
        {
            var (due, thing) = _delayed[i];
            if (due > Clock.Now && !thing.IsGone) continue;
            if (thing is Node node) node.Destroy();
            else ((Component)thing).Destroy();
            _delayed[i--] = _delayed[^1];
            _delayed.RemoveAt(_delayed.Count - 1);
        }
        CallEnded();
    }

    public static void CallEnded()
    {
        for (var i = 0; i < _ended.Count; i++)
        {
            try { _ended[i].Ended(); }
            catch (Exception error) { Log.Exception(error, _ended[i]); }
        }
        _ended.Clear();
    }

    public static void Reset()
    {
        _delayed.Clear();
        _ended.Clear();
    }
}
