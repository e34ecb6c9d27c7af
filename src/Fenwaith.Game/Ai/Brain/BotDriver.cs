namespace Fenwaith.Game;

/// <summary>How far a bot has got on its way to a destination.</summary>
internal enum TripStatus { NotDriving, AwaitingPath, Driving }

/// <summary>Drives a bot to its destination, and frees it when it gets stuck. <see cref="BotTrips"/> chooses the destinations.</summary>
internal sealed class BotDriver(AIController bot)
{
    private readonly StuckDetector _stuckDetector = new();
    private readonly BotEscape _escape = new(bot);
    private BotSteering? _steering; // null until the bot is started
    private bool _isAwaitingPath, _isInLava;

    public Vector3 Destination { get; private set; }

    /// <summary>Whether the bot is driving to its destination, or waiting for a path to it.</summary>
    public bool IsUnderWay => Status != TripStatus.NotDriving;

    /// <summary>Whether the bot is reversing, turning or braking, instead of following its path.</summary>
    public bool IsManoeuvring => bot.Commands.Find<AICommand_Manoeuvre>() != null;

    /// <summary>Whether the bot got stuck, and is freeing itself with a manoeuvre.</summary>
    public bool IsEscaping { get; private set; }

    private TripStatus Status
    {
        get
        {
            if (_isAwaitingPath) return TripStatus.AwaitingPath;
            var isOnPath = bot.VehicleControls is { IsStopped: false, Path.IsFinished: false };
            return isOnPath ? TripStatus.Driving : TripStatus.NotDriving;
        }
    }

    public void Start(VehicleController vehicle)
    {
        _steering = new(vehicle, bot.Manager?.Pathfinder);
        _stuckDetector.RestartTimer();
    }

    public void DriveTo(Vector3 destination)
    {
        Destination = destination;
        RequestPath();
    }

    public void RequestPath()
    {
        if (_isAwaitingPath) return; // the pending search will use the new destination
        if (bot.Manager is not { } manager) return;
        _isAwaitingPath = true;
        manager.Pathfinder.QueueSearch(bot);
    }

    /// <summary>Called when the pathfinder has finished its search. The path is empty if there is none.</summary>
    public void OnPathFound(IReadOnlyList<Vector3> newPath)
    {
        _isAwaitingPath = false;
        if (!bot.IsStarted || bot.VehicleControls is not { } controls) return;

        controls.FollowNewPath(newPath);
        _stuckDetector.OnNewPath();
        var isPathMissing = newPath.Count < 2;
        if (isPathMissing) bot.RequestDecision();
    }

    /// <summary>Stops the bot where it is, unless it is in lava.</summary>
    public void Stop()
    {
        bot.Commands.Finish<AICommand_Move>();
        if (!_isInLava) bot.VehicleControls?.IsStopped = true;
    }

    public void Update(VehicleController vehicle, AITracksController controls)
    {
        if (_steering is not { } steering) return;
        steering.Update(controls, _escape.CanReverse);
        UpdateLava(vehicle, controls);

        if (IsManoeuvring) return;
        if (IsEscaping) EndEscape(); // the manoeuvre is over

        _stuckDetector.Update(bot.Node, controls.DesiredDirection, Status);
        var hasArrived = Status == TripStatus.NotDriving && !controls.IsStopped;
        if (hasArrived) bot.RequestDecision();
        else if (Status == TripStatus.Driving && _stuckDetector.IsStuck) BeginEscape(controls, steering.ObstacleAvoidance);
    }

    private void BeginEscape(AITracksController controls, ObstacleAvoidance obstacleAvoidance)
    {
        IsEscaping = true;
        _stuckDetector.OnEscape();
        _escape.Begin(controls, obstacleAvoidance);
    }

    /// <summary>Called when the manoeuvre with which the bot has freed itself is over.</summary>
    private void EndEscape()
    {
        bot.Trips.RestartAfterEscape();
        IsEscaping = false;
    }

    /// <summary>Keeps the bot driving while it is in lava, and finds it a new path afterwards.</summary>
    private void UpdateLava(VehicleController vehicle, AITracksController controls)
    {
        var wasInLava = _isInLava;
        _isInLava = vehicle.HazardDamage != null;
        if (wasInLava && !_isInLava) RequestPath(); // the old path may lead back through the lava

        if (!_isInLava || !controls.IsStopped) return;
        controls.IsStopped = false;
        bot.Trips.BeginMoveTo(Destination); // continues the drive that was stopped
    }
}
