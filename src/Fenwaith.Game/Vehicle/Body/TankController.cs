namespace Fenwaith.Game;

/// <summary>A vehicle with a hull and a turret. Its wreck keeps the turret's direction.</summary>
public sealed class TankController : VehicleController
{
    /// <summary>Seconds from the destruction until physics stops moving the wreck.</summary>
    public const float SecondsUntilWreckFreezes = 5;

    private Node? _exhaust;

    public override void OnCreated()
    {
        base.OnCreated();
        _exhaust = Visibility.ModelRoot?.Find(VehicleNodeNames.ExhaustEmitters);
        if (_exhaust == null) Log.Error("Failed to find exhaust emitors");
    }

    public override void ApplyGraphicsQuality(bool isGfxLowQuality)
    {
        base.ApplyGraphicsQuality(isGfxLowQuality);
        if (isGfxLowQuality) Spray.LeaveWater();
        _exhaust?.IsOn = !isGfxLowQuality;
    }

    public override void Explode(Node? shooter = null)
    {
        base.Explode(shooter);
        RunAfter(SecondsUntilWreckFreezes, Wreck.Freeze);
        Spray.Remove();
        if (Wreck.Model != null) LeaveWreck(Wreck.Model);
        Wreck.StartSmoke();
        Wreck.PlayExplosion(Node, Joints.TurretPosition);
    }

    private void LeaveWreck(Node wreck)
    {
        var (turretRotation, gunRotation) = (Joints.TurretRotation, Joints.GunRotation);
        Wreck.ShowWithGuns(Weapons.Mounts);
        Joints.Find(wreck);
        Joints.RotateTurret(turretRotation);
        Joints.RotateGun(gunRotation);
        IntactModel?.IsOn = false;
    }
}
