namespace Fenwaith.Engine;

/// <summary>Gives a node some behaviour, by overriding callbacks such as <see cref="OnFrame"/>.</summary>
/// <remarks>
/// Callbacks run in this order: OnCreated, OnStarted, those of each frame and physics step, and OnDestroyed. Properties
/// may be set before OnCreated, so set their defaults in initialisers.
/// </remarks>
public abstract class Component : IDestroyable
{
    private readonly Callbacks _overriddenCallbacks;
    private Node? _node;
    private Stage _stage;

    /// <summary>The stages of a component's life. It enters each of them at most once.</summary>
    /// <remarks>Whether it is live is independent of them, and can change again and again.</remarks>
    private enum Stage : byte { New, Registered, Created, Started, Destroyed }

    protected Component() => _overriddenCallbacks = CallbackFinder.FindOverridden(GetType());

    public Node Node => _node ?? throw new InvalidOperationException($"This {GetType().Name} isn't on a node yet.");

    /// <summary>Whether the component has been destroyed.</summary>
    public bool IsGone => _stage == Stage.Destroyed;

    /// <summary>Whether the component runs.</summary>
    /// <remarks>If not, it still gets OnCreated and OnDestroyed, and its routines keep running.</remarks>
    public bool IsEnabled
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            UpdateLiveState();
            BeginUpdates();
        }
    } = true;

    /// <summary>Whether the component is enabled on a live node.</summary>
    public bool IsLive { get; private set; }

    /// <summary>Runs once, when the node first becomes live.</summary>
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

    /// <summary>Called when a collider of another body, or of none, enters a trigger volume on this node.</summary>
    public virtual void OnVolumeEntered(Collider other) { }

    /// <summary>Called when a collider leaves a trigger volume on this node, or disappears inside it.</summary>
    public virtual void OnVolumeLeft(Collider other) { }

    /// <summary>Called when a solid collider of this node or its body touches another.</summary>
    /// <remarks>Repeated in each physics step until both are at rest.</remarks>
    public virtual void OnTouched(in Contact contact) { }

    public virtual void OnFocusChanged(bool hasFocus) { }
    public virtual void OnPauseChanged(bool isPaused) { }

    /// <summary>Starts a coroutine. Its steps up to the first wait run immediately.</summary>
    public Routine Begin(IEnumerator<Wait> steps) => Routines.Begin(this, steps);

    /// <summary>Calls a method after a delay in game time, unless the node stops being live before then.</summary>
    public Routine RunAfter(double seconds, Action action) => Routines.Begin(this, Wait.ForSeconds(seconds), action);

    public void Destroy(double afterSeconds = 0)
    {
        if (IsGone) return;
        if (afterSeconds > 0)
        {
            DestructionQueue.DestroyLater(this, afterSeconds);
            return;
        }
        _node?.RemoveComponent(this);
        MarkDestroyed();
    }

    // Everything below is only used by the engine. When a component becomes live, the engine calls UpdateLiveState,
    // Register and CallOnCreated, and then CallOnStarted before the first frame or physics step.

    /// <summary>Index of the component in each <see cref="UpdatePass"/>, or -1 if it isn't part of it.</summary>
    internal int FramePassIndex = -1, LateFramePassIndex = -1, PhysicsPassIndex = -1;

    internal bool HasNode => _node != null;
    internal bool IsChangeQueued { get; set; } // whether PhysicsChanges is going to apply a change of this component

    internal void AttachTo(Node node) => _node = node;

    /// <summary>Whether the component's class overrides a callback. Empty ones aren't called, to save time.</summary>
    internal bool Overrides(Callbacks callback) => (_overriddenCallbacks & callback) != 0;

    /// <summary>Called each time the component becomes live, before OnCreated.</summary>
    /// <remarks>The engine's own components register here.</remarks>
    internal virtual void OnActivated() { }
    internal virtual void OnDeactivated() { }

    /// <summary>Called when the node has moved.</summary>
    /// <remarks>Further changes aren't reported until the new transform has been read.</remarks>
    internal virtual void OnTransformChanged() { }

    internal virtual void OnLayerChanged() { }

    /// <summary>Called when the node, or the component itself, may have become live or stopped being so.</summary>
    internal void UpdateLiveState()
    {
        var shouldBeLive = IsEnabled && !IsGone && _node is { IsLive: true };
        if (shouldBeLive == IsLive) return;
        IsLive = shouldBeLive;
        if (shouldBeLive)
        {
            OnActivated();
            return;
        }
        UpdatePasses.Remove(this);
        OnDeactivated();
    }

    /// <summary>Adds the component to the <see cref="Registry{T}"/>, where others can find it.</summary>
    internal void Register()
    {
        if (TryEnter(Stage.Registered)) Registrar.Register(this);
    }

    /// <summary>Called each time the node becomes live, after all components have been registered.</summary>
    internal void CallOnCreated()
    {
        if (!Node.IsLive) return;
        if (TryEnter(Stage.Created)) this.Call(Callbacks.OnCreated, static component => component.OnCreated());
        BeginUpdates();
    }

    /// <summary>Adds the component to the per-frame updates. If it hasn't started yet, OnStarted comes first.</summary>
    private void BeginUpdates()
    {
        if (!IsLive || _stage < Stage.Created) return;
        if (_stage == Stage.Started) UpdatePasses.Add(this);
        else UpdatePasses.QueueStart(this);
    }

    internal void CallOnStarted()
    {
        if (!IsLive || !TryEnter(Stage.Started)) return;
        this.Call(Callbacks.OnStarted, static component => component.OnStarted());
        if (IsLive) UpdatePasses.Add(this);
    }

    internal void MarkDestroyed()
    {
        var reachedStage = _stage;
        if (!TryEnter(Stage.Destroyed)) return;
        UpdateLiveState();

        // Undo only what has been done: a component may be destroyed before its node was ever live.
        if (reachedStage >= Stage.Registered) Registrar.Unregister(this);
        if (reachedStage >= Stage.Created && Overrides(Callbacks.OnDestroyed)) DestructionQueue.QueueOnDestroyed(this);
    }

    /// <summary>Moves on to a later stage. Returns false if the component has already reached it.</summary>
    private bool TryEnter(Stage stage)
    {
        if (_stage >= stage) return false;
        _stage = stage;
        return true;
    }
}
