namespace Fenwaith.Game;

/// <summary>
/// Nodes of one template that are used again and again. A node is free while it is off; whoever takes one switches it on.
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
    /// When all are busy and there may be no more, the one that was taken longest ago ends its work. None without a template.
    /// </summary>
    public T? GetPooledObject()
    {
        if (pooledObjects is [{ IsGone: true }, ..]) Fill(); // they went with their scene
        var next = pooledObjects.Count > 0 ? pooledObjects[lastUsedIndex++ % pooledObjects.Count] : null;
        if (next is { Node.IsOn: false }) return next;
        foreach (var thing in pooledObjects)
            if (!thing.Node.IsOn) return thing;
        if (pooledObjects.Count < pooledMaxAmount) return Make();
        next?.Node.IsOn = false;
        return next;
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
