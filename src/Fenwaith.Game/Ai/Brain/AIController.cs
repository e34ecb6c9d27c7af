namespace Fenwaith.Game;

/// <summary>
/// The brain of a bot. It looks around ten times a second; every few seconds, or at once when something has changed, it decides by the
/// rules of the <see cref="ExpertSystem"/> what to do.
/// </summary>
public sealed partial class AIController : Component
{
    /// <summary>Seconds between two looks, and in how many turns bots look, so that not all do in the same frame.</summary>
    private const double LooksEvery = 0.1;
    private const int maxUpdateIndex = 6;

    /// <summary>Seconds between two decisions, more or less by half.</summary>
    private const float TimeToNewCommand = 3;

    private readonly List<AICommand> _activeCommands = [];
    private bool isStarted;
    private double _looksAt, _decidesAt;

    public VehicleController? tankController { get; private set; }
    public AITracksController? trackController { get; private set; }

    public string settingsName { get; set; } = AISettings.Usual;
    public AISettings settings { get; private set; } = new();

    /// <summary>Where the turret turns to.</summary>
    public Vector3 lookAtPosition { get; set; }

    /// <summary>What it does, in the order in which it began.</summary>
    public IReadOnlyList<AICommand> Commands => _activeCommands;

    /// <summary>By which it has last decided.</summary>
    public Rule? LastRule { get; private set; }

    public void SetAITrackController() => trackController = Node.Get<AITracksController>();

    public void StartPlayer()
    {
        tankController = Node.Get<VehicleController>();
        SetAITrackController();
        if (tankController == null) return;
        _feelers = new(tankController);
        settings = AIManager.Instance?.GetSettings(settingsName) ?? settings;
        tankController.ExternalTurretControl = true;
        tankController.EnableExternalTurretRotation = true;
        isStarted = _isOnStart = true;
        var turn = Dice.Whole(0, maxUpdateIndex) - 0.5; // between two frames, so that rounding moves no look into the next one
        _looksAt = Clock.Now + LooksEvery * turn / maxUpdateIndex;
        _movedAt = _decidesAt = Clock.Now;
    }

    public void StopPlayer()
    {
        foreach (var command in _activeCommands) command.Finish();
        _activeCommands.Clear();
        isStarted = false;
        trackController?.Stop = true;
    }

    /// <summary>How well it fights; without one, as well as all bots of its side.</summary>
    public BotLeague? League { get; set; }

    public float Setting(ParameterType type)
    {
        var own = (float?)League ?? AIManager.Instance?.LeagueOf(isTeamA: tankController?.isTeamA == true);
        var league = own ?? (float)BotLeague.League1;
        var worse = ExpertSystem.GetParameters(type, (BotLeague)MathF.Floor(league));
        return float.Lerp(worse, ExpertSystem.GetParameters(type, (BotLeague)MathF.Ceiling(league)), league % 1);
    }

    public bool IsEnemy(VehicleController other) => tankController != null && other.isTeamA != tankController.isTeamA;

    /// <summary>Metres on the map.</summary>
    public float DistanceTo(VehicleController other) => Vector2.Distance(Flat(other.Node.Position), Flat(Node.Position));

    public override void Frame()
    {
        if (!isStarted || tankController is not { } tank) return;
        if (tank.IsDestroyed || GameManager.Instance is not { IsGameOver: false })
        {
            StopPlayer();
            return;
        }
        tank.ExternalTargetPoint = lookAtPosition;
        if (Clock.Now < _looksAt) return;
        _looksAt = Clock.Next(_looksAt, LooksEvery);
        LookOut();
        LookForErrand(tank);
        UpdateState();
        if (trackController != null) GoOn(tank, trackController);
        if (Clock.Now < _decidesAt) return;
        _decidesAt = Clock.Now + TimeToNewCommand * Dice.Real(0.5f, 1.5f);
        LastRule = goal == null || VisibleTank != null ? ExpertSystem.GetAction(this) : null; // its goal leads it elsewhere
        foreach (var action in LastRule?.Actions ?? []) SetCommand(action);
        _isOnStart = false;
    }

    public void DoCommand(AICommand command)
    {
        if (!isStarted) return;
        _activeCommands.Add(command);
        command.Begin(this);
        ActiveState?.OnCommand(command);
    }

    /// <summary>The command of that kind that it carries out.</summary>
    public T? GetActiveCommand<T>() where T : AICommand
    {
        foreach (var command in _activeCommands)
            if (command is T { IsFinished: false } active) return active;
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

    private void DecideSoon() => _decidesAt = Clock.Now;
}
