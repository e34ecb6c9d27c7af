namespace Fenwaith.Game;

// Wrecks come to rest in the same position for everyone. The client that simulates a wreck reports that position once, and the room keeps
// it for players who connect later.
public sealed partial class TankNetwork
{
    private const float ReportRetrySeconds = 1;

    private (Vector3 Position, Quaternion Rotation)? _finalPose;
    private double _nextReportTime;

    /// <summary>Whether another client simulates the wreck.</summary>
    public bool IsSimulatedElsewhere => _view is { IsLocallyOwned: false, Owner: not null };

    private bool IsSimulatedHere => _view is { IsLocallyOwned: true } || IsDriverAway && GameNetwork.IsMaster;

    /// <summary>Moves a vehicle that is already a wreck when it arrives on this client to its resting position.</summary>
    private void PlaceWreck(VehicleController wreck)
    {
        UpdateWreck(wreck);
        if (_finalPose is { } finalPose) Node.Place(finalPose.Position, finalPose.Rotation);
    }

    /// <summary>
    /// Called every frame for a wreck. Moves it to its resting position, or reports that position if this client simulates the wreck.
    /// </summary>
    private void UpdateWreck(VehicleController wreck)
    {
        if (_finalPose is { } finalPose) RemoteVehicleMotion.MoveWreckTowards(Node, finalPose.Position, finalPose.Rotation);
        else if (RoomPropsManager.GetWreckPose(_playerId) is { } reportedPose && PositionValidator.IsOnMap(reportedPose.Position))
        {
            _finalPose = reportedPose;
            wreck.FreezeWreck();
        }
        else if (wreck.IsTankDeadAndParalized && Clock.Now >= _nextReportTime && IsSimulatedHere)
        {
            // Sent immediately, so that other players see the wreck reach its final position while it is still exploding.
            if (RoomPropsManager.ReportWreckPose(_playerId, Node)) _nextReportTime = Clock.Now + ReportRetrySeconds;
        }
    }
}
