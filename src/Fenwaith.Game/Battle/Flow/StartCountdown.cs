namespace Fenwaith.Game;

/// <summary>
/// The time between loading the map and the start of the battle. First, the client waits for the other players' vehicles. Once they have
/// arrived, or after 20 seconds, a client proposes a start time. When the room has accepted it, everyone counts down to it.
/// </summary>
internal sealed class StartCountdown(NetworkSession network, BattlePhase phase, BattleVehicles vehicles, PlayerView view)
{
    /// <summary>Seconds to wait for missing players before this client proposes a start time.</summary>
    private const float MaxWaitSeconds = 20;

    /// <summary>Seconds to wait for the room to accept a proposed start time, which it may reject as too early.</summary>
    private const float RetrySeconds = 1;

    /// <summary>The battle starts at most this many seconds late here, even without the player's vehicle or with a slow clock.</summary>
    private const float MaxDelaySeconds = 1;

    /// <summary>A bot host waits for the length of the countdown and this many more seconds. Then it starts in any case.</summary>
    private const float HostExtraSeconds = 25;

    private readonly BattleStartTime _startTime = phase.StartTime;

    /// <summary>When this client proposes a start time if the room has none by then.</summary>
    private double _nextProposalTime = double.PositiveInfinity;

    /// <summary>When the battle starts on this client at the latest, even without the player's vehicle.</summary>
    private double _startDeadline = double.PositiveInfinity;

    /// <summary>Seconds from the proposal of a start time to the start.</summary>
    public static float LengthSeconds => AppManager.IsBetaTesting ? 3 : RoomKeys.CountdownSeconds;

    /// <summary>Whether the player's own vehicle is missing. It needs its crosshair and boosters when the battle starts.</summary>
    private bool IsAwaitingOwnVehicle => network.Roster.HasOwnVehicle && vehicles.Own == null;

    public void Begin(bool isBotHost)
    {
        view.Gui?.WaitingPanel.Show();
        view.Gui?.WaitingPanel.ShowTeams();
        _nextProposalTime = Clock.Now + MaxWaitSeconds;
        if (isBotHost) _startDeadline = Clock.Now + LengthSeconds + HostExtraSeconds;
    }

    /// <summary>Proposes a start time if all vehicles have arrived. Only the master client does so before the maximum wait.</summary>
    public void ProposeStartIfAllArrived()
    {
        if (phase.HasStarted || !network.IsMaster) return;
        if (vehicles.All.Count >= network.ParticipantCount) Propose();
    }

    /// <summary>Proposes a start time, which begins the countdown for everyone. Does nothing if the room already has one.</summary>
    public void Propose()
    {
        if (_startTime.IsKnown) return;
        _startTime.Propose(secondsFromNow: LengthSeconds);
        _nextProposalTime = Clock.Now + RetrySeconds;
    }

    /// <summary>Called after a reconnect, because the deadline may have passed while the player's vehicle was missing.</summary>
    public void ClearStartDeadline() => _startDeadline = double.PositiveInfinity;

    /// <summary>Shows the remaining time, or proposes a start time when that is due. Called every frame until the battle starts.</summary>
    /// <returns>Whether the battle has to start now.</returns>
    public bool Update()
    {
        if (_startTime.IsKnown)
        {
            _startDeadline = Math.Min(_startDeadline, Clock.Now + _startTime.SecondsLeft + MaxDelaySeconds);
            view.Gui?.WaitingPanel.CountDown(_startTime.SecondsLeft);
        }
        else if (Clock.Now >= _nextProposalTime) Propose();

        var isReady = _startTime.IsReached && !IsAwaitingOwnVehicle;
        return isReady || Clock.Now >= _startDeadline;
    }
}
