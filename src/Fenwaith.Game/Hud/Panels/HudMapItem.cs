namespace Fenwaith.Game;

/// <summary>One vehicle on the minimap.</summary>
public sealed partial class HudMapItem
{
    private const float BlinkSeconds = 0.5f;
    private const int BlinkCount = 7;

    /// <summary>
    /// Scale of the icon for the vehicle that a spectator is watching. Makes it as large as the arrow for the player's own vehicle.
    /// </summary>
    private const float WatchedIconScale = 1.6f;

    private MinimapScale _scale;
    private readonly MapViewCone? _viewCone;

    public HudMapItem(VehicleController vehicle, Node miniMapSprite, MinimapScale scale)
    {
        Vehicle = vehicle;
        _scale = scale;
        if (vehicle.isMine) _viewCone = new(vehicle, miniMapSprite, scale);
        Icon = Library.Find<Template>(GetIconPath(vehicle))!.Instantiate(miniMapSprite);
    }

    public VehicleController Vehicle { get; }
    public Node Icon { get; }

    /// <summary>The field of view of the player's own vehicle. Null for other vehicles.</summary>
    public Node? ViewConeNode => _viewCone?.Node;
    public bool IsGone => Icon.IsGone;

    /// <summary>Whether the vehicle's icon is blinking after a message from its player.</summary>
    public bool IsBlinking { get; private set; }

    /// <summary>Shows the vehicle if the player can see it.</summary>
    /// <param name="followedVehicle">The vehicle that the camera follows.</param>
    public void Update(Camera? camera, VehicleController? followedVehicle)
    {
        if (!IsBlinking) Icon.IsOn = Vehicle.IsSpotted || Vehicle.isMine;
        if (!IsBlinking && !Icon.IsOn) return;
        UpdatePosition();
        SetWatched(!Vehicle.isMine && Vehicle == followedVehicle);
        if (_viewCone == null || camera == null) return;
        Icon.LocalRotation = MinimapScale.GetRotation(Vehicle.Node);
        _viewCone.Update(camera);
    }

    public void SetupKoef(MinimapScale scale) => _scale = scale;
    public void UpdatePosition() => Icon.LocalPosition = _scale.ToMap(Vehicle.Node.Position);

    /// <summary>Enlarges the icon if a spectator is watching this vehicle, and draws it in front of the others.</summary>
    private void SetWatched(bool isWatched)
    {
        var scale = new Vector3(isWatched ? WatchedIconScale : 1);
        if (Icon.LocalScale == scale) return;
        Icon.LocalScale = scale;
        if (isWatched) Icon.SetSiblingIndex(-1);
    }

    public IEnumerator<Wait> Blink()
    {
        IsBlinking = true;
        for (var i = 0; i < BlinkCount && !IsGone; i++)
        {
            yield return Wait.ForSeconds(BlinkSeconds / 2);
            Icon.IsOn = false;
            yield return Wait.ForSeconds(BlinkSeconds / 2);
            Icon.IsOn = true;
        }
        IsBlinking = false;
    }

    public void DestroyIcons()
    {
        Icon.Destroy();
        ViewConeNode?.Destroy();
    }

    private static string GetIconPath(VehicleController vehicle)
    {
        if (vehicle.isMine) return "2DUI/MiniMapMyTank";
        return vehicle.IsEnemy ? "2DUI/MiniMapEnemy" : "2DUI/MiniMapFriend";
    }
}
