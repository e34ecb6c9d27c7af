namespace Fenwaith.Engine;

/// <summary>
/// Behaviour that is attached to a node. The engine only calls the callbacks that a class overrides. Set default values in field
/// initialisers, because other code may set properties before <see cref="OnCreated"/> runs.
/// </summary>
public abstract partial class Component : IDestroyable
{
    private Node? _node;
    private bool _isGone, _isRegistered, _isCreated, _isStarted;

    public Node Node => _node ?? throw new InvalidOperationException($"This {GetType().Name} isn't on a node yet.");

    public bool IsGone => _isGone;

    /// <summary>
    /// Whether the component runs. While it is disabled, it only gets the callbacks <see cref="OnCreated"/> and <see cref="OnDestroyed"/>.
    /// Its routines keep running, and its methods can still be called.
    /// </summary>
    public bool IsEnabled
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            UpdateLiveState();
            AddToUpdates();
        }
    } = true;

    /// <summary>Whether the component is enabled on a live node.</summary>
    public bool IsLive { get; private set; }

    /// <summary>
    /// Runs once, when the node first becomes live. Look up other components here, but don't reset properties that may have been set.
    /// </summary>
    public virtual void OnCreated() { }

    /// <summary>Runs once, before the component's first frame or physics step.</summary>
    public virtual void OnStarted() { }

    /// <summary>Runs after the component was destroyed, at the end of the frame.</summary>
    public virtual void OnDestroyed() { }

    public virtual void OnFrame() { }

    /// <summary>Runs once per frame, after all routines and animations.</summary>
    public virtual void OnLateFrame() { }

    /// <summary>Runs before each physics step. <see cref="Clock.Delta"/> is the length of the step.</summary>
    public virtual void OnPhysicsStep() { }

    /// <summary>Called when a collider enters a trigger volume on this node. Colliders of the same body don't count.</summary>
    public virtual void OnVolumeEntered(Collider other) { }

    /// <summary>Called when a collider leaves a trigger volume on this node, or is disabled or destroyed inside it.</summary>
    public virtual void OnVolumeLeft(Collider other) { }

    /// <summary>
    /// Called when a solid collider of this node or its body touches another one: once per pair in every physics step, except while both
    /// are at rest.
    /// </summary>
    public virtual void OnTouched(in Contact contact) { }

    public virtual void OnFocusChanged(bool hasFocus) { }
    public virtual void OnPauseChanged(bool isPaused) { }

    /// <summary>Starts a coroutine. Its steps up to the first wait run immediately.</summary>
    public Routine Begin(IEnumerator<Wait> steps) => Routines.Begin(this, steps);

    /// <summary>Calls a method after a delay in game time. The call is cancelled if the node stops being live before then.</summary>
    public Routine RunAfter(double seconds, Action action) => Routines.Begin(this, Wait.ForSeconds(seconds), action);

    /// <summary>Destroys this component, but not its node.</summary>
    public void Destroy(double afterSeconds = 0)
    {
        if (_isGone) return;
        if (afterSeconds > 0)
        {
            DestructionQueue.DestroyLater(this, afterSeconds);
            return;
        }
        _node?.RemoveComponent(this);
        MarkDestroyed();
    }
}
