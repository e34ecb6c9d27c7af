namespace Fenwaith.Game;

/// <summary>Drives a bot to its destinations: requests paths, steers around obstacles, and frees the bot when it gets stuck.</summary>
internal sealed class BotDriver(AIController bot)
{
    private const float MinSecondsPerPath = 5;

    private readonly StuckDetector _stuckDetector = new();
    private readonly BotEscape _escape = new(bot);
    private BotSteering? _steering;
    private bool _isAwaitingPath, _isInLava;
    private double _pathStartTime;

    private enum State { Idle, AwaitingPath, Driving }

    public Vector3 Destination { get; private set; }

    /// <summary>The action for which the bot has last set off.</summary>
    public AIAction LastAction { get; private set; }

    /// <summary>Whether the bot is freeing itself, because it was stuck.</summary>
    public bool IsStuck { get; private set; }

    /// <summary>Whether the bot is driving to a destination, or waiting for a path to it.</summary>
    public bool IsUnderWay => CurrentState != State.Idle;

    private State CurrentState
    {
        get
        {
            if (_isAwaitingPath) return State.AwaitingPath;
            return bot.Tracks is { Stop: false, Path.IsFinished: false } ? State.Driving : State.Idle;
        }
    }

    public void Start(VehicleController vehicle)
    {
        _steering = new(vehicle, bot.Manager?.Pathfinder);
        _stuckDetector.GrantTime();
    }

    /// <summary>
    /// Drives to the destination that the action asks for. Does nothing if the bot set off only seconds ago, because constant changes of
    /// direction would make it turn on the spot.
    /// </summary>
    public void DriveFor(AIAction action)
    {
        if (IsFollowingOrder) return; // don't interrupt the bot while it backs away from an obstacle
        var mission = bot.Mission;
        if (mission.IsCommitted)
            action = mission.Objective == BotObjective.Raid ? AIAction.MoveToEnemyPortal : AIAction.MoveToMyPortal;
        var isSameAction = action == LastAction && !mission.IsChasingFlagCarrier;
        var hasJustStarted = Clock.Now < _pathStartTime + MinSecondsPerPath;
        if (bot.Manager is not { } manager || (IsUnderWay && (isSameAction || hasJustStarted))) return;
        if (manager.FindDestination(action, bot) is { } destination)
        {
            LastAction = action;
            _pathStartTime = Clock.Now;
            MoveTo(bot.Pursuit.Goal?.ClampDestination(destination) ?? destination);
        }
        else if (mission.IsCommitted) Stop();
    }

    /// <summary>Lets the next action change the bot's destination, even if the bot set off only seconds ago.</summary>
    public void AllowNewDestination() => _pathStartTime = 0;

    private void MoveTo(Vector3 destination)
    {
        bot.Commands.Finish<AICommand_Move>();
        bot.Commands.Finish<AICommand_Follow>();
        bot.Commands.Begin(new AICommand_Move(destination));
    }

    /// <summary>Sets the bot's destination and requests a path to it.</summary>
    public void DriveTo(Vector3 destination)
    {
        Destination = destination;
        RequestPath();
    }

    public void RequestPath()
    {
        if (_isAwaitingPath || bot.Manager is not { } manager) return; // the pending path search will use the new destination
        _isAwaitingPath = true;
        manager.Pathfinder.QueueSearch(bot);
    }

    /// <summary>Called when the pathfinder has finished its search. The path is empty if there is none.</summary>
    public void OnPathFound(IReadOnlyList<Vector3> newPath)
    {
        _isAwaitingPath = false;
        if (!bot.IsStarted || bot.Tracks is not { } tracks) return;
        tracks.FollowNewPath(newPath);
        _stuckDetector.Restart();
        if (newPath.Count < 2) bot.RequestDecision();
    }

    /// <summary>Stops the bot where it is, unless it is in lava.</summary>
    public void Stop()
    {
        bot.Commands.Finish<AICommand_Move>();
        if (!_isInLava) bot.Tracks?.Stop = true;
    }

    public void Update(VehicleController vehicle, AITracksController tracks)
    {
        if (_steering is not { } steering) return;
        steering.Update(tracks, _escape.CanReverse);
        UpdateLava(vehicle, tracks);
        if (IsFollowingOrder) return;
        if (IsStuck) DriveOnAfterEscape();
        _stuckDetector.Update(bot.Node, tracks.DesiredDirection, IsUnderWay, _isAwaitingPath);
        switch (CurrentState)
        {
            case State.Driving when _stuckDetector.IsStuck:
                IsStuck = true;
                _stuckDetector.OnEscape();
                _escape.Begin(tracks, steering.ObstacleAvoidance);
                break;
            case State.Idle when !tracks.Stop:
                bot.RequestDecision();
                break;
        }
    }

    /// <summary>Looks for another destination once the bot has freed itself, because the old way may be blocked.</summary>
    private void DriveOnAfterEscape()
    {
        AllowNewDestination();
        LastAction = AIAction.Stop;
        DriveFor(AIAction.Search);
        IsStuck = false;
    }

    /// <summary>Whether the bot is reversing, turning or braking, instead of following its path.</summary>
    private bool IsFollowingOrder => bot.Commands.Find<AICommand_Order>() != null;

    /// <summary>Keeps the bot driving while it is in lava, and finds it a new path afterwards.</summary>
    private void UpdateLava(VehicleController vehicle, AITracksController tracks)
    {
        var wasInLava = _isInLava;
        _isInLava = vehicle.HazardDamage != null;
        if (wasInLava && !_isInLava) RequestPath(); // the old path may lead back through the lava
        if (!_isInLava || !tracks.Stop) return;
        tracks.Stop = false;
        MoveTo(Destination);
    }
}
