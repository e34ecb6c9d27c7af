namespace Fenwaith.Game;

/// <summary>What the player aims with: a gun sight for each view, and a reticle where the gun points.</summary>
public sealed class GunSights
{
    private GunSight? _normalSight, _sniperSight; // null until the player has a vehicle, which determines their look

    // Parent nodes of the two gun sights
    public required Node NormalParent { get; init; }
    public required Node SniperParent { get; init; }
    public required Reticle Reticle { get; init; }
    public required Node HitMarker { get; init; }

    /// <summary>Darkens the edges of the screen in the sniper view.</summary>
    public required Node SniperBorder { get; init; }

    /// <summary>The button that changes the camera's distance. It's hidden in the sniper view.</summary>
    public required Node CameraButton { get; init; }

    public bool IsSniperView { get; private set; }

    /// <summary>The point on the screen at which the player aims, in pixels.</summary>
    public Vector3 AimPixel => Current?.GetAimPixel() ?? new(Screen.Width / 2f, Screen.Height / 2f, 0);

    /// <summary>The point on the screen at which the gun is pointing, in pixels.</summary>
    public Vector3 GunPixel => GuiUtils.GetScreenPointOfCenteredGuiTexture(Reticle.Node);

    private GunSight? Current => IsSniperView ? _sniperSight : _normalSight;

    /// <summary>Creates the gun sights for the player's vehicle, or reuses them after a reconnect.</summary>
    public void SetVehicle(VehicleController vehicle)
    {
        _normalSight ??= Create(vehicle.Aiming.Crosshair, NormalParent);
        _sniperSight ??= Create(vehicle.Aiming.SniperCrosshair, SniperParent);
        _normalSight?.SetVehicle(vehicle);
        _sniperSight?.SetVehicle(vehicle);
        Reticle.AimAssist = vehicle.Aiming.Player.Assist;
    }

    private static GunSight? Create(Template? template, Node parent)
    {
        var gunSight = template?.Instantiate(parent).Get<GunSight>();
        gunSight?.Hide();
        return gunSight;
    }

    public void Update(VehicleController vehicle)
    {
        Current?.Refresh();
        var maxSpeed = Math.Max(vehicle.Stats.MaxSpeed, 1);
        Reticle.Spread.SpeedFraction = Math.Abs(vehicle.CurrentSpeed / maxSpeed);
    }

    /// <summary>Shows the gun sight and the reticle when the player gets control of the vehicle.</summary>
    public void Show()
    {
        ShowNormalSight();
        Reticle.IsVisible = true;
    }

    public void ShowNormalSight() => _normalSight?.Show();

    public void Hide()
    {
        Reticle.IsVisible = false;
        _normalSight?.Hide();
        _sniperSight?.Hide();
        IsSniperView = false;
    }

    public void SwitchView(bool isSniper)
    {
        IsSniperView = isSniper;
        var (oldSight, newSight) = isSniper ? (_normalSight, _sniperSight) : (_sniperSight, _normalSight);
        oldSight?.Hide();
        newSight?.Show();
        SniperBorder.IsOn = isSniper;
        CameraButton.IsOn = !isSniper;
        Reticle.IsZoomed = isSniper;
    }

    /// <summary>Highlights the centre of the gun sight while an enemy is behind it.</summary>
    public void Highlight() => Current?.Highlight();

    /// <summary>Removes the highlight from both gun sights, because the view may have changed since.</summary>
    public void RemoveHighlight()
    {
        _normalSight?.RemoveHighlight();
        _sniperSight?.RemoveHighlight();
    }

    /// <summary>Moves the gun sights and the hit marker up from the centre of the screen.</summary>
    /// <param name="fraction">How far to move them: 1 is the upper edge of the screen.</param>
    public void Raise(float fraction)
    {
        var offset = new Vector2(0, MathF.Round(fraction * Screen.Height / 2));
        NormalParent.Area.VisualOffset = offset;
        SniperParent.Area.VisualOffset = offset;
        HitMarker.Area.VisualOffset = offset;
    }
}
