namespace Fenwaith.Game;

/// <summary>Makes a wreck come to rest in the same place for everyone, including players who connect later.</summary>
internal sealed class WreckPlacement(NetworkSession network, NetView view, VehicleController vehicle)
{
    private readonly ResponseWait _reportWait = new();

    /// <summary>Where the wreck rests for everyone. Null until the room knows that.</summary>
    private WreckPose? _finalPose;

    private VehicleProperties RoomVehicle => network.GetVehicle(vehicle.PlayerId);
    private bool IsSimulatedHere => view.IsLocallyOwned || (view.Owner == null && network.IsMaster);

    /// <summary>Moves a vehicle that is already a wreck when it arrives on this client to its resting position.</summary>
    public void PlaceAtOnce()
    {
        Update();
        if (_finalPose is { } finalPose) vehicle.Node.Place(finalPose.Position, finalPose.Rotation);
    }

    /// <summary>Called every frame for a wreck. Moves it to its resting position, or reports that position.</summary>
    public void Update()
    {
        if (_finalPose is { } finalPose) MoveTowards(finalPose.Position, finalPose.Rotation);
        else if (RoomVehicle.RestingPose is { } reportedPose && MapLimits.IsOnMap(reportedPose.Position))
        {
            _finalPose = reportedPose;
            vehicle.Wreck.Freeze();
        }
        else if (vehicle.Wreck.IsAtRest && _reportWait.IsOver && IsSimulatedHere)
        {
            // Sent as soon as the wreck rests, so that other players see it get there while it is still exploding.
            if (RoomVehicle.ReportWreckPose(vehicle.Node)) _reportWait.Begin();
        }
    }

    private void MoveTowards(Vector3 position, Quaternion rotation)
    {
        const float minDistance = RemoteVehicleMotion.MinMovement;
        var wreck = vehicle.Node;
        if (Vector3.DistanceSquared(wreck.Position, position) < minDistance * minDistance) return;
        var fraction = Math.Min(SmoothPursuit.Rate * Clock.Delta, 1);
        wreck.Place(Vector3.Lerp(wreck.Position, position, fraction), Rotations.Nlerp(wreck.Rotation, rotation, fraction));
    }
}
