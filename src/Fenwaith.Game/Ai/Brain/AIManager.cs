namespace Fenwaith.Game;

/// <summary>
/// Coordinates all bots of a battle: knows the vehicles, the enemies that each side has seen, and the paths over the map.
/// </summary>
public sealed partial class AIManager : Component, IKnown, IBattleListener
{
    private readonly List<AIController> _aiControllers = [];
    private readonly List<AICheckpoint> _checkpoints = [];
    private List<VehicleController> _tankCtrls = [];

    /// <summary>Null on a map without bots.</summary>
    public static AIManager? Instance => Registry<AIManager>.Newest;

    public Pathfinder Pathfinder { get; } = new();

    /// <summary>League of the weakest player in the battle. It sets how well the bots fight.</summary>
    public BotLeague League { get; set; } = BotLeague.League1;

    /// <summary>Settings that bots can choose by name. Guards never leave to attack: sides whose guard does lose more battles.</summary>
    public ImmutableArray<AISettings> settings { get; init; } = [new() { probGuardGoesToAttack = 0 }];

    public List<VehicleController> Vehicles => _tankCtrls;

    ListenerOrder IBattleListener.Turn => ListenerOrder.Bots;
    void IBattleListener.VehiclesChanged(List<VehicleController> vehicles) => RefreshTankList(vehicles);

    void IBattleListener.VehicleDamaged(in DamageInfo harm)
    {
        if (harm.Shooter is not { } shooter) return;
        ReportSighting(shooter); // a shot gives its shooter away to every enemy
        if (GetLeniency(shooter) > 0) _hitByNewcomers[harm.Vehicle] = Clock.Now;
    }

    public override void Started()
    {
        _endgameAt = Clock.Now + SecondsToEndgame;
        Node.GetBelow(_checkpoints);
        Begin(Pathfinder.Survey());
    }

    public override void Frame()
    {
        CheckProximity();
        CountPlayers();
        Pathfinder.RunNextSearch();
    }

    public AISettings? GetSettings(string name)
    {
        foreach (var known in settings)
            if (known.Name == name) return known;
        return null;
    }

    public void AddAIController(VehicleController tankController, AIController controller)
    {
        if (_aiControllers.Contains(controller)) return;
        _aiControllers.Add(controller);
        MakeAllTanksAiObstacle();
    }

    /// <summary>
    /// Keeps the battle's own list, which stays up to date. The weakest player sets the league, not the first: the list's order differs
    /// between clients.
    /// </summary>
    public void RefreshTankList(List<VehicleController> tankControllers)
    {
        _tankCtrls = tankControllers;
        var players = tankControllers.Where(static vehicle => !vehicle.IsBot).ToArray();
        if (players.Length > 0) League = players.Min(LeagueOf);
        foreach (var player in players) _skills[player.PlayerId] = SkillOf(player);
        CountPlayers();
        _leastNewness = HasOpposingPlayers ? players.Min(GetNewness) : null;
        if (_aiControllers.Count > 0) MakeAllTanksAiObstacle();
    }

    private static BotLeague LeagueOf(VehicleController player) => (BotLeague)TankManager.Instance.ResolveLeagueById(player.TankId);

    /// <summary>Makes the bots' paths lead around every vehicle, players' vehicles included.</summary>
    private void MakeAllTanksAiObstacle()
    {
        foreach (var vehicle in _tankCtrls) vehicle.AddAiDynamicObstacle(Pathfinder);
    }

    /// <summary>Starts the bots that this client simulates, including those that another client has brought.</summary>
    public void StartPlayers()
    {
        FWDebug.Log("AImanager StartPlayers()");
        foreach (var bot in _aiControllers)
            if (bot.Node.Get<VehicleController>() is { IsAI: true }) bot.StartPlayer();
    }
}
