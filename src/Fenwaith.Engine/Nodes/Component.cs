namespace Fenwaith.Engine;

/// <summary>
/// Behaviour that is attached to a node. Override only the callbacks that are needed: the engine skips the others. Set default values in
/// field initialisers, because other code may set properties before <see cref="Created"/> runs.
/// </summary>
public abstract partial class Component : IDestroyable
{
    private Node? _node;
    private bool _isGone, _isKnown, _isCreated, _isStarted;

    public Node Node => _node ?? throw new InvalidOperationException($"This {GetType().Name} isn't on a node yet.");

    public bool IsGone => _isGone;

    /// <summary>A disabled component gets no callbacks. Its routines go on, and its methods can still be called.</summary>
    public bool IsEnabled
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            UpdateLife();
            Join();
        }
    } = true;

    /// <summary>Whether the component is enabled on a live node.</summary>
    public bool IsLive { get; private set; }

    /// <summary>Runs once, when the node first becomes live. Look up other components here, and don't reset properties.</summary>
    public virtual void Created() { }

    /// <summary>Runs once, before the first frame or physics step.</summary>
    public virtual void Started() { }

    /// <summary>Runs at the end of the frame in which the component was destroyed.</summary>
    public virtual void Ended() { }

    public virtual void Frame() { }

    /// <summary>Runs after all routines and motions of the frame.</summary>
    public virtual void LateFrame() { }

    /// <summary>Runs before each physics step; <see cref="Clock.Delta"/> is its length.</summary>
    public virtual void PhysicsStep() { }

    /// <summary>A collider of another body has entered a trigger volume on this node.</summary>
    public virtual void VolumeEntered(Collider other) { }

    /// <summary>A collider has left a trigger volume on this node, or was disabled or destroyed inside it.</summary>
    public virtual void VolumeLeft(Collider other) { }

    /// <summary>
    /// A solid collider of this node or its body touches another. Called once per pair in every physics step of the contact, but not while
    /// both are at rest.
    /// </summary>
    public virtual void Touched(in Contact contact) { }

    public virtual void FocusChanged(bool hasFocus) { }
    public virtual void PauseChanged(bool isPaused) { }

    /// <summary>Starts a coroutine. The part before its first wait runs inside this call.</summary>
    public Routine Begin(IEnumerator<Wait> steps) => Routines.Begin(this, steps);

    /// <summary>Calls a method after a delay in game time, unless the node stops being live before that.</summary>
    public Routine After(double seconds, Action then) => Routines.Begin(this, Wait.Seconds(seconds), then);

    /// <summary>Destroys this component but not its node.</summary>
    public void Destroy(double afterSeconds = 0)
    {
        if (_isGone) return;
        if (afterSeconds > 0)
        {
            DestructionQueue.DestroyLater(this, afterSeconds);
            return;
        }
        _node?.RemoveComponent(this);
        Vanish();
    }
}
