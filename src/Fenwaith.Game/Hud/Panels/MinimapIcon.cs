namespace Fenwaith.Game;

/// <summary>The icon of a vehicle on the minimap.</summary>
public class MinimapIcon
{
    private const float BlinkSeconds = 0.5f;
    private const int BlinkCount = 7;
    private const float WatchedIconScale = 1.6f; // as large as the arrow of the player's own vehicle

    public MinimapIcon(VehicleController vehicle, Node mapImage, MinimapScale scale)
    {
        Vehicle = vehicle;
        Scale = scale;
        if (vehicle.IsMine) ViewCone = new(vehicle, mapImage);
        Node = Library.Find<Template>(GetIconPath(vehicle))!.Instantiate(mapImage);
    }

    public VehicleController Vehicle { get; }
    public Node Node { get; }

    /// <summary>Whether the icon blinks after a message from the player, even if their vehicle isn't spotted.</summary>
    public bool IsBlinking { get; private set; }

    public MinimapScale Scale { get; set; }

    /// <summary>The field of view of the player's own vehicle. Null for other vehicles.</summary>
    internal MapViewCone? ViewCone { get; }

    /// <param name="followedVehicle">The vehicle that the camera follows. A spectator sees its icon enlarged.</param>
    public void Update(Camera? camera, VehicleController? followedVehicle)
    {
        if (!IsBlinking) // otherwise, Blink shows and hides the icon
        {
            Node.IsOn = Vehicle.IsSpotted || Vehicle.IsMine;
            if (!Node.IsOn) return;
        }
        UpdatePosition();
        SetWatched(!Vehicle.IsMine && Vehicle == followedVehicle);

        if (ViewCone == null || camera == null) return;
        // Only the player's own vehicle has a view cone, and an arrow as its icon.
        Node.LocalRotation = MinimapScale.GetRotation(Vehicle.Node);
        ViewCone.Update(camera, Scale);
    }

    public void UpdatePosition() => Node.LocalPosition = Scale.ToMap(Vehicle.Node.Position);

    private void SetWatched(bool isWatched)
    {
        var iconScale = new Vector3(isWatched ? WatchedIconScale : 1);
        if (Node.LocalScale == iconScale) return;
        Node.LocalScale = iconScale;
        if (isWatched) Node.MoveToFront();
    }

    public IEnumerator<Wait> Blink()
    {
        IsBlinking = true;
        for (var i = 0; i < BlinkCount && !Node.IsGone; i++)
        {
            yield return Wait.ForSeconds(BlinkSeconds / 2);
            Node.IsOn = false;
            yield return Wait.ForSeconds(BlinkSeconds / 2);
            Node.IsOn = true;
        }
        IsBlinking = false;
    }

    public void Destroy()
    {
        Node.Destroy();
        ViewCone?.Node.Destroy();
    }

    private static string GetIconPath(VehicleController vehicle)
    {
        if (vehicle.IsMine) return "2DUI/MiniMapMyTank";
        return vehicle.IsEnemy ? "2DUI/MiniMapEnemy" : "2DUI/MiniMapFriend";
    }
}
