namespace Fenwaith.Engine;

/// <summary>Delayed destruction, and the calls to `Ended` at the end of each frame.</summary>
internal static class Endings
{
    private static readonly List<(double Due, ICanVanish Thing)> _timed = [];
    private static readonly List<Component> _ended = [];

    public static void Later(ICanVanish thing, double seconds) => _timed.Add((Clock.Now + seconds, thing));

    public static void AtFrameEnd(Component component) => _ended.Add(component);

    public static void CleanUp()
    {
        for (var i = 0; i < _timed.Count; i++)
        {
            var (due, thing) = _timed[i];
            if (due > Clock.Now && !thing.IsGone) continue;
            if (thing is Node node) node.Destroy();
            else ((Component)thing).Destroy();
            _timed[i--] = _timed[^1];
            _timed.RemoveAt(_timed.Count - 1);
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
        _timed.Clear();
        _ended.Clear();
    }
}
