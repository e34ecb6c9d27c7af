namespace Fenwaith.Game;

/// <summary>
/// A shield that a player or a bot can raise for a moment. The owner's client tells the other clients to show it. They limit how often they
/// accept such messages.
/// </summary>
public sealed class VehicleShield(VehicleController vehicle) : Component
{
    private double _raisedAt, _loweredAt;
    private ShieldController? _shieldVisual;

    public Node? Bubble { get; set; }
    public float ActiveSeconds { get; set; } = 1;
    public float SecondsToReload { get; set; } = 2;
    public bool IsRaised { get; private set; }
    public bool IsLoaded => Clock.Now >= _loweredAt + SecondsToReload;

    /// <summary>The HUD that shows the player how far the shield has reloaded.</summary>
    public GameHudController? Hud { get; set; }

    private float ReloadProgress => (float)(Clock.Now - _loweredAt) / SecondsToReload;
    private ShieldController? ShieldVisual => _shieldVisual ??= Bubble?.Get<ShieldController>();

    public override void Created() => Bubble?.IsOn = false;

    /// <summary>Raises the shield of a vehicle that this client simulates, and notifies the other clients.</summary>
    public void RaiseOwn()
    {
        if (vehicle.IsDestroyed || IsRaised || !IsLoaded) return; // while the key is held, this is called in every frame
        Raise();
        vehicle.tankNetwork?.SendShieldActivated();
    }

    /// <summary>
    /// Raises the shield without checking the reload time. The owner has already checked it, and another client may have received the
    /// previous use late.
    /// </summary>
    public void Raise()
    {
        if (Bubble == null || IsRaised) return;
        // The player's own shield must not block the crosshair, and other shields must not block the camera.
        VehicleController.SetLayerRecursively(Bubble, Layers.GetNumber(vehicle.isMine ? "MyTankCollider" : "Vehicle"));
        _raisedAt = Clock.Now;
        IsRaised = true;
        Bubble.IsOn = true;
        ShieldVisual?.ActivateShield();
    }

    /// <param name="at">The point at which the shield was hit, if known.</param>
    public void ShowHit(Vector3? at)
    {
        if (IsRaised) ShieldVisual?.PlayHit(at);
    }

    public override void Frame()
    {
        var seconds = (float)(Clock.Now - _raisedAt);
        // The sniper camera can be inside the player's own shield.
        var isPassedByEye = vehicle.isMine && GameManager.Instance is { IsActiveSniper: true };
        ShieldVisual?.IsVisible = !vehicle.IsCulled && !isPassedByEye;
        if (IsRaised)
        {
            if (ShieldVisual is { } look && seconds >= ActiveSeconds - look.AnimationDelayInSec) look.DeactivateShield();
            if (seconds >= ActiveSeconds) Lower();
        }
        if (vehicle.isMine) Hud?.SetShieldIndicator(IsRaised ? 1 - seconds / ActiveSeconds : ReloadProgress);
    }

    private void Lower()
    {
        _loweredAt = Clock.Now;
        IsRaised = false;
        Bubble?.IsOn = false;
        ShieldVisual?.DeactivateShield();
    }
}
