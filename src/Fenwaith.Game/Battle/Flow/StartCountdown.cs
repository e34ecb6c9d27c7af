using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// The time between loading the map and the start of the battle. Proposes a start time once all vehicles have arrived, or when the other
/// players take too long, and then counts down to the time that the room has accepted.
/// </summary>
internal sealed class StartCountdown(GameManager battle)
{
    /// <summary>Seconds to wait for missing players before this client proposes a start time.</summary>
    private const float MaxWaitSeconds = 20;

    /// <summary>Seconds to wait for the room to accept a proposed start time, which it may reject as too early.</summary>
    private const float RetrySeconds = 1;

    /// <summary>
    /// If the battle hasn't started this many seconds after the countdown should have ended, a bot host starts it in any case.
    /// </summary>
    private const float HostStartDelay = 25;

    /// <summary>Time at which this client proposes a start time if no other client has done so by then. Null before the countdown.</summary>
    private double? _proposalTime;

    /// <summary>
    /// Latest time at which this client starts the battle, even if the clock shared by all clients hasn't reached the start time. Null while
    /// there is no limit.
    /// </summary>
    private double? _forcedStartTime;

    public static float Seconds => AppManager.IsBetaTesting ? 3 : RoomKeys.CountdownSeconds;

    /// <summary>A start time that leaves everyone the full countdown, on the clock that all clients in the room share.</summary>
    public static double EarliestStartTime => GameNetwork.GetTime() + Seconds;

    /// <summary>
    /// Whether the player's own vehicle has yet to arrive on this client. The battle can't start here without it, because the start sets up
    /// the vehicle's crosshair and uses up its boosters.
    /// </summary>
    private bool IsAwaitingOwnVehicle => GameConfig.Player.ID != 0 && battle.Vehicles.Own == null;

    public void Begin(bool isBotHost)
    {
        battle.Gui?.WaitingPanel.Show();
        battle.Gui?.WaitingPanel.ShowTeams();
        _proposalTime = Clock.Now + MaxWaitSeconds;
        if (isBotHost) _forcedStartTime = Clock.Now + Seconds + HostStartDelay;
    }

    /// <summary>Proposes a start time once all vehicles have arrived. Only the room's master client does this.</summary>
    public void ProposeWhenAllArrived()
    {
        if (battle.IsGameStarted || !GameNetwork.IsMaster) return;
        if (battle.Vehicles.All.Count >= GameNetwork.RoomPlayerCount) Propose();
    }

    /// <summary>Proposes a start time, which begins the countdown for everyone. Does nothing if the room already has one.</summary>
    public void Propose()
    {
        if (battle.StartTime is not { IsKnown: false }) return;
        BattleStartTime.Propose(EarliestStartTime);
        _proposalTime = Clock.Now + RetrySeconds;
    }

    /// <summary>Called after a reconnect, because the battle can't start before the player's vehicle is back.</summary>
    public void AwaitVehicles() => _forcedStartTime = null;

    /// <summary>Shows the remaining time, or proposes a start time when that is due.</summary>
    /// <returns>Whether the battle has to start now.</returns>
    public bool Update()
    {
        if (battle.StartTime is { IsKnown: true } startTime)
        {
            _forcedStartTime = Math.Min(_forcedStartTime ?? double.PositiveInfinity, Clock.Now + startTime.SecondsLeft + 1);
            battle.Gui?.WaitingPanel.CountDown(startTime.SecondsLeft);
        }
        else if (Clock.Now >= _proposalTime) Propose();
        var isTimeToStart = battle.StartTime is { HasCome: true } && !IsAwaitingOwnVehicle;
        return isTimeToStart || Clock.Now >= _forcedStartTime;
    }
}
