namespace Fenwaith.Game;

/// <summary>
/// Coordinates all bots of a battle. It knows the vehicles, the enemies that each team has seen, and the paths across the map.
/// </summary>
public sealed partial class AIManager : Component, IRegistered, IBattleListener
{
    private readonly List<AIController> _aiControllers = [];
    private readonly List<AICheckpoint> _checkpoints = [];
    private List<VehicleController> _tankCtrls = [];

    /// <summary>The AI manager of the current map, or null on a map without bots.</summary>
    public static AIManager? Instance => Registry<AIManager>.NewestComponent;

    public Pathfinder Pathfinder { get; } = new();

    /// <summary>League of the weakest player in the battle. It determines how well the bots fight.</summary>
    public BotLeague League { get; set; } = BotLeague.League1;

    /// <summary>
    /// Named settings for the behaviour of bots. By default, a guard never leaves its flag or base to attack, because teams whose guard
    /// does so lose more battles.
    /// </summary>
    public ImmutableArray<AISettings> settings { get; init; } = [new() { probGuardGoesToAttack = 0 }];

    public List<VehicleController> Vehicles => _tankCtrls;

    ListenerOrder IBattleListener.EventOrder => ListenerOrder.Bots;
    void IBattleListener.OnVehiclesChanged(List<VehicleController> vehicles) => RefreshTankList(vehicles);

    void IBattleListener.OnVehicleDamaged(in DamageInfo damage)
    {
        if (damage.Shooter is not { } shooter) return;
        ReportSighting(shooter); // a hit reveals the shooter's position to its enemies
        if (GetLeniency(shooter) > 0) _newPlayerHitTimes[damage.Vehicle] = Clock.Now;
    }

    public override void OnStarted()
    {
        _endgameStartTime = Clock.Now + SecondsBeforeEndgame;
        Node.GetBelow(_checkpoints);
        Begin(Pathfinder.SurveyMap());
    }

    public override void OnFrame()
    {
        CheckProximity();
        CountPlayers();
        Pathfinder.RunNextSearch();
    }

    public AISettings? GetSettings(string name)
    {
        foreach (var namedSettings in settings)
            if (namedSettings.Name == name) return namedSettings;
        return null;
    }

    public void AddAIController(VehicleController tankController, AIController controller)
    {
        if (_aiControllers.Contains(controller)) return;
        _aiControllers.Add(controller);
        MakeAllTanksAiObstacle();
    }

    /// <summary>
    /// Sets the list of vehicles, which the battle keeps up to date, and determines the bots' league. The league depends on the weakest
    /// player, so that it is the same on all clients.
    /// </summary>
    public void RefreshTankList(List<VehicleController> tankControllers)
    {
        _tankCtrls = tankControllers;
        var players = tankControllers.Where(static vehicle => !vehicle.IsBot).ToArray();
        if (players.Length > 0) League = players.Min(GetLeague);
        foreach (var player in players) _playerSkills[player.PlayerId] = GetSkill(player);
        CountPlayers();
        _minVehicleNewness = HasOpposingPlayers ? players.Min(GetVehicleNewness) : null;
        if (_aiControllers.Count > 0) MakeAllTanksAiObstacle();
    }

    private static BotLeague GetLeague(VehicleController player) => (BotLeague)TankManager.Instance.ResolveLeagueById(player.TankId);

    /// <summary>Makes the bots' paths lead around all vehicles, including those of players.</summary>
    private void MakeAllTanksAiObstacle()
    {
        foreach (var vehicle in _tankCtrls) vehicle.AddAiDynamicObstacle(Pathfinder);
    }

    /// <summary>Starts the bots that this client simulates, including those that another client has added.</summary>
    public void StartPlayers()
    {
        FWDebug.Log("AImanager StartPlayers()");
        foreach (var bot in _aiControllers)
            if (bot.Node.Get<VehicleController>() is { IsAI: true }) bot.StartPlayer();
    }
}
