namespace Fenwaith.Game;

// Wrecks come to rest in the same position for everyone. The client that simulates a wreck reports that position once, and the room keeps
// it for players who connect later.
public sealed partial class TankNetwork
{
    private const float ReportRetrySeconds = 1;

    private (Vector3 Place, Quaternion Turn)? _restingPlace;
    private double _nextReportAt;

    /// <summary>Whether another client simulates the wreck.</summary>
    public bool IsMovedElsewhere => _view is { IsLocallyOwned: false, Owner: not null };

    private bool IsMovedHere => _view is { IsLocallyOwned: true } || IsDriverAway && GameNetwork.IsMaster;

    /// <summary>Moves a vehicle that is already a wreck when it arrives on this client to its resting position.</summary>
    private void PlaceWreck(VehicleController wreck)
    {
        UpdateWreck(wreck);
        if (_restingPlace is { } rest) Node.Place(rest.Place, rest.Turn);
    }

    /// <summary>
    /// Called every frame for a wreck. Moves it to its resting position, or reports that position if this client simulates the wreck.
    /// </summary>
    private void UpdateWreck(VehicleController wreck)
    {
        if (_restingPlace is { } rest) RemoteVehicleMotion.MoveWreckTowards(Node, rest.Place, rest.Turn);
        else if (RoomPropsManager.RestingPlaceOf(_playerId) is { } told && PositionValidator.IsOnMap(told.Place))
        {
            _restingPlace = told;
            wreck.FreezeWreck();
        }
        else if (wreck.IsTankDeadAndParalized && Clock.Now >= _nextReportAt && IsMovedHere)
        {
            // Sent immediately, so that other players see the wreck reach its final position while it is still exploding.
            if (RoomPropsManager.ReportRestingPlace(_playerId, Node)) _nextReportAt = Clock.Now + ReportRetrySeconds;
        }
    }
}
