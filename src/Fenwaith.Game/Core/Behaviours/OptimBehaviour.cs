namespace Fenwaith.Game;

/// <summary>Keeps what its subclasses read in every frame.</summary>
public abstract class OptimBehaviour : Component
{
    public Node? transform { get; set; }
    public string tag { get; set; } = "";
    public Body? rigidbody { get; set; }

    /// <summary>Called once by each subclass that reads them; later changes of the node are not seen.</summary>
    public void SetupOptimizations()
    {
        transform = Node;
        tag = Node.Tag;
        rigidbody = Node.Get<Body>();
    }

    /// <summary>Steps for <see cref="Component.Begin"/>.</summary>
    protected IEnumerator<Wait> DeactivateSceneNodeInSecs(float seconds)
    {
        yield return Wait.Seconds(seconds);
        Node.IsOn = false;
    }
}
