namespace Fenwaith.Game;

/// <summary>A shield that a player or a bot can raise for a moment. The owner's client decides when, and tells the others.</summary>
public sealed class VehicleShield(VehicleOwner owner, VehicleHealth health, VehicleVisibility visibility) : Component
{
    private double _changeTime; // when the shield was last raised or lowered

    /// <summary>Raised when the player or bot at this machine raises the shield, so that the other clients can be notified.</summary>
    public event Action? RaisedLocally;

    /// <summary>The node of the visible shield. Shells hit it while the shield is raised.</summary>
    public Node? Bubble { get; set; }
    public float RaisedSeconds { get; set; } = 1;
    public float ReloadSeconds { get; set; } = 2;
    public bool IsRaised { get; private set; }

    /// <summary>Whether the player's sniper camera is inside the shield, which must not block the view then.</summary>
    public bool IsCameraInside { get; set; }

    /// <summary>Whether the shield could be raised now, or already is.</summary>
    public bool IsReady => IsRaised || Clock.Now >= _changeTime + ReloadSeconds;

    /// <summary>The fraction of its time that a raised shield has left, or how far a lowered one has reloaded. Can exceed 1.</summary>
    public float Charge => IsRaised ? 1 - SecondsSinceChange / RaisedSeconds : SecondsSinceChange / ReloadSeconds;
    private float SecondsSinceChange => (float)(Clock.Now - _changeTime);
    private ShieldController? Visual => field ??= Bubble?.Get<ShieldController>();

    public override void OnCreated() => Bubble?.IsOn = false;

    /// <summary>Raises the shield of a vehicle that this client simulates. While the key is held, this is called in every frame.</summary>
    public void RaiseIfReloaded()
    {
        if (health.IsDestroyed || IsRaised || !IsReady) return;
        Raise();
        RaisedLocally?.Invoke();
    }

    /// <summary>Raises the shield even if it hasn't reloaded here: the owner's client has checked that, and messages can be late.</summary>
    public void Raise()
    {
        if (Bubble == null || IsRaised) return;
        // The player's own shield must not block the crosshair, and other shields must not block the camera.
        GameLayers.Assign(Bubble, Layers.GetNumber(owner.IsMine ? "MyTankCollider" : "Vehicle"));
        _changeTime = Clock.Now;
        IsRaised = true;
        Bubble.IsOn = true;
        Visual?.ActivateShield();
    }

    public void ShowHit(Vector3? hitPosition = null)
    {
        if (IsRaised) Visual?.PlayHit(hitPosition);
    }

    public override void OnFrame()
    {
        Visual?.IsVisible = !visibility.IsHidden && !IsCameraInside;
        if (IsRaised) UpdateRaised();
    }

    private void UpdateRaised()
    {
        if (Visual is { } visual && SecondsSinceChange >= RaisedSeconds - visual.FadeSeconds) visual.DeactivateShield();
        if (SecondsSinceChange < RaisedSeconds) return;
        _changeTime = Clock.Now;
        IsRaised = false;
        Bubble?.IsOn = false;
    }
}
