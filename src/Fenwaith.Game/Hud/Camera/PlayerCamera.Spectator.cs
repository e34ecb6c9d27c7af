using Fenwaith.Net;

namespace Fenwaith.Game;

// Players whose vehicle is destroyed see its wreck for a moment, and then watch their own side.
public sealed partial class PlayerCamera : IRoomListener
{
    private const float SecondsAtWreck = 3.5f, WreckPace = 2.5f;

    private int nextCameraTankIndex;

    void IBattleListener.VehicleDestroyed(VehicleController vehicle)
    {
        if (vehicle == targetVehicle) ShowWreck(vehicle);
    }

    /// <summary>Stops watching a player who has left, unless they come back soon: the empty vehicle only stands still.</summary>
    void IRoomListener.PlayerLeft(Player player) => After(SecondsAtWreck, LeaveAbandonedVehicle);

    /// <summary>Called again when the player reconnects and finds a wreck.</summary>
    public void ShowWreck(VehicleController wreck) => Begin(LeaveWreck(wreck));

    /// <summary>
    /// Watches the next living vehicle of the player's side, at the same angle. Leaves out the player's own wreck, because half of the
    /// robots explode without one, and vehicles whose driver is away, unless there are no others.
    /// </summary>
    public void MoveCameraToNextLiveTank()
    {
        if (GameManager.Instance?.GetMyTankAndAllLiveFriends() is not { } friends) return;
        var isAnyoneThere = friends.Exists(IsActive);
        for (var i = 0; i < friends.Count; i++)
        {
            var next = friends[++nextCameraTankIndex % friends.Count];
            if (isAnyoneThere ? !IsActive(next) : next.IsDestroyed) continue;
            Follow(next);
            return;
        }
    }

    private static bool IsActive(VehicleController friend) => friend is { IsDestroyed: false, tankNetwork: not { IsDriverAway: true } };

    private IEnumerator<Wait> LeaveWreck(VehicleController wreck)
    {
        yield return Wait.Seconds(SecondsAtWreck);
        if (targetVehicle == wreck && GameManager.Instance is { IsGameOver: false }) MoveCameraToNextLiveTank();
    }

    private void LeaveAbandonedVehicle()
    {
        if (targetVehicle is { isMine: false, IsDestroyed: false } mate && !IsActive(mate)) MoveCameraToNextLiveTank();
    }

    private void Follow(VehicleController vehicle)
    {
        SetTarget(vehicle.CameraTarget);
        GameGuiManager.Instance?.SetupSpectatedTankInfo(vehicle);
    }
}
