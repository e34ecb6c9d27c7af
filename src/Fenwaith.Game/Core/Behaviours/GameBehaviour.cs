namespace Fenwaith.Game;

/// <summary>Calls separate methods in even and odd frames and physics steps, so that the work can be spread over two frames.</summary>
public abstract class GameBehaviour : OptimBehaviour
{
    private bool _isEvenFrame, _isEvenFixedFrame;

    public override void OnFrame()
    {
        _isEvenFrame = !_isEvenFrame;
        if (_isEvenFrame) UpdateEvenFrame();
        else UpdateOddFrame();
    }

    public override void OnPhysicsStep()
    {
        _isEvenFixedFrame = !_isEvenFixedFrame;
        if (_isEvenFixedFrame) FixedUpdateEvenFrame();
        else FixedUpdateOddFrame();
    }

    protected virtual void UpdateOddFrame() { }
    protected virtual void UpdateEvenFrame() { }
    protected virtual void FixedUpdateOddFrame() { }
    protected virtual void FixedUpdateEvenFrame() { }
}

/// <summary>Caches properties that its subclasses read in every frame.</summary>
public abstract class OptimBehaviour : Component
{
    public Node? transform { get; set; }
    public string tag { get; set; } = "";
    public Body? rigidbody { get; set; }

    /// <summary>Fills the cache. Subclasses call this once. Later changes to the node don't update the cached values.</summary>
    public void SetupOptimizations()
    {
        transform = Node;
        tag = Node.Tag;
        rigidbody = Node.Get<Body>();
    }

    /// <summary>Deactivates the node after a delay. Start this routine with <see cref="Component.Begin"/>.</summary>
    protected IEnumerator<Wait> DeactivateSceneNodeInSecs(float seconds)
    {
        yield return Wait.ForSeconds(seconds);
        Node.IsOn = false;
    }
}
