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

    private readonly List<AICommand> _activeCommands = [];
    private bool isStarted;
    private double _nextScanTime, _nextDecisionTime;

    public VehicleController? tankController { get; private set; }
    public AITracksController? trackController { get; private set; }

    public string settingsName { get; set; } = AISettings.DefaultName;
    public AISettings settings { get; private set; } = new();

    /// <summary>The point that the bot's turret aims at.</summary>
    public Vector3 lookAtPosition { get; set; }

    /// <summary>The commands that the bot is carrying out, oldest first.</summary>
    public IReadOnlyList<AICommand> ActiveCommands => _activeCommands;

    /// <summary>The rule that the bot followed in its last decision. Null if its long-term goal decided instead.</summary>
    public BotRule? LastRule { get; private set; }

    public void SetAITrackController() => trackController = Node.Get<AITracksController>();

    public void StartPlayer()
    {
        tankController = Node.Get<VehicleController>();
        SetAITrackController();
        if (tankController == null) return;
        _obstacleAvoidance = new(tankController);
        settings = AIManager.Instance?.GetSettings(settingsName) ?? settings;
        tankController.ExternalTurretControl = true;
        tankController.EnableExternalTurretRotation = true;
        isStarted = _hasJustStarted = true;
        // The half slot keeps rounding errors from delaying the scan until the next frame.
        var slot = Dice.NextInteger(0, maxUpdateIndex) - 0.5;
        _nextScanTime = Clock.Now + ScanIntervalSeconds * slot / maxUpdateIndex;
        _lastProgressTime = _nextDecisionTime = Clock.Now;
    }

    public void StopPlayer()
    {
        foreach (var command in _activeCommands) command.Finish();
        _activeCommands.Clear();
        isStarted = false;
        trackController?.Stop = true;
    }

    /// <summary>The bot's own skill level. If null, the bot has the skill level of its team.</summary>
    public BotLeague? League { get; set; }

    public float GetParameter(ParameterType type)
    {
        var ownLeague = (float?)League ?? AIManager.Instance?.GetLeague(isTeamA: tankController?.isTeamA == true);
        var league = ownLeague ?? (float)BotLeague.League1;
        var lowerLeagueValue = ExpertSystem.GetParameters(type, (BotLeague)MathF.Floor(league));
        return float.Lerp(lowerLeagueValue, ExpertSystem.GetParameters(type, (BotLeague)MathF.Ceiling(league)), league % 1);
    }

    public bool IsEnemy(VehicleController vehicle) => tankController != null && vehicle.isTeamA != tankController.isTeamA;

    /// <summary>Horizontal distance to another vehicle in metres.</summary>
    public float DistanceTo(VehicleController vehicle) =>
        Vector2.Distance(ToHorizontal(vehicle.Node.Position), ToHorizontal(Node.Position));

    public override void OnFrame()
    {
        if (!isStarted || tankController is not { } vehicle) return;
        if (vehicle.IsDestroyed || GameManager.Instance is not { IsGameOver: false })
        {
            StopPlayer();
            return;
        }
        vehicle.ExternalTargetPoint = lookAtPosition;
        if (Clock.Now < _nextScanTime) return;
        _nextScanTime = Clock.GetNextDueTime(_nextScanTime, ScanIntervalSeconds);
        ScanForEnemies();
        UpdateObjective(vehicle);
        UpdateState();
        if (trackController != null) UpdateDriving(vehicle, trackController);
        if (Clock.Now < _nextDecisionTime) return;
        _nextDecisionTime = Clock.Now + TimeToNewCommand * Dice.NextFloat(0.5f, 1.5f);
        // Without an enemy in sight, the bot's long-term goal decides what it does.
        LastRule = goal == null || VisibleTank != null ? ExpertSystem.GetAction(this) : null;
        foreach (var action in LastRule?.Actions ?? []) SetCommand(action);
        _hasJustStarted = false;
    }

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

    private void FinishActiveCommand<T>() where T : AICommand => GetActiveCommand<T>()?.Finish();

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

    private void RequestDecision() => _nextDecisionTime = Clock.Now;
}
