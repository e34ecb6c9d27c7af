namespace Fenwaith.Game;

// Who is destroyed sees the own wreck for a moment, and then watches the own side.
public sealed partial class PlayerCamera
{
    private const float SecondsAtWreck = 3.5f, WreckPace = 2.5f;

    /// <summary>Degrees and their pace, and for how long the camera stays as the player has turned it.</summary>
    private const float RoundStep = 25, RoundPace = 2, NearlyRound = 2, SecondsAsTurned = 3;

    private int nextCameraTankIndex;
    private double _turnedAt = double.NegativeInfinity;
    private float? _roundTo;

    void IBattleListener.VehicleDestroyed(VehicleController vehicle, VehicleController? shooter)
    {
        if (vehicle == targetVehicle) ShowWreck(vehicle);
    }

    /// <summary>Called again when the player comes back to his wreck after a lost connection.</summary>
    public void ShowWreck(VehicleController wreck) => Begin(LeaveWreck(wreck));

    /// <summary>
    /// The next living one of the own side, at the same angle. The own wreck is left out: half of the robots burst and leave none.
    /// </summary>
    public void MoveCameraToNextLiveTank()
    {
        if (GameManager.Instance?.GetMyTankAndAllLiveFriends() is not { } friends) return;
        for (var i = 0; i < friends.Count; i++)
        {
            var next = friends[++nextCameraTankIndex % friends.Count];
            if (next.IsDestroyed) continue;
            Follow(next);
            return;
        }
    }

    private IEnumerator<Wait> LeaveWreck(VehicleController wreck)
    {
        yield return Wait.Seconds(SecondsAtWreck);
        if (targetVehicle == wreck && GameManager.Instance is { IsGameOver: false }) MoveCameraToNextLiveTank();
    }

    private void Follow(VehicleController vehicle)
    {
        SetTarget(vehicle.CameraTarget);
        GameGuiManager.Instance?.SetupSpectatedTankInfo(vehicle);
    }

    /// <summary>
    /// Who only watches can do so from any side: with a wall behind the vehicle the camera goes round to where there is room.
    /// </summary>
    private void GoRound()
    {
        if (targetVehicle is null or { isMine: true, IsDestroyed: false } || Clock.Now < _turnedAt + SecondsAsTurned)
        {
            _roundTo = null;
            return;
        }
        _roundTo ??= HasRoomAt(y) ? null : NearestRoom();
        if (_roundTo is not { } heading) return;
        var left = MathUtils.ClampAngleWithin180(heading - y);
        y = (y + left * MathUtils.ShareOfWay(RoundPace, Clock.Delta) + 360) % 360;
        if (MathF.Abs(left) < NearlyRound) _roundTo = null;
    }

    private float? NearestRoom()
    {
        for (var aside = RoundStep; aside < 180; aside += RoundStep)
        {
            if (HasRoomAt(y + aside)) return y + aside;
            if (HasRoomAt(y - aside)) return y - aside;
        }
        return null;
    }

    private bool HasRoomAt(float heading)
    {
        var ahead = Vector3.Transform(Vector3.UnitZ, Turns.FromAngles(new(x, heading, 0)));
        return BestRise(targetPosition, -ahead) != null;
    }
}
