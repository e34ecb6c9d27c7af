namespace Fenwaith.Game;

/// <summary>
/// Coordinates the bots of a battle, and holds what they share: the paths across the map, where enemies were seen,
/// which bots should capture flags, and how well each team's bots have to fight.
/// </summary>
public sealed partial class AIManager : Component, IRegistered, IBattleListener
{
    private readonly List<AIController> _bots = [];
    private readonly List<AICheckpoint> _checkpoints = [];
    private readonly BotSurroundings _surroundings = new();
    private readonly BotDestinations _destinations;
    private readonly ObjectiveDestinations _objectiveDestinations;

    public AIManager()
    {
        Handicap = new(Census);
        BeginnerHelp = new(Handicap, Census, GameStats.Instance);
        HidingPlaces = new(Pathfinder);
        var positions = new PositionChooser(Pathfinder, _bots);
        _destinations = new(_surroundings, Sightings, HidingPlaces, positions, _checkpoints);
        _objectiveDestinations = new(positions);
        Objectives = new(_surroundings, Handicap, Census, _bots);
    }

    /// <summary>The AI manager of the current map, or null on a map without bots.</summary>
    public static AIManager? Instance => Registry<AIManager>.NewestComponent;

    public Pathfinder Pathfinder { get; } = new();

    internal Sightings Sightings { get; } = new(); // where the bots of both teams have recently seen enemies
    internal TeamCensus Census { get; } = new(); // counts the players of both teams and compares their skill
    internal TeamHandicap Handicap { get; } // decides how well the bots of each team fight
    internal BeginnerHelp BeginnerHelp { get; } // decides on which players the bots go easy
    internal HidingPlaces HidingPlaces { get; }
    internal ObjectivePlanner Objectives { get; } // decides which bots capture and defend flags and bases

    /// <summary>Settings that bots choose by name. By default, guards never leave their post, because their teams would lose.</summary>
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
        _surroundings.OnMapStarted(GameManager.Instance);
        Node.GetBelow(_checkpoints);
        Begin(Pathfinder.SurveyMap()); // continues over the next frames
    }

    public override void OnFrame()
    {
        _surroundings.Update(_bots);
        Census.Count(Vehicles);
        Pathfinder.RunNextSearch();
    }

    internal Vector3? FindDestination(AIAction action, AIController bot) => action switch
    {
        // "Portals" are flags and bases. A bot can also save its own flag by waiting at the enemy's for the thief.
        AIAction.MoveToEnemyPortal => _objectiveDestinations.Find(BotObjective.Raid, bot),
        AIAction.MoveToMyPortal => _objectiveDestinations.Find(bot.Mission.Objective, bot),
        _ => _destinations.Find(action, bot),
    };

    public AISettings? GetSettings(string name)
    {
        foreach (var settings in NamedSettings)
            if (settings.Name == name) return settings;
        return null;
    }

    public void AddBot(AIController bot)
    {
        if (_bots.Contains(bot)) return;
        _bots.Add(bot);
        AddObstacles();
    }

    /// <summary>Sets the list of vehicles, which the battle keeps up to date, and rates the players in it.</summary>
    public void SetVehicles(List<VehicleController> vehicles)
    {
        _surroundings.Vehicles = vehicles;
        var players = vehicles.Where(static vehicle => !vehicle.IsBot).ToArray();

        Handicap.UpdateLeague(players);
        Census.RatePlayers(players, GameNetwork.Session.Roster.StartingList, Handicap.League);
        Census.Count(vehicles);
        BeginnerHelp.CompareVehicles(players);

        if (_bots.Count > 0) AddObstacles();
    }

    /// <summary>Starts the bots that this client simulates, including those that another client has added.</summary>
    public void StartBots()
    {
        Log.Info("AImanager StartPlayers()");
        foreach (var bot in _bots)
            if (bot.Node.Get<VehicleController>() is { IsLocalBot: true }) bot.StartBot();
    }

    /// <summary>Makes the bots' paths lead around all vehicles, including those of players. Vehicles are only added once.</summary>
    private void AddObstacles()
    {
        foreach (var vehicle in Vehicles) vehicle.BotParts.AddObstacle(Pathfinder);
    }
}
