namespace Fenwaith.Game;

/// <summary>Caches properties that its subclasses read in every frame.</summary>
public abstract class OptimBehaviour : Component
{
    public Node? transform { get; set; }
    public string tag { get; set; } = "";
    public Body? rigidbody { get; set; }

    /// <summary>Fills the cache. Subclasses call this once; the cached values don't follow later changes to the node.</summary>
    public void SetupOptimizations()
    {
        transform = Node;
        tag = Node.Tag;
        rigidbody = Node.Get<Body>();
    }

    /// <summary>Switches the node off after some seconds. Run it with <see cref="Component.Begin"/>.</summary>
    protected IEnumerator<Wait> DeactivateSceneNodeInSecs(float seconds)
    {
        yield return Wait.Seconds(seconds);
        Node.IsOn = false;
    }
}
