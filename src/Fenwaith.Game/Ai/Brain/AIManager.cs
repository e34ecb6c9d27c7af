namespace Fenwaith.Game;

/// <summary>
/// Coordinates all bots of a battle. It knows the vehicles, the enemies that each team has seen, and the paths across the map.
/// </summary>
public sealed partial class AIManager : Component, IRegistered, IBattleListener
{
    /// <summary>Horizontal distance within which another vehicle counts as nearby, in metres.</summary>
    private const float TankIsNearByDistance = 20;

    /// <summary>
    /// Seconds from the start of a battle to its endgame. Bots stop hiding and roaming then, and hear better, so that the last ones find
    /// each other.
    /// </summary>
    private const double SecondsBeforeEndgame = 200;
    /// <summary>The endgame also begins as soon as only this many vehicles are left.</summary>
    private const int MaxEndgameVehicles = 3;

    private readonly List<AIController> _aiControllers = [];
    private readonly List<AICheckpoint> _checkpoints = [];
    private List<VehicleController> _tankCtrls = [];
    private double _endgameStartTime;
    private int _checkProximity;

    public AIManager()
    {
        BeginnerHelp = new(Handicap);
        Destinations = new(this, _aiControllers, _checkpoints);
        Objectives = new(this, _aiControllers);
    }

    /// <summary>The AI manager of the current map, or null on a map without bots.</summary>
    public static AIManager? Instance => Registry<AIManager>.NewestComponent;

    public Pathfinder Pathfinder { get; } = new();

    /// <summary>Where the bots of both teams have recently seen enemies.</summary>
    internal Sightings Sightings { get; } = new();

    internal TeamHandicap Handicap { get; } = new();
    internal BeginnerHelp BeginnerHelp { get; }
    internal BotDestinations Destinations { get; }
    internal ObjectivePlanner Objectives { get; }

    /// <summary>
    /// Named settings for the behaviour of bots. By default, a guard never leaves its flag or base to attack, because teams whose guard
    /// does so lose more battles.
    /// </summary>
    public ImmutableArray<AISettings> settings { get; init; } = [new() { probGuardGoesToAttack = 0 }];

    public List<VehicleController> Vehicles => _tankCtrls;
    internal int VehiclesLeftCount { get; private set; }
    internal bool IsEndgame => Clock.Now > _endgameStartTime || VehiclesLeftCount <= MaxEndgameVehicles;

    ListenerOrder IBattleListener.EventOrder => ListenerOrder.Bots;
    void IBattleListener.OnVehiclesChanged(List<VehicleController> vehicles) => RefreshTankList(vehicles);

    void IBattleListener.OnVehicleDamaged(in DamageInfo damage)
    {
        if (damage.Shooter is not { } shooter) return;
        Sightings.Report(shooter); // a hit reveals the shooter's position to its enemies
        BeginnerHelp.RecordHit(shooter, damage.Vehicle);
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
        Handicap.CountPlayers(_tankCtrls);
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

    /// <summary>Sets the list of vehicles, which the battle keeps up to date, and rates the players in it.</summary>
    public void RefreshTankList(List<VehicleController> tankControllers)
    {
        _tankCtrls = tankControllers;
        var players = tankControllers.Where(static vehicle => !vehicle.IsBot).ToArray();
        Handicap.RatePlayers(players);
        Handicap.CountPlayers(tankControllers);
        BeginnerHelp.CompareVehicles(players);
        if (_aiControllers.Count > 0) MakeAllTanksAiObstacle();
    }

    /// <summary>Makes the bots' paths lead around all vehicles, including those of players.</summary>
    private void MakeAllTanksAiObstacle()
    {
        foreach (var vehicle in _tankCtrls) vehicle.BotParts.AddObstacle(Pathfinder);
    }

    /// <summary>Starts the bots that this client simulates, including those that another client has added.</summary>
    public void StartPlayers()
    {
        Log.Info("AImanager StartPlayers()");
        foreach (var bot in _aiControllers)
            if (bot.Node.Get<VehicleController>() is { IsAI: true }) bot.StartPlayer();
    }

    /// <summary>Updates the list of nearby vehicles of one bot per frame, and counts the vehicles left in the battle.</summary>
    private void CheckProximity()
    {
        if (_aiControllers.Count == 0) return;
        var bot = _aiControllers[_checkProximity++ % _aiControllers.Count];
        bot.NearbyVehicles.Clear();
        VehiclesLeftCount = 0;
        foreach (var vehicle in _tankCtrls)
        {
            if (vehicle.IsGone || vehicle.IsDestroyed) continue;
            VehiclesLeftCount++;
            if (vehicle.Node != bot.Node && bot.DistanceTo(vehicle) < TankIsNearByDistance) bot.NearbyVehicles.Add(vehicle);
        }
    }
}
