namespace Fenwaith.Game;

/// <summary>Drives a bot to its destination, and frees it when it gets stuck. <see cref="BotTrips"/> chooses the destinations.</summary>
internal sealed class BotDriver(AIController bot)
{
    private readonly StuckDetector _stuckDetector = new();
    private readonly BotEscape _escape = new(bot);
    private BotSteering? _steering;
    private bool _isAwaitingPath, _isInLava;

    public Vector3 Destination { get; private set; }

    /// <summary>Whether the bot got stuck, and is freeing itself with a manoeuvre.</summary>
    public bool IsEscaping { get; private set; }

    /// <summary>Whether the bot is driving to its destination, or waiting for a path to it.</summary>
    public bool IsUnderWay => _isAwaitingPath || IsOnPath;

    /// <summary>Whether the bot is reversing, turning or braking, instead of following its path.</summary>
    public bool IsManoeuvring => bot.Commands.Find<AICommand_Manoeuvre>() != null;

    private bool IsOnPath => bot.Tracks is { IsStopped: false, Path.IsFinished: false };

    public void Start(VehicleController vehicle)
    {
        _steering = new(vehicle, bot.Manager?.Pathfinder);
        _stuckDetector.GrantTime();
    }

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
        if (!_isInLava) bot.Tracks?.IsStopped = true;
    }

    public void Update(VehicleController vehicle, AITracksController tracks)
    {
        if (_steering is not { } steering) return;
        steering.Update(tracks, _escape.CanReverse);
        UpdateLava(vehicle, tracks);
        if (IsManoeuvring) return;
        if (IsEscaping) // the manoeuvre with which the bot freed itself is over
        {
            bot.Trips.RestartAfterEscape();
            IsEscaping = false;
        }
        _stuckDetector.Update(bot.Node, tracks.DesiredDirection, IsUnderWay, _isAwaitingPath);
        if (_isAwaitingPath) return;
        if (IsOnPath && _stuckDetector.IsStuck) Escape(tracks, steering.ObstacleAvoidance);
        else if (!IsOnPath && !tracks.IsStopped) bot.RequestDecision(); // the bot has arrived
    }

    private void Escape(AITracksController tracks, ObstacleAvoidance obstacleAvoidance)
    {
        IsEscaping = true;
        _stuckDetector.OnEscape();
        _escape.Begin(tracks, obstacleAvoidance);
    }

    /// <summary>Keeps the bot driving while it is in lava, and finds it a new path afterwards.</summary>
    private void UpdateLava(VehicleController vehicle, AITracksController tracks)
    {
        var wasInLava = _isInLava;
        _isInLava = vehicle.HazardDamage != null;
        if (wasInLava && !_isInLava) RequestPath(); // the old path may lead back through the lava
        if (!_isInLava || !tracks.IsStopped) return;
        tracks.IsStopped = false;
        bot.Trips.SetOff(Destination); // continues the drive that was stopped
    }
}
