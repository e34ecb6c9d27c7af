namespace Fenwaith.Game;

// Wrecks lie in the same place for everybody.
// Whoever moves one says once where it came to rest, and the room keeps that for those who come later.
public sealed partial class TankNetwork
{
    private const float SecondsToAnswer = 1;

    private (Vector3 Place, Quaternion Turn)? _rest;
    private double _saysRestAt;

    /// <summary>Somebody else's machine moves it.</summary>
    public bool IsMovedElsewhere => _view is { IsOwnedHere: false, Owner: not null };

    private bool IsMovedHere => _view is { IsOwnedHere: true } || IsDriverAway && GameNetwork.IsMaster;

    /// <summary>For a vehicle that comes as a wreck.</summary>
    private void LieDown(VehicleController wreck)
    {
        LetRest(wreck);
        if (_rest is { } rest) Node.Place(rest.Place, rest.Turn);
    }

    /// <summary>One frame of a wreck.</summary>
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
            // At once, so that the others see it come there while it still bursts.
            if (RoomPropsManager.SayRest(_playerId, Node)) _saysRestAt = Clock.Now + SecondsToAnswer;
        }
    }
}
