namespace Fenwaith.Game;

/// <summary>
/// Controls a bot. It scans the bot's surroundings ten times a second. Every few seconds, or as soon as something important has changed, it
/// uses the rules of the <see cref="ExpertSystem"/> to decide what the bot does next.
/// </summary>
public sealed partial class AIController : Component
{
    /// <summary>Seconds between two scans of the bot's surroundings for enemies.</summary>
    private const double ScanIntervalSeconds = 0.1;
    /// <summary>Number of time slots over which the bots' scans are spread, so that they don't all run in the same frame.</summary>
    private const int maxUpdateIndex = 6;

    /// <summary>Average time between two decisions of a bot, in seconds. The actual time varies at random by up to 50 %.</summary>
    private const float TimeToNewCommand = 3;

    private const float BadlyDamagedFraction = 0.3f, MaxHidingSeconds = 25;

    private readonly List<AICommand> _activeCommands = [];
    private readonly List<VehicleController> _proximityTanks = [];
    private readonly BotVision _vision;
    private readonly BotDriver _driver;
    private AIState? _pendingState;
    private bool isStarted, _hasJustStarted;
    private double _nextScanTime, _nextDecisionTime;

    /// <summary>Until when the bot may hide. Null as long as it has enough hit points.</summary>
    private double? _hidingEndTime;

    public AIController()
    {
        _vision = new(this);
        _driver = new(this);
        Mission = new(this);
    }

    public VehicleController? tankController { get; private set; }
    public AITracksController? trackController { get; private set; }

    public string settingsName { get; set; } = AISettings.DefaultName;
    public AISettings settings { get; private set; } = new();

    /// <summary>The bot's own skill level. If null, the bot has the skill level of its team.</summary>
    public BotLeague? League { get; set; }

    /// <summary>The point that the bot's turret aims at.</summary>
    public Vector3 lookAtPosition { get; set; }

    /// <summary>The commands that the bot is carrying out, oldest first.</summary>
    public IReadOnlyList<AICommand> ActiveCommands => _activeCommands;

    /// <summary>The rule that the bot followed in its last decision. Null if its long-term goal decided instead.</summary>
    public BotRule? LastRule { get; private set; }

    /// <summary>The bot's long-term goal. Null while only the rules decide what it does.</summary>
    public AIGoal? goal { get; private set; }

    /// <summary>The bot's current state while it pursues its goal.</summary>
    public AIState? ActiveState { get; private set; }

    internal BotMission Mission { get; }
    public BotObjective Objective => Mission.Objective;

    /// <summary>The flag or base of the bot's own team. Null on maps without flags and bases.</summary>
    public CtfPortal? MyPortal => tankController is { } vehicle ? CtfManager.Instance?.GetPortal(vehicle.isTeamA) : null;
    public CtfPortal? EnemyPortal => tankController is { } vehicle ? CtfManager.Instance?.GetPortal(!vehicle.isTeamA) : null;

    /// <summary>The bot's target, chosen among the enemies in sight.</summary>
    public VehicleController? VisibleTank => _vision.Target;

    /// <summary>The bot's target if a player drives it.</summary>
    internal VehicleController? VisiblePlayer => VisibleTank is { IsBot: false } player ? player : null;

    /// <inheritdoc cref="BotVision.Aggressor"/>
    internal VehicleController? Aggressor => _vision.Aggressor;

    /// <inheritdoc cref="BotVision.HasReacted"/>
    public bool HasReacted => _vision.HasReacted;

    /// <summary>Deviation of the next shot in metres, which is decided at random for each shot.</summary>
    public float ScatteringOfShotting => _vision.ChooseShotDeviation();

    /// <summary>The bot's destination.</summary>
    public Vector3 pathTo => _driver.Destination;

    /// <inheritdoc cref="BotDriver.IsUnderWay"/>
    public bool IsUnderWay => _driver.IsUnderWay;

    public void SetAITrackController() => trackController = Node.Get<AITracksController>();

    public void StartPlayer()
    {
        tankController = Node.Get<VehicleController>();
        SetAITrackController();
        if (tankController == null) return;
        settings = AIManager.Instance?.GetSettings(settingsName) ?? settings;
        tankController.BotAim.IsInControl = true;
        tankController.BotAim.IsFollowingTarget = true;
        isStarted = _hasJustStarted = true;
        // The half slot keeps rounding errors from delaying the scan until the next frame.
        var slot = Dice.NextInteger(0, maxUpdateIndex) - 0.5;
        _nextScanTime = Clock.Now + ScanIntervalSeconds * slot / maxUpdateIndex;
        _driver.Start(tankController);
        RequestDecision();
    }

    public void StopPlayer()
    {
        foreach (var command in _activeCommands) command.Finish();
        _activeCommands.Clear();
        isStarted = false;
        trackController?.Stop = true;
    }

    public override void OnFrame()
    {
        if (!isStarted || tankController is not { } vehicle) return;
        if (vehicle.IsDestroyed || GameManager.Instance is not { IsGameOver: false })
        {
            StopPlayer();
            return;
        }
        vehicle.BotAim.Target = lookAtPosition;
        if (Clock.Now < _nextScanTime) return;
        _nextScanTime = Clock.GetNextDueTime(_nextScanTime, ScanIntervalSeconds);
        _vision.Scan();
        Mission.Update(vehicle, _driver);
        UpdateState();
        if (trackController != null) _driver.Update(vehicle, trackController);
        if (Clock.Now >= _nextDecisionTime) Decide(vehicle);
    }

    private void Decide(VehicleController vehicle)
    {
        _nextDecisionTime = Clock.Now + TimeToNewCommand * Dice.NextFloat(0.5f, 1.5f);
        // Without an enemy in sight, the bot's long-term goal decides what it does.
        LastRule = goal == null || VisibleTank != null ? ChooseRule(vehicle) : null;
        foreach (var action in LastRule?.Actions ?? []) SetCommand(action);
        _hasJustStarted = false;
    }

    private BotRule? ChooseRule(VehicleController vehicle)
    {
        if (IsLowOnHitPoints(vehicle)) _hidingEndTime ??= Clock.Now + MaxHidingSeconds;
        return ExpertSystem.GetAction(this);
    }

    /// <summary>Makes the bot decide again at once, because something important has changed.</summary>
    internal void RequestDecision() => _nextDecisionTime = Clock.Now;

    private static bool IsLowOnHitPoints(VehicleController vehicle) => vehicle.CurrentHP < vehicle.MaxHP * BadlyDamagedFraction;

    /// <summary>
    /// True while the bot hides because it has few hit points left. It hides only for a limited time, because otherwise the last bots could
    /// hide from each other until the battle ends.
    /// </summary>
    private bool IsBadlyDamaged => tankController is { } vehicle && IsLowOnHitPoints(vehicle)
        && (_hidingEndTime is not { } endTime || Clock.Now < endTime);

    public void DoCommand(AICommand command)
    {
        if (!isStarted) return;
        _activeCommands.Add(command);
        command.Begin(this);
        ActiveState?.OnCommand(command);
    }

    /// <summary>Finds the first unfinished command of the given type. Null if there is none.</summary>
    public T? GetActiveCommand<T>() where T : AICommand
    {
        foreach (var command in _activeCommands)
            if (command is T { IsFinished: false } activeCommand) return activeCommand;
        return null;
    }

    internal void FinishActiveCommand<T>() where T : AICommand => GetActiveCommand<T>()?.Finish();

    private void UpdateCommands()
    {
        if (VisibleTank == null && GetActiveCommand<AICommand_LookAround>() == null) DoCommand(new AICommand_LookAround());
        for (var i = 0; i < _activeCommands.Count;)
        {
            if (!_activeCommands[i].IsFinished) _activeCommands[i].Update();
            if (_activeCommands[i].IsFinished) _activeCommands.RemoveAt(i);
            else i++;
        }
    }

    public void SetGoal(AIGoal? goal)
    {
        this.goal = goal;
        FinishActiveCommand<AICommand_Follow>();
        ActiveState = goal == null ? null : new AIState_Start { controller = this };
        _pendingState = null;
        goal?.Begin(this);
    }

    /// <summary>Switches the bot to another state at its next update.</summary>
    public void GoToState<T>() where T : AIState, new()
    {
        if ((_pendingState ?? ActiveState) is not T) _pendingState = new T { controller = this };
    }

    private void UpdateState()
    {
        if (_pendingState is { } newState)
        {
            ActiveState?.OnLeave();
            ActiveState = newState;
            _pendingState = null;
            newState.OnEnter();
        }
        UpdateCommands();
        ActiveState?.Update();
    }

    public float GetParameter(ParameterType type)
    {
        var ownLeague = (float?)League ?? AIManager.Instance?.GetLeague(isTeamA: tankController?.isTeamA == true);
        var league = ownLeague ?? (float)BotLeague.League1;
        var lowerLeagueValue = ExpertSystem.GetParameters(type, (BotLeague)MathF.Floor(league));
        return float.Lerp(lowerLeagueValue, ExpertSystem.GetParameters(type, (BotLeague)MathF.Ceiling(league)), league % 1);
    }

    public bool IsEnemy(VehicleController vehicle) => tankController != null && vehicle.isTeamA != tankController.isTeamA;

    /// <summary>
    /// Whether the enemy carries the flag of the bot's team, or is capturing its flag or base. Bots always notice such an enemy, because
    /// players see it on the screen too.
    /// </summary>
    internal bool IsThief(VehicleController enemy) =>
        MyPortal is { } ownPortal && (ownPortal.IsOn(enemy) || ownPortal.CanBeCapturedBy(enemy));

    /// <summary>
    /// How much the bot goes easy on an enemy, from 0 (not at all) to 1. Always 0 for an enemy that is capturing the flag or base of the
    /// bot's team, because that can end the battle.
    /// </summary>
    public float GetLeniency(VehicleController enemy) => IsThief(enemy) ? 0 : AIManager.Instance?.GetLeniency(enemy) ?? 0;

    /// <summary>Horizontal distance to another vehicle in metres.</summary>
    public float DistanceTo(VehicleController vehicle) =>
        Vector2.Distance(AIManager.ToVector2(vehicle.Node.Position), AIManager.ToVector2(Node.Position));

    /// <inheritdoc cref="BotVision.CheckVisibility"/>
    public bool CheckVisibility(VehicleController enemyVehicle, out Vector3 visiblePoint) =>
        _vision.CheckVisibility(enemyVehicle, out visiblePoint);

    /// <inheritdoc cref="BotVision.OnHit"/>
    public void HitMe(VehicleController shooter) => _vision.OnHit(shooter);

    /// <summary>Called when a rocket has been fired at the bot. The bot may raise its shield.</summary>
    public void RocketFireToMe()
    {
        if (tankController?.EnergyShield.IsReloaded != true) return;
        if (Dice.NextFloat(0, 1) < GetParameter(ParameterType.ShieldChance)) tankController.EnergyShield.RaiseIfReloaded();
    }

    /// <inheritdoc cref="BotDriver.DriveTo"/>
    internal void DriveTo(Vector3 destination) => _driver.DriveTo(destination);
    internal void UpdatePath() => _driver.RequestPath();

    /// <inheritdoc cref="BotDriver.OnPathFound"/>
    internal void OnPathComplete(IReadOnlyList<Vector3> newPath) => _driver.OnPathFound(newPath, isStarted ? trackController : null);

    /// <summary>Discards the bot's path after a teleport, and makes the bot decide where to go next.</summary>
    public void AbandonPath()
    {
        trackController?.FollowNewPath([]);
        RequestDecision();
    }

    // List of the vehicles near the bot, of both teams. AIManager updates the list of one bot per frame.
    public void AddProximity(VehicleController vehicle) => _proximityTanks.Add(vehicle);
    public void ClearProximity() => _proximityTanks.Clear();
    public bool InProximity(VehicleController vehicle) => _proximityTanks.Contains(vehicle);
    public int GetProximityCount() => _proximityTanks.Count;
    public VehicleController GetProximity(int index) => _proximityTanks[index];
}
