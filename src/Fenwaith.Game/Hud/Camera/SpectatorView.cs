namespace Fenwaith.Game;

/// <summary>Chooses what the camera shows after a vehicle's destruction: first its wreck, and then teammates.</summary>
internal sealed class SpectatorView(PlayerCamera camera)
{
    private const float WreckViewSeconds = 3.5f;

    private int _watchedIndex;
    public event Action<VehicleController>? Watched;

    /// <summary>Shows a wreck for a moment, and then another vehicle. Also called after a reconnect to a wreck.</summary>
    public void ShowWreck(VehicleController wreck) => camera.RunAfter(WreckViewSeconds, () =>
    {
        if (camera.FollowedVehicle == wreck && camera.Battle is { IsGameOver: false }) WatchNextVehicle();
    });

    /// <summary>Stops watching the vehicle of a player who has left, unless they return within a few seconds.</summary>
    public void OnPlayerLeft() => camera.RunAfter(WreckViewSeconds, () =>
    {
        if (camera.FollowedVehicle is { IsMine: false, IsDestroyed: false } friend && !IsActive(friend)) WatchNextVehicle();
    });

    /// <summary>Moves the camera to the next living vehicle of the player's team, and keeps its angle.</summary>
    public void WatchNextVehicle()
    {
        if (camera.Battle?.Vehicles.FindWatchable() is not { } friends || GetNext(friends) is not { } vehicle) return;
        camera.Follow(vehicle.CameraTarget);
        Watched?.Invoke(vehicle);
    }

    /// <summary>Skips the player's own wreck and, unless there are no others, vehicles whose driver is away.</summary>
    private VehicleController? GetNext(List<VehicleController> friends)
    {
        var hasActiveFriend = friends.Exists(IsActive);
        for (var i = 0; i < friends.Count; i++)
        {
            var vehicle = friends[++_watchedIndex % friends.Count];
            if (hasActiveFriend ? IsActive(vehicle) : !vehicle.IsDestroyed) return vehicle;
        }
        return null;
    }

    private static bool IsActive(VehicleController friend) => friend is { IsDestroyed: false, Network: not { IsDriverAway: true } };
}
