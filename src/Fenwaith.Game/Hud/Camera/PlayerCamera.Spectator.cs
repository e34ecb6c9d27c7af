using Fenwaith.Net;

namespace Fenwaith.Game;

// After the player's vehicle has been destroyed, the camera shows its wreck for a moment and then follows other vehicles of the same team.
public sealed partial class PlayerCamera : IRoomListener
{
    private const float WreckViewSeconds = 3.5f;

    private int nextCameraTankIndex;

    void IBattleListener.OnVehicleDestroyed(VehicleController vehicle)
    {
        if (vehicle == FollowedVehicle) ShowWreck(vehicle);
    }

    /// <summary>Stops watching the vehicle of a player who has left, unless they return within a few seconds.</summary>
    void IRoomListener.OnPlayerLeft(Player player) => RunAfter(WreckViewSeconds, LeaveAbandonedVehicle);

    /// <summary>
    /// Shows a wreck for a moment, and then another vehicle. Also called if the player reconnects and their vehicle is already a wreck.
    /// </summary>
    public void ShowWreck(VehicleController wreck) => Begin(LeaveWreck(wreck));

    /// <summary>
    /// Moves the camera to the next living friendly vehicle and keeps its angle. Skips vehicles whose driver is away, unless there are no
    /// others. Never returns to the player's own wreck, because about half of the robots don't leave one.
    /// </summary>
    public void MoveCameraToNextLiveTank()
    {
        if (GameManager.Instance?.Vehicles.FindWatchable() is not { } friends) return;
        var hasActiveFriend = friends.Exists(IsActive);
        for (var i = 0; i < friends.Count; i++)
        {
            var nextVehicle = friends[++nextCameraTankIndex % friends.Count];
            if (hasActiveFriend ? !IsActive(nextVehicle) : nextVehicle.IsDestroyed) continue;
            FollowVehicle(nextVehicle);
            return;
        }
    }

    private static bool IsActive(VehicleController friend) => friend is { IsDestroyed: false, tankNetwork: not { IsDriverAway: true } };

    private IEnumerator<Wait> LeaveWreck(VehicleController wreck)
    {
        yield return Wait.ForSeconds(WreckViewSeconds);
        if (FollowedVehicle == wreck && GameManager.Instance is { IsGameOver: false }) MoveCameraToNextLiveTank();
    }

    private void LeaveAbandonedVehicle()
    {
        if (FollowedVehicle is { isMine: false, IsDestroyed: false } friend && !IsActive(friend)) MoveCameraToNextLiveTank();
    }

    private void FollowVehicle(VehicleController vehicle)
    {
        SetTarget(vehicle.CameraTarget);
        GameGuiManager.Instance?.SetupSpectatedTankInfo(vehicle);
    }
}
