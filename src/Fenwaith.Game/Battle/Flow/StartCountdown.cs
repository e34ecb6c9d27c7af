using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// The time between loading the map and the start of the battle. Proposes a start time once all vehicles have arrived, or when the other
/// players take too long, and then counts down to the time that the room has accepted.
/// </summary>
internal sealed class StartCountdown
{
    /// <summary>Seconds to wait for the room to accept a proposed start time, which it may reject as too early.</summary>
    private const float RetrySeconds = 1;

    /// <summary>
    /// If the battle hasn't started this many seconds after the countdown should have ended, a bot host starts it in any case.
    /// </summary>
    private const float HostStartDelay = 25;

    /// <summary>
    /// Time at which this client proposes a start time if no other client has done so by then. Null before the countdown.
    /// </summary>
    private double? _proposalTime;

    /// <summary>
    /// Latest time at which this client starts the battle, even if the clock shared by all clients hasn't reached the start time. Null while
    /// there is no limit.
    /// </summary>
    private double? _forcedStartTime;

    public static float Seconds => AppManager.IsBetaTesting ? 3 : RoomKeys.CountdownSeconds;

    /// <summary>A start time that leaves everyone the full countdown, on the clock that all clients in the room share.</summary>
    public static double EarliestStartTime => GameNetwork.GetTime() + Seconds;

    /// <param name="maxWaitSeconds">Seconds to wait for missing players before this client proposes a start time.</param>
    public void Begin(float maxWaitSeconds)
    {
        _proposalTime = Clock.Now + maxWaitSeconds;
        if (BotHostSettings.Current.IsActive) _forcedStartTime = Clock.Now + Seconds + HostStartDelay;
    }

    /// <summary>Proposes a start time, unless the room already has one.</summary>
    public void Propose(BattleStartTime startTime)
    {
        if (startTime.IsKnown) return;
        BattleStartTime.Propose(EarliestStartTime);
        _proposalTime = Clock.Now + RetrySeconds;
    }

    /// <summary>Called after a reconnect, because the battle can't start before the player's vehicle is back.</summary>
    public void AwaitVehicles() => _forcedStartTime = null;

    /// <summary>Whether the battle has to start now, even if the player's vehicle hasn't arrived.</summary>
    public bool IsOverdue => Clock.Now >= _forcedStartTime;

    /// <summary>Shows the remaining time, or proposes a start time when that is due.</summary>
    public void Update(BattleStartTime startTime, GameGuiManager? guiManager)
    {
        if (startTime.IsKnown)
        {
            _forcedStartTime = Math.Min(_forcedStartTime ?? double.PositiveInfinity, Clock.Now + startTime.SecondsLeft + 1);
            guiManager?.WaitingPanel.CountDown(startTime.SecondsLeft);
        }
        else if (Clock.Now >= _proposalTime) Propose(startTime);
    }
}
