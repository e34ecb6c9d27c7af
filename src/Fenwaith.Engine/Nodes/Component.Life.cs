namespace Fenwaith.Engine;

public abstract partial class Component
{
    // The component's index in the lists of components that get a call in each frame or physics step, or -1 if it isn't in that list.
    internal int FrameSlot = -1, LateFrameSlot = -1, PhysicsStepSlot = -1;

    protected Component() => Answers = CallbacksOf.Type(GetType());

    /// <summary>The callbacks that this class overrides.</summary>
    internal Callbacks Answers { get; }

    internal bool HasNode => _node != null;
    internal bool IsStarted => _isStarted;

    internal void SitOn(Node node) => _node = node;

    /// <summary>
    /// Called when the component becomes live, before any `Created`. The engine's own components (models, speakers, colliders) register
    /// here.
    /// </summary>
    internal virtual void WentLive() { }

    /// <summary>Called when the component stops being live.</summary>
    internal virtual void WentOff() { }

    /// <summary>
    /// Called when the node has been moved, rotated or scaled. Further changes aren't reported until the new transform has been read.
    /// </summary>
    internal virtual void PoseChanged() { }

    internal virtual void LayerChanged() { }

    internal void UpdateLife()
    {
        var shouldLive = IsEnabled && !_isGone && _node is { IsLive: true };
        if (shouldLive == IsLive) return;
        IsLive = shouldLive;
        if (shouldLive)
        {
            WentLive();
            return;
        }
        Passes.Remove(this);
        WentOff();
    }

    internal void BecomeKnown()
    {
        if (_isKnown || _isGone || this is not IRegistered) return;
        _isKnown = true;
        foreach (var roll in Roll.ForType(GetType())) roll.Add(this);
    }

    internal void Create()
    {
        if (_isGone || !Node.IsLive) return;
        if (!_isCreated)
        {
            _isCreated = true;
            if ((Answers & Callbacks.Created) != 0)
            {
                try { Created(); }
                catch (Exception error) { Log.Exception(error, this); }
            }
        }
        Join();
    }

    /// <summary>Adds the component to the per-frame updates, or queues it for `Started` if that hasn't run yet.</summary>
    private void Join()
    {
        if (!IsLive || !_isCreated) return;
        if (_isStarted) Passes.Add(this);
        else Passes.QueueStart(this);
    }

    internal void Start()
    {
        if (!IsLive || _isStarted) return;
        _isStarted = true;
        if ((Answers & Callbacks.Started) != 0)
        {
            try { Started(); }
            catch (Exception error) { Log.Exception(error, this); }
        }
        if (IsLive) Passes.Add(this);
    }

    internal void Vanish()
    {
        if (_isGone) return;
        _isGone = true;
        UpdateLife();
        if (_isKnown)
            foreach (var roll in Roll.ForType(GetType())) roll.Remove(this);
        if (_isCreated && (Answers & Callbacks.Ended) != 0) DestructionQueue.CallEndedLater(this);
    }
}
