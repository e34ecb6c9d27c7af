namespace Fenwaith.Game;

/// <summary>A pool of objects from one template. Those whose node is off are free, so whoever takes one has to switch it on.</summary>
public sealed class ObjectPoolScript<T> where T : Component
{
    private readonly List<T> _objects = [];
    private readonly int _initialCount, _maxCount;
    private readonly string _templatePath;
    private int _nextIndex;

    public ObjectPoolScript(int startAmount, int maxAmout, string objectResourcePath)
    {
        _initialCount = startAmount;
        _maxCount = maxAmout;
        _templatePath = objectResourcePath;
        Fill();
    }

    public IReadOnlyList<T> GetPooledObjects() => _objects;

    /// <summary>Takes a free object or, if the pool is full, the one taken longest ago. Null if the template is missing.</summary>
    public T? GetPooledObject()
    {
        var wereDestroyedWithScene = _objects.Count > 0 && _objects[0].IsGone;
        if (wereDestroyedWithScene) Fill();
        var nextObject = _objects.Count > 0 ? _objects[_nextIndex++ % _objects.Count] : null;
        if (nextObject is { Node.IsOn: false }) return nextObject;
        foreach (var pooledObject in _objects)
            if (!pooledObject.Node.IsOn) return pooledObject;
        if (_objects.Count < _maxCount) return Create();
        nextObject?.Node.IsOn = false;
        return nextObject;
    }

    private void Fill()
    {
        _objects.Clear();
        for (var i = 0; i < _initialCount; i++) Create();
    }

    private T? Create()
    {
        var node = ObjectFactory.Instance.CreateSceneNodeByPath(_templatePath);
        if (node?.Get<T>() is not { } component) return null;
        node.IsOn = false;
        _objects.Add(component);
        return component;
    }
}
