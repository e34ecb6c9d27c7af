namespace Fenwaith.Game;

/// <summary>Nodes of one template that are used again and again. A node is free while it is off; whoever takes one switches it on.</summary>
public sealed class ObjectPoolScript<T> where T : Component
{
    private readonly List<T> pooledObjects = [];
    private readonly int pooledAmount, pooledMaxAmount;
    private readonly string resourcePath;
    private int lastUsedIndex;

    public ObjectPoolScript(int startAmount, int maxAmout, string objectResourcePath)
    {
        (pooledAmount, pooledMaxAmount, resourcePath) = (startAmount, maxAmout, objectResourcePath);
        Fill();
    }

    public IReadOnlyList<T> GetPooledObjects() => pooledObjects;

    /// <summary>None when all are busy and there may be no more.</summary>
    public T? GetPooledObject()
    {
        if (pooledObjects is [{ IsGone: true }, ..]) Fill(); // they went with their scene
        if (pooledObjects.Count > 0 && pooledObjects[lastUsedIndex++ % pooledObjects.Count] is { Node.IsOn: false } next) return next;
        foreach (var thing in pooledObjects)
            if (!thing.Node.IsOn) return thing;
        return pooledObjects.Count < pooledMaxAmount ? Make() : null;
    }

    private void Fill()
    {
        pooledObjects.Clear();
        for (var i = 0; i < pooledAmount; i++) Make();
    }

    private T? Make()
    {
        var node = ObjectFactory.Instance.CreateSceneNodeByPath(resourcePath);
        if (node?.Get<T>() is not { } made) return null;
        node.IsOn = false;
        pooledObjects.Add(made);
        return made;
    }
}
