namespace Fenwaith.Game;

// Wrecks lie in the same place for everyone. The client that moves one reports once where it came to rest, and the room remembers that for
// players who connect later.
public sealed partial class TankNetwork
{
    private const float SecondsToAnswer = 1;

    private (Vector3 Place, Quaternion Turn)? _rest;
    private double _saysRestAt;

    /// <summary>Whether another client moves the wreck.</summary>
    public bool IsMovedElsewhere => _view is { IsOwnedHere: false, Owner: not null };

    private bool IsMovedHere => _view is { IsOwnedHere: true } || IsDriverAway && GameNetwork.IsMaster;

    /// <summary>Moves a vehicle to its resting place, if it's already a wreck when it arrives on this client.</summary>
    private void LieDown(VehicleController wreck)
    {
        LetRest(wreck);
        if (_rest is { } rest) Node.Place(rest.Place, rest.Turn);
    }

    /// <summary>Called in each frame of a wreck. Moves it to its resting place, or reports that place if the wreck is moved here.</summary>
    private void LetRest(VehicleController wreck)
    {
        if (_rest is { } rest) CopyMotion.Settle(Node, rest.Place, rest.Turn);
        else if (RoomPropsManager.RestOf(_playerId) is { } told && PlaceJudge.IsOnMap(told.Place))
        {
            _rest = told;
            wreck.ComeToRest();
        }
        else if (wreck.IsTankDeadAndParalized && Clock.Now >= _saysRestAt && IsMovedHere)
        {
            // Sent at once, so that the others see the wreck come to that place while it's still exploding.
            if (RoomPropsManager.SayRest(_playerId, Node)) _saysRestAt = Clock.Now + SecondsToAnswer;
        }
    }
}
