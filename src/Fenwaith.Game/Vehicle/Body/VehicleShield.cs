namespace Fenwaith.Game;

/// <summary>
/// A shield that a player or a bot can raise for a moment. The owner's client tells the other clients to show it, and they limit how often
/// they accept such a message.
/// </summary>
public sealed class VehicleShield(VehicleController vehicle) : Component
{
    /// <summary>Time at which the shield was last raised or lowered.</summary>
    private double _changeTime;
    private ShieldController? _visual;

    public Node? Bubble { get; set; }

    /// <summary>Seconds for which the shield stays raised.</summary>
    public float RaisedSeconds { get; set; } = 1;
    public float ReloadSeconds { get; set; } = 2;
    public bool IsRaised { get; private set; }
    public bool IsReloaded => IsRaised || Clock.Now >= _changeTime + ReloadSeconds;

    private float SecondsSinceChange => (float)(Clock.Now - _changeTime);
    private ShieldController? Visual => _visual ??= Bubble?.Get<ShieldController>();

    public override void OnCreated() => Bubble?.IsOn = false;

    /// <summary>Raises the shield of a vehicle that this client simulates, and notifies the other clients.</summary>
    public void RaiseIfReloaded()
    {
        if (vehicle.IsDestroyed || IsRaised || !IsReloaded) return; // while the key is held, this is called in every frame
        Raise();
        vehicle.tankNetwork?.SendShieldActivated();
    }

    /// <summary>
    /// Raises the shield without checking whether it has reloaded, because the owner has already checked that. On other clients, the check
    /// could fail if a message arrived late.
    /// </summary>
    public void Raise()
    {
        if (Bubble == null || IsRaised) return;
        // The player's own shield must not block the crosshair, and other shields must not block the camera.
        VehicleController.SetLayerRecursively(Bubble, Layers.GetNumber(vehicle.isMine ? "MyTankCollider" : "Vehicle"));
        _changeTime = Clock.Now;
        IsRaised = true;
        Bubble.IsOn = true;
        Visual?.ActivateShield();
    }

    /// <param name="hitPosition">The point at which the shield was hit, if known.</param>
    public void ShowHit(Vector3? hitPosition = null)
    {
        if (IsRaised) Visual?.PlayHit(hitPosition);
    }

    public override void OnFrame()
    {
        // The sniper camera can be inside the player's own shield.
        var isCameraInside = vehicle.isMine && vehicle.gameManager is { View.IsSniperActive: true };
        Visual?.IsVisible = !vehicle.IsCulled && !isCameraInside;
        if (IsRaised)
        {
            if (Visual is { } visual && SecondsSinceChange >= RaisedSeconds - visual.AnimationDelayInSec) visual.DeactivateShield();
            if (SecondsSinceChange >= RaisedSeconds) Lower();
        }
        if (!vehicle.isMine) return;
        var charge = IsRaised ? 1 - SecondsSinceChange / RaisedSeconds : SecondsSinceChange / ReloadSeconds;
        vehicle.gameManager?.Gui?.ControlPanel.ShiedButtonIndicator.Setup(charge);
    }

    private void Lower()
    {
        _changeTime = Clock.Now;
        IsRaised = false;
        Bubble?.IsOn = false;
        Visual?.DeactivateShield();
    }
}
