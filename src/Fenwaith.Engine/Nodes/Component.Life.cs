namespace Fenwaith.Engine;

public abstract partial class Component
{
    // The component's index in the list of each UpdatePass, or -1 if it isn't in that list.
    internal int FramePassIndex = -1, LateFramePassIndex = -1, PhysicsPassIndex = -1;

    protected Component() => OverriddenCallbacks = CallbackFinder.FindOverridden(GetType());

    /// <summary>The callbacks that the component's class overrides.</summary>
    internal Callbacks OverriddenCallbacks { get; }

    internal bool HasNode => _node != null;
    internal bool IsStarted => _isStarted;

    internal void AttachTo(Node node) => _node = node;

    /// <summary>
    /// Called when the component becomes live, before any `Created`. The engine's own components (models, speakers, colliders) register
    /// here.
    /// </summary>
    internal virtual void OnActivated() { }

    /// <summary>Called when the component stops being live.</summary>
    internal virtual void OnDeactivated() { }

    /// <summary>
    /// Called when the node has been moved, rotated or scaled. Further changes aren't reported until the new transform has been read.
    /// </summary>
    internal virtual void OnTransformChanged() { }

    internal virtual void OnLayerChanged() { }

    internal void UpdateLiveState()
    {
        var shouldBeLive = IsEnabled && !_isGone && _node is { IsLive: true };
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

    internal void Register()
    {
        if (_isRegistered || _isGone || this is not IRegistered) return;
        _isRegistered = true;
        foreach (var registrar in Registrar.GetRegistrars(GetType())) registrar.Add(this);
    }

    internal void CallOnCreated()
    {
        if (_isGone || !Node.IsLive) return;
        if (!_isCreated)
        {
            _isCreated = true;
            if ((OverriddenCallbacks & Callbacks.OnCreated) != 0)
            {
                try { OnCreated(); }
                catch (Exception error) { Log.Exception(error, this); }
            }
        }
        AddToUpdates();
    }

    /// <summary>Adds the component to the per-frame updates, or queues it for OnStarted if that hasn't run yet.</summary>
    private void AddToUpdates()
    {
        if (!IsLive || !_isCreated) return;
        if (_isStarted) UpdatePasses.Add(this);
        else UpdatePasses.QueueStart(this);
    }

    internal void CallOnStarted()
    {
        if (!IsLive || _isStarted) return;
        _isStarted = true;
        if ((OverriddenCallbacks & Callbacks.OnStarted) != 0)
        {
            try { OnStarted(); }
            catch (Exception error) { Log.Exception(error, this); }
        }
        if (IsLive) UpdatePasses.Add(this);
    }

    internal void MarkDestroyed()
    {
        if (_isGone) return;
        _isGone = true;
        UpdateLiveState();
        if (_isRegistered)
            foreach (var registrar in Registrar.GetRegistrars(GetType())) registrar.Remove(this);
        if (_isCreated && (OverriddenCallbacks & Callbacks.OnDestroyed) != 0) DestructionQueue.QueueEndedCallback(this);
    }
}
