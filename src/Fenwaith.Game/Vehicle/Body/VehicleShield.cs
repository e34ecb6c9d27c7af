namespace Fenwaith.Game;

/// <summary>The bubble that a player raises for a moment. Others take the owner's word for it, within limits.</summary>
public sealed class VehicleShield(VehicleController vehicle) : Component
{
    private double _raisedAt, _loweredAt;
    private ShieldController? _look;

    public Node? Bubble { get; set; }
    public float SecondsUp { get; set; } = 1;
    public float SecondsToReload { get; set; } = 2;
    public bool IsUp { get; private set; }
    public bool IsLoaded => Clock.Now >= _loweredAt + SecondsToReload;

    /// <summary>Shows the player how far it has reloaded.</summary>
    public GameHudController? Hud { get; set; }

    private float ShareLoaded => (float)(Clock.Now - _loweredAt) / SecondsToReload;
    private ShieldController? Look => _look ??= Bubble?.Get<ShieldController>();

    public override void Created() => Bubble?.IsOn = false;

    /// <summary>The owner raises it, and the others hear of it.</summary>
    public void RaiseOwn()
    {
        if (vehicle.IsDestroyed || IsUp || !IsLoaded) return; // a held key asks in every frame
        Raise();
        vehicle.tankNetwork?.SendShieldActivated();
    }

    /// <summary>When it has loaded, its owner knows. Others may have heard late of the last one.</summary>
    public void Raise()
    {
        if (Bubble == null || IsUp) return;
        // The own one doesn't stand in the own sight, and no other one is a wall to the camera.
        VehicleController.PutOnLayer(Bubble, Layers.Number(vehicle.isMine ? "MyTankCollider" : "Vehicle"));
        _raisedAt = Clock.Now;
        IsUp = true;
        Bubble.IsOn = true;
        Look?.ActivateShield();
    }

    /// <param name="at">Where it was struck, if that is known.</param>
    public void Hit(Vector3? at)
    {
        if (IsUp) Look?.PlayHit(at);
    }

    public override void Frame()
    {
        var seconds = (float)(Clock.Now - _raisedAt);
        var isPassedByEye = vehicle.isMine && GameManager.Instance is { IsActiveSniper: true }; // on its way to the scope
        Look?.IsSeen = !vehicle.IsCulled && !isPassedByEye;
        if (IsUp)
        {
            if (Look is { } look && seconds >= SecondsUp - look.AnimationDelayInSec) look.DeactivateShield();
            if (seconds >= SecondsUp) Lower();
        }
        if (vehicle.isMine) Hud?.SetShieldIndicator(IsUp ? 1 - seconds / SecondsUp : ShareLoaded);
    }

    private void Lower()
    {
        _loweredAt = Clock.Now;
        IsUp = false;
        Bubble?.IsOn = false;
        Look?.DeactivateShield();
    }
}
