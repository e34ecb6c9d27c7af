namespace Fenwaith.Game;

/// <summary>
/// Coordinates all bots of a battle. It knows the vehicles, the enemies that each team has seen, and the paths across the map.
/// </summary>
public sealed partial class AIManager : Component, IRegistered, IBattleListener
{
    private readonly List<AIController> _aiControllers = [];
    private readonly List<AICheckpoint> _checkpoints = [];
    private readonly BotSurroundings _surroundings = new();
    private readonly BotDestinations _destinations;

    public AIManager()
    {
        Handicap = new(Census);
        BeginnerHelp = new(Handicap, Census);
        HidingPlaces = new(Pathfinder);
        _destinations = new(_surroundings, Sightings, Pathfinder, HidingPlaces)
        {
            Bots = _aiControllers,
            Checkpoints = _checkpoints,
        };
        Objectives = new(_surroundings, _destinations, Handicap, Census, _aiControllers);
    }

    /// <summary>The AI manager of the current map, or null on a map without bots.</summary>
    public static AIManager? Instance => Registry<AIManager>.NewestComponent;

    public Pathfinder Pathfinder { get; } = new();

    /// <summary>Where the bots of both teams have recently seen enemies.</summary>
    internal Sightings Sightings { get; } = new();

    internal TeamCensus Census { get; } = new();
    internal TeamHandicap Handicap { get; }
    internal BeginnerHelp BeginnerHelp { get; }
    internal HidingPlaces HidingPlaces { get; }
    internal ObjectivePlanner Objectives { get; }

    /// <summary>
    /// Named settings for the behaviour of bots. By default, a guard never leaves its flag or base to attack, because teams whose guard
    /// does so lose more battles.
    /// </summary>
    public ImmutableArray<AISettings> NamedSettings { get; init; } = [new() { probGuardGoesToAttack = 0 }];

    public List<VehicleController> Vehicles => _surroundings.Vehicles;

    ListenerOrder IBattleListener.EventOrder => ListenerOrder.Bots;
    void IBattleListener.OnVehiclesChanged(List<VehicleController> vehicles) => SetVehicles(vehicles);

    void IBattleListener.OnVehicleDamaged(in DamageInfo damage)
    {
        if (damage.Shooter is not { } shooter) return;
        Sightings.Report(shooter); // a hit reveals the shooter's position to its enemies
        BeginnerHelp.RecordHit(shooter, damage.Vehicle);
    }

    public override void OnStarted()
    {
        _surroundings.OnMapStarted();
        Node.GetBelow(_checkpoints);
        Begin(Pathfinder.SurveyMap());
    }

    public override void OnFrame()
    {
        _surroundings.Update(_aiControllers);
        Census.Count(Vehicles);
        Pathfinder.RunNextSearch();
    }

    /// <summary>Finds the position to which a bot has to drive for an action. Null if there is none.</summary>
    internal Vector3? FindDestination(AIAction action, AIController bot) => action switch
    {
        AIAction.MoveToEnemyPortal => Objectives.FindPosition(BotObjective.Raid, bot),
        AIAction.MoveToMyPortal => Objectives.FindPosition(bot.Mission.Objective, bot),
        _ => _destinations.Find(action, bot),
    };

    public AISettings? GetSettings(string name)
    {
        foreach (var namedSettings in NamedSettings)
            if (namedSettings.Name == name) return namedSettings;
        return null;
    }

    public void AddBot(VehicleController tankController, AIController controller)
    {
        if (_aiControllers.Contains(controller)) return;
        _aiControllers.Add(controller);
        AddObstacles();
    }

    /// <summary>Sets the list of vehicles, which the battle keeps up to date, and rates the players in it.</summary>
    public void SetVehicles(List<VehicleController> tankControllers)
    {
        _surroundings.Vehicles = tankControllers;
        var players = tankControllers.Where(static vehicle => !vehicle.IsBot).ToArray();
        Handicap.RatePlayers(players, GameConfig.startingList);
        Census.Count(tankControllers);
        BeginnerHelp.CompareVehicles(players);
        if (_aiControllers.Count > 0) AddObstacles();
    }

    /// <summary>Makes the bots' paths lead around all vehicles, including those of players.</summary>
    private void AddObstacles()
    {
        foreach (var vehicle in Vehicles) vehicle.BotParts.AddObstacle(Pathfinder);
    }

    /// <summary>Starts the bots that this client simulates, including those that another client has added.</summary>
    public void StartBots()
    {
        Log.Info("AImanager StartPlayers()");
        foreach (var bot in _aiControllers)
            if (bot.Node.Get<VehicleController>() is { IsAI: true }) bot.StartBot();
    }
}
