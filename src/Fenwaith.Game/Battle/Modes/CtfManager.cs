namespace Fenwaith.Game;

/// <summary>
/// The map's objective besides destroying all enemies: capturing their flag or their base. Each client tracks all vehicles itself, but only
/// acts for those that it drives. <see cref="ObjectiveVictory"/> decides whether others' vehicles have reached the objective.
/// </summary>
public sealed class CtfManager : Component, IRegistered, IBattleListener
{
    /// <summary>Seconds until vehicle positions are reliable after the start, a reconnect or a freeze.</summary>
    private const float SecondsToCatchUp = 4;

    /// <summary>The game has been frozen if a frame took more seconds than this.</summary>
    private const float FreezeSeconds = 4;

    private readonly NetworkSession _network = GameNetwork.Session;
    private readonly RoomObjectives _roomObjectives;
    private GameManager? _battle;
    private ObjectiveAnnouncer? _announcer;

    // When the rules apply again after a pause. At the start of the battle, only the bases have to wait.
    private double _flagsResumeTime, _basesResumeTime;

    public CtfManager() => _roomObjectives = new(_network, ApplyRoomChanges);

    /// <summary>The flags of both teams. Empty on maps with bases, and on maps without any objective but destroying the enemies.</summary>
    public ImmutableArray<CtfFlag> Flags { get; init; } = [];
    public ImmutableArray<CtbBase> Bases { get; init; } = [];

    // Created on first use, because the flags and bases are only set after the constructor has run.
    private FlagRules FlagRules => field ??= new(Flags, _roomObjectives);
    private BaseRules BaseRules => field ??= new(Bases, _roomObjectives);
    internal ObjectiveVictory Victory => field ??= new(_network, FlagRules, BaseRules, OnVictory);

    public ImmutableArray<CtfPortal> Portals => Flags.IsEmpty
        ? ImmutableArray<CtfPortal>.CastUp(Bases)
        : ImmutableArray<CtfPortal>.CastUp(Flags);

    public static CtfManager? Instance => Registry<CtfManager>.NewestComponent;

    /// <summary>Whether this client has accepted that a team has won by flag or base.</summary>
    internal bool IsWon => Victory.Winner != null;

    /// <summary>The battle's result for the player, if a flag or base decided it. NA until then.</summary>
    public GameResultEnum CtfGameResult
    {
        get
        {
            var isPlayerInTeamA = _battle?.IsMyTankInTeamA ?? _network.Roster.Player.IsTeamA;
            return Victory.Winner?.ForPlayer(isPlayerInTeamA) ?? GameResultEnum.NA;
        }
    }

    public override void OnStarted()
    {
        _battle = Registry<GameManager>.NewestComponent;
        _battle?.SetObjectives(this);
        _announcer = new(_battle, GameGuiManager.Instance, AudioController.Instance);
        _announcer.Subscribe(FlagRules, BaseRules);
        ShowTeamColors();
        if (!_network.IsOffline && _network.Room is { } room) ApplyRoomChanges(room.Properties);
    }

    public override void OnFrame()
    {
        if (_battle is not { Phase.IsFighting: true } battle || Victory.Winner != null) return;
        Victory.CheckClaim();
        var hasGameFrozen = Clock.RealDelta > FreezeSeconds && !_network.IsOffline;
        if (hasGameFrozen || battle.Phase.IsReconnecting)
        {
            _flagsResumeTime = Clock.Now + SecondsToCatchUp;
            RestartBases();
        }

        if (Clock.Now >= _flagsResumeTime) FlagRules.Update(battle.Vehicles.All);
        if (Clock.Now >= _basesResumeTime) BaseRules.Update(battle.Vehicles.All);
    }

    ListenerOrder IBattleListener.EventOrder => ListenerOrder.Flags;

    // Other clients may have started long before this one, so it may still lack their vehicles' latest positions.
    void IBattleListener.OnBattleStarted() => RestartBases();

    void IBattleListener.OnVehiclesChanged(List<VehicleController> vehicles)
    {
        ShowTeamColors(); // the player's own vehicle may have just arrived
        foreach (var flag in Flags) flag.FindCarrier(vehicles);
    }

    /// <summary>Checks the bases again from the start, once all vehicles have had time to arrive.</summary>
    private void RestartBases()
    {
        _basesResumeTime = Clock.Now + SecondsToCatchUp;
        BaseRules.DiscardProgress();
    }

    public CtfPortal? GetPortal(bool isTeamA)
    {
        foreach (var portal in Portals)
            if (portal.IsTeamA == isTeamA) return portal;
        return null;
    }

    public bool IsCapturingBase(VehicleController vehicle) => BaseRules.IsCapturing(vehicle);

    private void ShowTeamColors()
    {
        foreach (var flag in Flags) flag.ShowTeamColor();
        foreach (var teamBase in Bases) teamBase.ShowTeamColor();
    }

    internal void ApplyRoomChanges(IReadOnlyDictionary<string, Value> changes)
    {
        foreach (var flag in Flags)
        {
            var isInChanges = changes.TryGetValue(RoomObjectives.GetFlagKey(flag.IsTeamA), out var carrierId);
            if (isInChanges && carrierId.Int != flag.CarrierId)
                FlagRules.Move(flag, carrierId.Int, _battle?.Vehicles.All ?? []);
        }
        var winner = changes.GetValueOrDefault(RoomKeys.Objective).Int;
        if (winner != 0) Victory.OnClaimed((RoomGameResultEnum)winner);
    }

    private void OnVictory(RoomGameResultEnum winner)
    {
        FlagRules.DisplayTrophy(hasTeamAWon: winner == RoomGameResultEnum.VictoryA);
        if (!Flags.IsEmpty) _announcer?.AnnounceFlagVictory(isOwnVictory: CtfGameResult == GameResultEnum.Victory);
        _battle?.Result.Report(CtfGameResult);
    }
}
