namespace Fenwaith.Game;

/// <summary>
/// The gun sight at the centre of the screen. The player's vehicle has two of them: one for the normal view and one for the sniper view.
/// </summary>
public sealed partial class GunSightuUI : Component
{
    private VehicleController? _vehicle;
    private Color _normalCenterColor;

    /// <summary>The node whose centre is the point at which the vehicle aims.</summary>
    public required Node GunSight { get; init; }
    public required Widget CenterGunsight { get; init; }
    public required Color CenterGunsightActiveColor { get; init; }
    public required ReloadDisplay Reload { get; init; }
    public required BurstDisplay Burst { get; init; }

    /// <summary>Null for sights that don't show the vehicle's state.</summary>
    public SightStatus? Status { get; init; }

    public bool IsActive => Node.IsOn;

    public override void OnCreated() => _normalCenterColor = CenterGunsight.Color;

    public void Setup(VehicleController vehicle)
    {
        _vehicle = vehicle;
        Burst.Setup(vehicle.Stats);
    }

    public void Activate()
    {
        Status?.Reset();
        Node.IsOn = true;
    }

    public void DeActivate() => Node.IsOn = false;

    /// <summary>Highlights the centre of the gun sight while an enemy is behind it.</summary>
    public void ActivateCenter() => CenterGunsight.Color = CenterGunsightActiveColor;
    public void DeactivateCenter() => CenterGunsight.Color = _normalCenterColor;

    public Vector3 ResolveGunSightScreenPointForRaycast() => GuiUtils.GetScreenPointOfCenteredGuiTexture(GunSight);

    /// <summary>Updates the displayed values. Must be called in every frame in which this gun sight is visible.</summary>
    public void UpdateGui()
    {
        if (_vehicle is not { } vehicle) return;
        Reload.Show(vehicle.Weapons);
        Burst.Show(vehicle);
        Status?.Show(vehicle);
    }
}
