namespace Fenwaith.Game;

// Wrecks lie in the same place for everyone. The client that moves one reports once where it came to rest, and the room remembers that for
// players who connect later.
public sealed partial class TankNetwork
{
    private const float ReportRetrySeconds = 1;

    private (Vector3 Place, Quaternion Turn)? _restingPlace;
    private double _nextReportAt;

    /// <summary>Whether another client moves the wreck.</summary>
    public bool IsMovedElsewhere => _view is { IsLocallyOwned: false, Owner: not null };

    private bool IsMovedHere => _view is { IsLocallyOwned: true } || IsDriverAway && GameNetwork.IsMaster;

    /// <summary>Moves a vehicle to its resting place, if it's already a wreck when it arrives on this client.</summary>
    private void PlaceWreck(VehicleController wreck)
    {
        UpdateWreck(wreck);
        if (_restingPlace is { } rest) Node.Place(rest.Place, rest.Turn);
    }

    /// <summary>Called in each frame of a wreck. Moves it to its resting place, or reports that place if the wreck is moved here.</summary>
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
            // Sent at once, so that the others see the wreck come to that place while it's still exploding.
            if (RoomPropsManager.ReportRestingPlace(_playerId, Node)) _nextReportAt = Clock.Now + ReportRetrySeconds;
        }
    }
}
