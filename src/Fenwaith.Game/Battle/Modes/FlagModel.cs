namespace Fenwaith.Game;

/// <summary>Places a visible flag, which consists of a pole and a cloth, on the ground or on the vehicle that carries it.</summary>
internal sealed class FlagModel
{
    private const float CarriedFlagScale = 0.6f, MaxGroundDistance = 200;
    private const float PoleDepthInVehicle = 2, PoleDepthInWreck = 0.8f;

    /// <summary>Metres between the crosshair and a flag that the player carries, which is to the left of it.</summary>
    private const float CrosshairDistance = 1;

    /// <summary>Height of the crosshair above the foot of a flag that the player carries, in metres.</summary>
    private const float CrosshairHeightAboveFoot = 2;

    private readonly Node _flag;
    private readonly List<Model> _models = [];

    public FlagModel(Node flag)
    {
        _flag = flag;
        flag.GetBelow(_models);
    }

    public void PlaceAt(Node groundNode)
    {
        _flag.Place(groundNode.Position, groundNode.Rotation);
        _flag.LocalScale = Vector3.One;
        SetSeeThrough(true);
    }

    public void PlaceOnVehicle(VehicleController carrier, PlayerCamera? camera)
    {
        _flag.LocalScale = new(CarriedFlagScale);
        SetSeeThrough(carrier != camera?.FollowedVehicle); // on the followed vehicle, the flag stays opaque
        var topHeight = carrier.CameraTarget?.LocalPosition.Y ?? 0; // the camera's target is on top of the vehicle
        if (carrier.IsDestroyed && TryPlaceOnWreck(carrier.Node.Position + new Vector3(0, topHeight, 0))) return;
        var footPosition = carrier.Node.ToWorld(new(0, Math.Max(0, topHeight - PoleDepthInVehicle), 0));
        var isOnOwnVehicle = carrier is { IsMine: true, IsDestroyed: false };
        if (camera != null && isOnOwnVehicle) PlaceBesideCrosshair(carrier, footPosition, camera.Node.Right);
        else _flag.Place(footPosition, carrier.Node.Rotation);
    }

    private void SetSeeThrough(bool becomesSeeThrough)
    {
        foreach (var model in _models) model.BecomesSeeThrough = becomesSeeThrough;
    }

    /// <summary>Places the flag upright on a wreck, or on the ground if the vehicle blew up without leaving one.</summary>
    private bool TryPlaceOnWreck(Vector3 startPosition)
    {
        var solidLayers = GameLayers.BotSightMask; // what bots can't see through is solid
        if (!Rays.Raycast(startPosition, -Vector3.UnitY, MaxGroundDistance, solidLayers, out var groundHit)) return false;
        _flag.Place(groundHit.Point - new Vector3(0, PoleDepthInWreck, 0), Quaternion.Identity);
        return true;
    }

    /// <summary>Moves the flag to the left, clear of the crosshair. On a slope, the pole leans to the left as well.</summary>
    private void PlaceBesideCrosshair(VehicleController ownVehicle, Vector3 centralFootPosition, Vector3 cameraRight)
    {
        var vehicleUp = ownVehicle.Node.Up;
        var rightAlongRoof = cameraRight - vehicleUp * Vector3.Dot(cameraRight, vehicleUp);
        var footPosition = centralFootPosition - rightAlongRoof * CrosshairDistance;
        var distanceToLeft = -Vector3.Dot(footPosition - ownVehicle.Node.Position, cameraRight);
        var missingDistance = Math.Max(0, CrosshairDistance - distanceToLeft);
        var poleDirection = Vector3.UnitY * CrosshairHeightAboveFoot - cameraRight * missingDistance;
        var forward = Vector3.Cross(Vector3.UnitY, cameraRight);
        _flag.Place(footPosition, Rotations.LookAlong(forward, poleDirection));
    }
}
