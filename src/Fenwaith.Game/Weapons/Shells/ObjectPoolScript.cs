namespace Fenwaith.Game;

/// <summary>Nodes of one template that are used again and again. A node is free while it is off; whoever takes one switches it on.</summary>
public sealed class ObjectPoolScript<T> where T : Component
{
    private readonly List<T> _pooledObjects = [];
    private readonly int _startAmount, _maxAmount;
    private readonly string _path;
    private int _lastUsedIndex;

    public ObjectPoolScript(int startAmount, int maxAmout, string objectResourcePath)
    {
        (_startAmount, _maxAmount, _path) = (startAmount, maxAmout, objectResourcePath);
        Fill();
    }

    public IReadOnlyList<T> GetPooledObjects() => _pooledObjects;

    public T? GetPooledObject()
    {
        if (_pooledObjects.Exists(static thing => thing.IsGone)) Fill(); // they went with their scene
        for (var tries = 0; tries < _pooledObjects.Count; tries++)
        {
            var next = _pooledObjects[_lastUsedIndex++ % _pooledObjects.Count];
            if (!next.Node.IsOn) return next;
        }
        if (_pooledObjects.Count < _maxAmount) return Make();
        Fill(); // all are busy: they finish their work, and new ones take their place
        return _pooledObjects.FirstOrDefault();
    }

    private void Fill()
    {
        _pooledObjects.Clear();
        for (var i = 0; i < _startAmount; i++) Make();
    }

    private T? Make()
    {
        var node = ObjectFactory.Instance.CreateSceneNodeByPath(_path);
        if (node?.Get<T>() is not { } made) return null;
        node.IsOn = false;
        _pooledObjects.Add(made);
        return made;
    }
}
