namespace Fenwaith.Game;

/// <summary>A touch control that follows a finger. A finger never moves more than one control.</summary>
public abstract partial class Joy : Component, IRegistered
{
    private const int None = -1;

    private int _fingerId = None;

    public bool IsFingerDown => _fingerId != None;

    /// <summary>Stops following the finger, as if it had been lifted.</summary>
    public virtual void Release() => _fingerId = None;

    public override void OnFrame()
    {
        foreach (var touch in Controls.Touches)
        {
            var isAvailable = touch.Phase != TouchPhase.Ended && (!IsFingerDown || TakesPrecedence(touch));
            if (isAvailable && !BelongsToOtherControl(touch) && AcceptsTouch(touch))
            {
                _fingerId = touch.Finger;
                OnTouchAccepted(touch);
            }
            if (touch.Finger != _fingerId) continue;
            UpdateTouch(touch);
            if (touch.Phase == TouchPhase.Ended) Release();
        }
    }

    /// <summary>Whether this control should follow a finger that doesn't belong to any other control.</summary>
    protected abstract bool AcceptsTouch(in Touch touch);

    /// <summary>Called when the control begins to follow a finger.</summary>
    protected virtual void OnTouchAccepted(in Touch touch) { }

    /// <summary>Whether a finger takes precedence over the one that the control is following.</summary>
    protected virtual bool TakesPrecedence(in Touch touch) => false;

    /// <summary>Called every frame for the finger that the control follows, and when it's lifted.</summary>
    protected abstract void UpdateTouch(in Touch touch);

    /// <summary>Whether the finger belongs to another control, for example because that one is on top.</summary>
    private bool BelongsToOtherControl(in Touch touch)
    {
        if (touch.StartWidget?.Node.Get<Joy>() is { } touchedControl) return touchedControl != this;
        foreach (var otherControl in Registry<Joy>.All)
            if (otherControl != this && otherControl._fingerId == touch.Finger) return true;
        return false;
    }
}
