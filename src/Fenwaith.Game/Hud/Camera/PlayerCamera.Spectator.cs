namespace Fenwaith.Game;

// Who is destroyed sees the own wreck for a moment, and then watches the own side.
public sealed partial class PlayerCamera
{
    private const float SecondsAtWreck = 3.5f, WreckPace = 2.5f;

    private int nextCameraTankIndex;

    void IBattleListener.VehicleDestroyed(VehicleController vehicle, VehicleController? shooter)
    {
        if (vehicle == targetVehicle) Begin(LeaveWreck(vehicle));
    }

    /// <summary>The next of the own side, at the same angle.</summary>
    public void MoveCameraToNextLiveTank()
    {
        if (GameManager.Instance?.GetMyTankAndAllLiveFriends() is { Count: > 0 } friends) Follow(friends[++nextCameraTankIndex % friends.Count]);
    }

    private IEnumerator<Wait> LeaveWreck(VehicleController wreck)
    {
        yield return Wait.Seconds(SecondsAtWreck);
        if (targetVehicle != wreck || GameManager.Instance is not { IsGameOver: false } battle) yield break;
        var friends = battle.GetMyTankAndAllLiveFriends();
        for (var i = 0; i < friends.Count; i++)
        {
            var next = friends[++nextCameraTankIndex % friends.Count];
            if (next.IsDestroyed) continue;
            Follow(next);
            yield break;
        }
    }

    private void Follow(VehicleController vehicle)
    {
        SetTarget(vehicle.CameraTarget);
        GameGuiManager.Instance?.SetupSpectatedTankInfo(vehicle);
    }
}
