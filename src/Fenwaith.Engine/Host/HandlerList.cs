namespace Fenwaith.Engine;

/// <summary>Event handlers. If one throws an exception, the others still run. Calling them allocates no memory.</summary>
internal sealed class HandlerList(string name)
{
    private readonly List<Action> _handlers = [];

    public void Add(Action handler) => _handlers.Add(handler);
    public void Remove(Action handler) => _handlers.Remove(handler);
    public void Clear() => _handlers.Clear();

    public void CallAll(bool isReversed = false)
    {
        for (var i = 0; i < _handlers.Count; i++)
        {
            var index = isReversed ? _handlers.Count - 1 - i : i;
            try { _handlers[index](); }
            catch (Exception error) { Log.Exception(error, name); }
        }
    }
}
