namespace Fenwaith.Game;

/// <summary>Lets a bot host, a client that only drives bots, show one of them and leave when it isn't needed.</summary>
internal sealed class BotHostDuty(
    Component scene, BotHostSettings settings, NetworkSession network, BattlePhase phase, BattleVehicles vehicles, PlayerView view,
    BattleEnd end)
{
    /// <summary>If the battle hasn't started this many seconds after the countdown should have ended, the host leaves.</summary>
    private const float GiveUpDelaySeconds = 35;

    /// <summary>Seconds until the host leaves the battle after all its bots have been destroyed.</summary>
    private const float LeaveDelaySeconds = 1;

    /// <summary>Seconds until the host leaves a battle without players. The last one may only have lost the connection.</summary>
    private const float EmptyRoomLeaveDelaySeconds = 30;

    private bool HasPlayers => network.Room is { OtherPlayers.Count: > 0 };
    private bool IsNeeded => HasPlayers && !vehicles.AreAllBotsDestroyed();

    /// <summary>Gives the battle time to start, and leaves if it doesn't.</summary>
    public void LeaveUnlessStarted()
    {
        if (!settings.IsActive) return;
        scene.RunAfter(StartCountdown.LengthSeconds + GiveUpDelaySeconds, () =>
        {
            if (!phase.HasStarted) end.CancelUnstarted();
        });
    }

    public void OnVehicleJoined()
    {
        var isShowingNothing = view.Camera is { Target: null };
        if (settings.IsActive && isShowingNothing) view.WatchBot();
    }

    public void OnBattleStarted()
    {
        if (!settings.IsActive) return;
        view.WatchBot();
        LeaveWhenNotNeeded();
    }

    /// <summary>Leaves soon if all bots are destroyed, or later if no player returns.</summary>
    public void LeaveWhenNotNeeded()
    {
        if (!settings.IsActive || !phase.HasStarted || IsNeeded) return;
        scene.RunAfter(vehicles.AreAllBotsDestroyed() ? LeaveDelaySeconds : EmptyRoomLeaveDelaySeconds, () =>
        {
            if (!IsNeeded) Leave();
        });
    }

    public void Leave()
    {
        var reason = vehicles.AreAllBotsDestroyed() ? "all bots destroyed" : "No more human players";
        Log.Info($"AI - {reason}, quitting the game.");
        end.Leave();
    }
}
