namespace Fenwaith.Game;

/// <summary>
/// A shield that a player or a bot can raise for a moment. The owner's client tells the other clients to show it, and they limit how often
/// they accept such a message.
/// </summary>
public sealed class VehicleShield(VehicleController vehicle) : Component
{
    private double _shieldRaiseTime, _shieldLowerTime;
    private ShieldController? _shieldVisual;

    public Node? ShieldBubble { get; set; }
    public float ShieldSeconds { get; set; } = 1;
    public float ReloadSeconds { get; set; } = 2;
    public bool IsRaised { get; private set; }
    public bool IsReloaded => Clock.Now >= _shieldLowerTime + ReloadSeconds;

    /// <summary>The HUD that shows the player how far the shield has reloaded.</summary>
    public GameHudController? Hud { get; set; }

    private float ReloadProgress => (float)(Clock.Now - _shieldLowerTime) / ReloadSeconds;
    private ShieldController? ShieldVisual => _shieldVisual ??= ShieldBubble?.Get<ShieldController>();

    public override void OnCreated() => ShieldBubble?.IsOn = false;

    /// <summary>Raises the shield of a vehicle that this client simulates, and notifies the other clients.</summary>
    public void RaiseOwnShield()
    {
        if (vehicle.IsDestroyed || IsRaised || !IsReloaded) return; // while the key is held, this is called in every frame
        RaiseShield();
        vehicle.tankNetwork?.SendShieldActivated();
    }

    /// <summary>
    /// Raises the shield without checking whether it has reloaded, because the owner has already checked that. On other clients, the check
    /// could fail if a message arrived late.
    /// </summary>
    public void RaiseShield()
    {
        if (ShieldBubble == null || IsRaised) return;
        // The player's own shield must not block the crosshair, and other shields must not block the camera.
        VehicleController.SetLayerRecursively(ShieldBubble, Layers.GetNumber(vehicle.isMine ? "MyTankCollider" : "Vehicle"));
        _shieldRaiseTime = Clock.Now;
        IsRaised = true;
        ShieldBubble.IsOn = true;
        ShieldVisual?.ActivateShield();
    }

    /// <param name="hitPosition">The point at which the shield was hit, if known.</param>
    public void ShowHit(Vector3? hitPosition)
    {
        if (IsRaised) ShieldVisual?.PlayHit(hitPosition);
    }

    public override void OnFrame()
    {
        var secondsRaised = (float)(Clock.Now - _shieldRaiseTime);
        // The sniper camera can be inside the player's own shield.
        var isCameraInside = vehicle.isMine && GameManager.Instance is { IsActiveSniper: true };
        ShieldVisual?.IsVisible = !vehicle.IsCulled && !isCameraInside;
        if (IsRaised)
        {
            if (ShieldVisual is { } visual && secondsRaised >= ShieldSeconds - visual.AnimationDelayInSec) visual.DeactivateShield();
            if (secondsRaised >= ShieldSeconds) LowerShield();
        }
        if (vehicle.isMine) Hud?.ShiedButtonIndicator.Setup(IsRaised ? 1 - secondsRaised / ShieldSeconds : ReloadProgress);
    }

    private void LowerShield()
    {
        _shieldLowerTime = Clock.Now;
        IsRaised = false;
        ShieldBubble?.IsOn = false;
        ShieldVisual?.DeactivateShield();
    }
}
