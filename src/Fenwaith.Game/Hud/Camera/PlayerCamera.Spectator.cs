using Fenwaith.Net;

namespace Fenwaith.Game;

// Who is destroyed sees the own wreck for a moment, and then watches the own side.
public sealed partial class PlayerCamera : IRoomListener
{
    private const float SecondsAtWreck = 3.5f, WreckPace = 2.5f;

    private int nextCameraTankIndex;

    void IBattleListener.VehicleDestroyed(VehicleController vehicle)
    {
        if (vehicle == targetVehicle) ShowWreck(vehicle);
    }

    /// <summary>Unless he comes back soon, his empty vehicle stands still until somebody destroys it.</summary>
    void IRoomListener.PlayerLeft(Player player) => After(SecondsAtWreck, LeaveEmpty);

    /// <summary>Called again when the player comes back to his wreck after a lost connection.</summary>
    public void ShowWreck(VehicleController wreck) => Begin(LeaveWreck(wreck));

    /// <summary>
    /// The next living one of the own side, at the same angle. The own wreck is left out: half of the robots burst and leave none.
    /// So are empty vehicles, whose players have left, while anybody else is there.
    /// </summary>
    public void MoveCameraToNextLiveTank()
    {
        if (GameManager.Instance?.GetMyTankAndAllLiveFriends() is not { } friends) return;
        var isAnyoneThere = friends.Exists(IsThere);
        for (var i = 0; i < friends.Count; i++)
        {
            var next = friends[++nextCameraTankIndex % friends.Count];
            if (isAnyoneThere ? !IsThere(next) : next.IsDestroyed) continue;
            Follow(next);
            return;
        }
    }

    private static bool IsThere(VehicleController friend) => friend is { IsDestroyed: false, tankNetwork: not { IsDriverAway: true } };

    private IEnumerator<Wait> LeaveWreck(VehicleController wreck)
    {
        yield return Wait.Seconds(SecondsAtWreck);
        if (targetVehicle == wreck && GameManager.Instance is { IsGameOver: false }) MoveCameraToNextLiveTank();
    }

    private void LeaveEmpty()
    {
        if (targetVehicle is { isMine: false, IsDestroyed: false } mate && !IsThere(mate)) MoveCameraToNextLiveTank();
    }

    private void Follow(VehicleController vehicle)
    {
        SetTarget(vehicle.CameraTarget);
        GameGuiManager.Instance?.SetupSpectatedTankInfo(vehicle);
    }
}
