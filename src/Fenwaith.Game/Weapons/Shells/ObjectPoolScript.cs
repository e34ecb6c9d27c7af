namespace Fenwaith.Game;

/// <summary>
/// A pool of reusable objects from one template. An object is free while its node is disabled, so callers have to enable the node.
/// </summary>
public sealed class ObjectPoolScript<T> where T : Component
{
    private readonly List<T> pooledObjects = [];
    private readonly int pooledAmount, pooledMaxAmount;
    private readonly string resourcePath;
    private int lastUsedIndex;

    public ObjectPoolScript(int startAmount, int maxAmout, string objectResourcePath)
    {
        pooledAmount = startAmount;
        pooledMaxAmount = maxAmout;
        resourcePath = objectResourcePath;
        Fill();
    }

    public IReadOnlyList<T> GetPooledObjects() => pooledObjects;

    /// <summary>
    /// Takes a free object from the pool. If all are in use and the pool is full, the one that was taken longest ago is reused. Returns
    /// null if the template is missing.
    /// </summary>
    public T? GetPooledObject()
    {
        if (pooledObjects is [{ IsGone: true }, ..]) Fill(); // the pooled objects were destroyed together with their scene
        var nextObject = pooledObjects.Count > 0 ? pooledObjects[lastUsedIndex++ % pooledObjects.Count] : null;
        if (nextObject is { Node.IsOn: false }) return nextObject;
        foreach (var pooledObject in pooledObjects)
            if (!pooledObject.Node.IsOn) return pooledObject;
        if (pooledObjects.Count < pooledMaxAmount) return Create();
        nextObject?.Node.IsOn = false;
        return nextObject;
    }

    private void Fill()
    {
        pooledObjects.Clear();
        for (var i = 0; i < pooledAmount; i++) Create();
    }

    private T? Create()
    {
        var node = ObjectFactory.Instance.CreateSceneNodeByPath(resourcePath);
        if (node?.Get<T>() is not { } component) return null;
        node.IsOn = false;
        pooledObjects.Add(component);
        return component;
    }
}
