namespace Fenwaith.Game;

/// <summary>The gun sight at the centre of the screen. The normal view and the sniper view have one each.</summary>
public class GunSight : Component
{
    private VehicleController? _vehicle;
    private Color _normalCentreColor;

    /// <summary>The node whose centre is the point at which the vehicle aims.</summary>
    public required Node AimNode { get; init; }
    public required Widget Centre { get; init; }
    public required Color HighlightColor { get; init; }
    public required ReloadDisplay Reload { get; init; }
    public required BurstDisplay Burst { get; init; }

    /// <summary>Null for sights that don't show the vehicle's state.</summary>
    public SightStatus? Status { get; init; }

    public override void OnCreated() => _normalCentreColor = Centre.Color;

    public void SetVehicle(VehicleController vehicle)
    {
        _vehicle = vehicle;
        Burst.ShowBurstSize(vehicle.Stats);
    }

    public void Show()
    {
        Status?.Reset();
        Node.IsOn = true;
    }

    public void Hide() => Node.IsOn = false;

    public void Highlight() => Centre.Color = HighlightColor;
    public void RemoveHighlight() => Centre.Color = _normalCentreColor;

    public Vector3 GetAimPixel() => GuiUtils.GetScreenPointOfCenteredGuiTexture(AimNode);

    /// <summary>Updates the displayed values. Must be called in every frame in which this gun sight is visible.</summary>
    public void Refresh()
    {
        if (_vehicle is not { } vehicle) return;
        Reload.Show(vehicle.Weapons);
        Burst.Show(vehicle);
        Status?.Show(vehicle);
    }
}
