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
    private readonly Sightings _sightings = new();
    private readonly TeamHandicap _handicap = new();
    private readonly BeginnerHelp _beginnerHelp;
    private readonly BotDestinations _destinations;
    private readonly ObjectivePlanner _objectivePlanner;
    private List<VehicleController> _tankCtrls = [];
    private double _endgameStartTime;
    private int _checkProximity;

    public AIManager()
    {
        _beginnerHelp = new(_handicap);
        _destinations = new(this, _aiControllers, _checkpoints);
        _objectivePlanner = new(this, _aiControllers, _destinations);
    }

    /// <summary>The AI manager of the current map, or null on a map without bots.</summary>
    public static AIManager? Instance => Registry<AIManager>.NewestComponent;

    public Pathfinder Pathfinder { get; } = new();

    /// <inheritdoc cref="TeamHandicap.League"/>
    public BotLeague League { get => _handicap.League; set => _handicap.League = value; }

    /// <summary>
    /// Named settings for the behaviour of bots. By default, a guard never leaves its flag or base to attack, because teams whose guard
    /// does so lose more battles.
    /// </summary>
    public ImmutableArray<AISettings> settings { get; init; } = [new() { probGuardGoesToAttack = 0 }];

    public List<VehicleController> Vehicles => _tankCtrls;
    internal int VehiclesLeftCount { get; private set; }
    internal bool IsEndgame => Clock.Now > _endgameStartTime || VehiclesLeftCount <= MaxEndgameVehicles;

    /// <inheritdoc cref="TeamHandicap.HasOpposingPlayers"/>
    internal bool HasOpposingPlayers => _handicap.HasOpposingPlayers;

    /// <inheritdoc cref="TeamHandicap.HadOpposingPlayers"/>
    internal bool HadOpposingPlayers => _handicap.HadOpposingPlayers;

    ListenerOrder IBattleListener.EventOrder => ListenerOrder.Bots;
    void IBattleListener.OnVehiclesChanged(List<VehicleController> vehicles) => RefreshTankList(vehicles);

    void IBattleListener.OnVehicleDamaged(in DamageInfo damage)
    {
        if (damage.Shooter is not { } shooter) return;
        ReportSighting(shooter); // a hit reveals the shooter's position to its enemies
        _beginnerHelp.RecordHit(shooter, damage.Vehicle);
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
        _handicap.CountPlayers(_tankCtrls);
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
        _handicap.RatePlayers(players);
        _handicap.CountPlayers(tankControllers);
        _beginnerHelp.CompareVehicles(players);
        if (_aiControllers.Count > 0) MakeAllTanksAiObstacle();
    }

    /// <summary>Makes the bots' paths lead around all vehicles, including those of players.</summary>
    private void MakeAllTanksAiObstacle()
    {
        foreach (var vehicle in _tankCtrls) vehicle.AddAiDynamicObstacle(Pathfinder);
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
        bot.ClearProximity();
        VehiclesLeftCount = 0;
        foreach (var vehicle in _tankCtrls)
        {
            if (vehicle.IsGone || vehicle.IsDestroyed) continue;
            VehiclesLeftCount++;
            if (vehicle.Node != bot.Node && bot.DistanceTo(vehicle) < TankIsNearByDistance) bot.AddProximity(vehicle);
        }
    }

    public static bool IsAnyLiveTankNearby(AIController bot) => bot.GetProximityCount() > 0;

    /// <inheritdoc cref="TeamHandicap.GetLeague(bool)"/>
    public float GetLeague(bool isTeamA) => _handicap.GetLeague(isTeamA);

    /// <inheritdoc cref="BeginnerHelp.GetLeniency"/>
    public float GetLeniency(VehicleController vehicle) => _beginnerHelp.GetLeniency(vehicle);

    /// <inheritdoc cref="BeginnerHelp.IsReservedForNewPlayer"/>
    public bool IsReservedForNewPlayer(VehicleController enemy) => _beginnerHelp.IsReservedForNewPlayer(enemy);

    /// <inheritdoc cref="Sightings.Report"/>
    public void ReportSighting(VehicleController enemy) => _sightings.Report(enemy);

    /// <inheritdoc cref="Sightings.FindNearest"/>
    public Vector3? FindNearestSighting(AIController bot) => _sightings.FindNearest(bot);

    /// <inheritdoc cref="ObjectivePlanner.Choose"/>
    internal BotObjective ChooseObjective(AIController bot) => _objectivePlanner.Choose(bot);

    /// <summary>Finds the position to which a bot has to drive for an action. Null if there is none.</summary>
    internal Vector3? FindDestination(AIAction action, AIController bot)
    {
        const float turnMetres = 25;
        var target = bot.VisibleTank;
        return action switch
        {
            AIAction.MoveToEnemyUnit => _destinations.FindPositionNear(bot, target),
            AIAction.MoveToHumanEnemyUnit => _destinations.FindPositionNear(bot, bot.VisiblePlayer),
            AIAction.MoveToAgresor => _destinations.FindPositionNear(bot, bot.Aggressor),
            AIAction.Flank => _destinations.FindFlank(bot, target),
            AIAction.TakeCover when Dice.NextFloat(0, 1) < bot.GetParameter(ParameterType.CoverChance) =>
                _destinations.FindCover(bot, target),
            AIAction.TakeCover => _destinations.FindFlank(bot, target),
            AIAction.RotateBack => bot.Node.Position - bot.Node.Forward * turnMetres,
            AIAction.MoveToEnemyPortal => _objectivePlanner.FindPosition(BotObjective.Raid, bot),
            AIAction.MoveToMyPortal => _objectivePlanner.FindPosition(bot.Objective, bot),
            AIAction.MoveToRandomCheckPoint when !IsEndgame => _destinations.FindCheckpoint(bot),
            AIAction.MoveToRandomCheckPoint or AIAction.Search => _destinations.FindEnemyPosition(bot),
            _ => throw new ArgumentOutOfRangeException(nameof(action), action, "Unknown action: add a case for it here."),
        };
    }

    /// <inheritdoc cref="BotDestinations.FindCheckpoint"/>
    public Vector3 ResolveRandomCheckPointPosition(AIController bot) => _destinations.FindCheckpoint(bot);

    /// <inheritdoc cref="BotDestinations.FindEnemyPosition"/>
    public Vector3 FindNewTargetPos(AIController bot) => _destinations.FindEnemyPosition(bot);

    /// <inheritdoc cref="BotDestinations.FindHiddenPosition"/>
    public Vector3? FindHiddenPosition(Vector3 centre, VehicleController enemy) => _destinations.FindHiddenPosition(centre, enemy);

    /// <summary>Switches the bot's goal: a guard starts to attack, and any other bot becomes a guard.</summary>
    public static void AssignNewGoal(AIController bot) => bot.SetGoal(bot.goal is AIGoal_Guard ? new AIGoal_Attack() : new AIGoal_Guard());
}
