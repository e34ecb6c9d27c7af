namespace Fenwaith.Game;

/// <summary>Knows all bots and vehicles of a battle, what each side has seen of the other one, and where bots can go.</summary>
public sealed partial class AIManager : Component, IKnown, IBattleListener
{
    private readonly List<AIController> _aiControllers = [];
    private readonly List<AICheckpoint> _checkpoints = [];
    private List<VehicleController> _tankCtrls = [];

    /// <summary>None on a map without bots.</summary>
    public static AIManager? Instance => Known<AIManager>.One;

    public WayFinder Ways { get; } = new();

    /// <summary>Of the players, whom bots have to be a match for.</summary>
    public BotLeague League { get; set; } = BotLeague.League1;

    /// <summary>Sides whose guard leaves his post lose more battles.</summary>
    public ImmutableArray<AISettings> settings { get; init; } = [new() { probGuardGoesToAttack = 0 }];

    public List<VehicleController> Vehicles => _tankCtrls;

    BattleTurn IBattleListener.Turn => BattleTurn.Bots;
    void IBattleListener.VehiclesChanged(List<VehicleController> vehicles) => RefreshTankList(vehicles);

    void IBattleListener.VehicleHarmed(in Harm harm)
    {
        if (harm.Shooter is not { } shooter) return;
        Spot(shooter); // his shots are seen by all
        if (MercyOn(shooter) > 0) _hitByNewcomers[harm.Vehicle] = Clock.Now;
    }

    public override void Started()
    {
        _lateAt = Clock.Now + SecondsOfPatience;
        Node.GetBelow(_checkpoints);
        Begin(Ways.Survey());
    }

    public override void Frame()
    {
        CheckProximity();
        CountPlayers();
        Ways.AnswerNext();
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
    /// Takes the battle's own list, so that it never grows old. Its order differs between the players' games, so the weakest player counts.
    /// </summary>
    public void RefreshTankList(List<VehicleController> tankControllers)
    {
        _tankCtrls = tankControllers;
        var players = tankControllers.Where(static vehicle => !vehicle.IsBot).ToArray();
        if (players.Length > 0) League = players.Min(LeagueOf);
        foreach (var player in players) _skills[player.PlayerId] = SkillOf(player);
        CountPlayers();
        _leastNewness = HasRivals ? players.Min(Newness) : null;
        if (_aiControllers.Count > 0) MakeAllTanksAiObstacle();
    }

    private static BotLeague LeagueOf(VehicleController player) => (BotLeague)TankManager.Instance.ResolveLeagueById(player.TankId);

    /// <summary>Bots go around all that are there, players too.</summary>
    private void MakeAllTanksAiObstacle()
    {
        foreach (var vehicle in _tankCtrls) vehicle.AddAiDynamicObstacle(Ways);
    }

    /// <summary>Those that this machine drives by now, whoever has brought them.</summary>
    public void StartPlayers()
    {
        FWDebug.Log("AImanager StartPlayers()");
        foreach (var bot in _aiControllers)
            if (bot.Node.Get<VehicleController>() is { IsAI: true }) bot.StartPlayer();
    }
}
