namespace Fenwaith.Game;

/// <summary>Drives a bot to its destinations: requests paths, steers around obstacles, and frees the bot when it gets stuck.</summary>
internal sealed class BotDriver(AIController bot)
{
    private const float MinSecondsPerPath = 5;

    private readonly StuckDetector _stuckDetector = new();
    private readonly BotEscape _escape = new(bot);
    private ObstacleAvoidance? _obstacleAvoidance;
    private bool _isAwaitingPath, _isInLava;
    private double _pathStartTime;

    public Vector3 Destination { get; private set; }

    /// <summary>The action for which the bot has last set off.</summary>
    public AIAction LastAction { get; private set; }

    /// <summary>Whether the bot is freeing itself, because it was stuck.</summary>
    public bool IsStuck { get; private set; }

    /// <summary>Whether the bot is driving to a destination, or waiting for a path to it.</summary>
    public bool IsUnderWay => _isAwaitingPath || bot.trackController is { Stop: false, Path.IsFinished: false };

    public void Start(VehicleController vehicle)
    {
        _obstacleAvoidance = new(vehicle, new(vehicle, Terrain.Active, AIManager.Instance?.Pathfinder));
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
        if (AIManager.Instance is not { } manager || (IsUnderWay && (isSameAction || hasJustStarted))) return;
        if (manager.FindDestination(action, bot) is { } destination)
        {
            LastAction = action;
            _pathStartTime = Clock.Now;
            MoveTo(bot.goal?.ClampDestination(destination) ?? destination);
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
        if (_isAwaitingPath || AIManager.Instance is not { } manager) return; // the pending path search will use the new destination
        _isAwaitingPath = true;
        manager.Pathfinder.QueueSearch(bot);
    }

    /// <summary>Called when the pathfinder has finished its search. The path is empty if there is none.</summary>
    public void OnPathFound(IReadOnlyList<Vector3> newPath)
    {
        _isAwaitingPath = false;
        if (!bot.IsStarted || bot.trackController is not { } tracks) return;
        tracks.FollowNewPath(newPath);
        _stuckDetector.Restart();
        if (newPath.Count < 2) bot.RequestDecision();
    }

    /// <summary>Stops the bot where it is, unless it is in lava.</summary>
    public void Stop()
    {
        bot.Commands.Finish<AICommand_Move>();
        if (!_isInLava) bot.trackController?.Stop = true;
    }

    public void Update(VehicleController vehicle, AITracksController tracks)
    {
        if (_obstacleAvoidance is not { } obstacleAvoidance) return;
        LookAhead(vehicle, tracks, obstacleAvoidance);
        UpdateLava(vehicle, tracks);
        if (IsFollowingOrder) return;
        if (IsStuck)
        {
            AllowNewDestination();
            LastAction = AIAction.Stop;
            DriveFor(AIAction.Search);
            IsStuck = false;
        }
        _stuckDetector.Update(bot.Node, tracks.DesiredDirection, IsUnderWay, _isAwaitingPath);
        if (_isAwaitingPath) return;
        if (IsUnderWay && _stuckDetector.IsStuck)
        {
            IsStuck = true;
            _stuckDetector.OnEscape();
            _escape.Begin(tracks, obstacleAvoidance);
        }
        else if (!IsUnderWay && !tracks.Stop) bot.RequestDecision();
    }

    /// <summary>Whether the bot is reversing, turning or braking, instead of following its path.</summary>
    private bool IsFollowingOrder => bot.Commands.Find<AICommand_Order>() != null;

    private void LookAhead(VehicleController vehicle, AITracksController tracks, ObstacleAvoidance obstacleAvoidance)
    {
        var position = Horizontal.Get(bot.Node.Position);
        Vector2 targetPoint;
        if (AIManager.Instance?.Pathfinder is { } pathfinder && MustLeaveLava(vehicle, pathfinder))
            targetPoint = Horizontal.Get(pathfinder.FindSafeGround(bot.Node.Position));
        else if (!tracks.Path.TryAdvance(position, out targetPoint, out _)) targetPoint = position;
        tracks.DesiredDirection = targetPoint == position ? null : obstacleAvoidance.FindFreeDirection(targetPoint - position);
        tracks.IsReversing = _escape.CanReverse
            && tracks.DesiredDirection is { } direction && obstacleAvoidance.MustReverse(direction);
    }

    /// <summary>Whether the vehicle is in lava, or so close to it that it would soon slide in.</summary>
    private static bool MustLeaveLava(VehicleController vehicle, Pathfinder pathfinder)
    {
        if (vehicle.HazardDamage != null) return true;
        return vehicle.ParametersController is not FlightParameters && pathfinder.IsLava(vehicle.Node.Position);
    }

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
