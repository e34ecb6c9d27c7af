namespace Fenwaith.Engine;

/// <summary>
/// What a node can do. Override the steps that are needed; the engine finds out once per class which they are. Starting
/// values stand in field initialisers, since others may fill a component before <see cref="Created"/> runs.
/// </summary>
public abstract partial class Component : ICanVanish
{
    private Node? _node;
    private bool _isGone, _isKnown, _isCreated, _isStarted;

    public Node Node => _node ?? throw new InvalidOperationException($"This {GetType().Name} sits on no node yet.");

    public bool IsGone => _isGone;

    /// <summary>Off: no steps and no reports. Routines and direct calls go on.</summary>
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

    /// <summary>Runs once, when the node first becomes live: look up what is needed here, reset nothing.</summary>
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

    /// <summary>A foreign solid collider came into a volume on this node.</summary>
    public virtual void VolumeEntered(Collider other) { }

    /// <summary>It left again, was switched off or destroyed.</summary>
    public virtual void VolumeLeft(Collider other) { }

    /// <summary>Two solid colliders touch; comes once for each pair in every step while it lasts, unless both rest.</summary>
    public virtual void Touched(in Contact contact) { }

    public virtual void FocusChanged(bool hasFocus) { }
    public virtual void PauseChanged(bool isPaused) { }

    /// <summary>Begins a routine; the part before its first wait runs inside this call.</summary>
    public Routine Begin(IEnumerator<Wait> steps) => Routines.Begin(this, steps);

    /// <summary>Calls something later, in game seconds, unless the node stops being live before.</summary>
    public Routine After(double seconds, Action then) => Routines.Begin(this, Wait.Seconds(seconds), then);

    /// <summary>Destroys this component alone; its node stays.</summary>
    public void Destroy(double afterSeconds = 0)
    {
        if (_isGone) return;
        if (afterSeconds > 0)
        {
            Endings.Later(this, afterSeconds);
            return;
        }
        _node?.Forget(this);
        Vanish();
    }
}
