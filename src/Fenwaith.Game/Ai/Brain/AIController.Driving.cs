namespace Fenwaith.Game;

// Driving: requests paths for the bot, steers it around obstacles, and frees it when it gets stuck.
public sealed partial class AIController
{
    /// <summary>
    /// A bot is stuck if it moves less than this many metres within <see cref="StuckSeconds"/>, unless it is still turning.
    /// </summary>
    private const float StuckMetres = 2;

    /// <summary>Seconds without progress after which a bot counts as stuck.</summary>
    private const float StuckSeconds = 3;

    /// <summary>
    /// A turning bot makes progress if the cosine between its heading and the desired direction grows by at least this much.
    /// </summary>
    private const float MinTurn = 0.15f;

    /// <summary>
    /// If the cosine between a bot's heading and the desired direction exceeds this, the bot should be driving, and no longer turning on
    /// the spot.
    /// </summary>
    private const float OnCourseCosine = 0.95f;

    /// <summary>Seconds without progress after which a bot counts as stuck if it already faces the desired direction.</summary>
    private const float OnCourseStuckSeconds = 2;

    /// <summary>A bot that only drives back and forth within this radius (in metres) is stuck too.</summary>
    private const float SwayMetres = 5;

    /// <summary>Seconds after which a bot that only drives back and forth counts as stuck.</summary>
    private const float SwaySeconds = 6;

    private bool _isAwaitingPath, _isInLava, _hasTriedTurning, _isStuck, _isGettingUnstuck;
    private int _stuckCount;
    private double _noReverseUntil, _lastProgressAt, _swayingSince;
    private Vector3 _lastPosition, _swayCentre;
    private ObstacleAvoidance? _avoidance;

    /// <summary>
    /// Highest cosine between the bot's heading and the desired direction since the bot last moved. 1 means exactly the same direction.
    /// </summary>
    private float _bestCourseCosine;

    /// <summary>The bot's destination.</summary>
    public Vector3 pathTo { get; private set; }

    /// <summary>Whether the bot is driving to a destination, or waiting for a path to it.</summary>
    public bool IsUnderWay => _isAwaitingPath || trackController is { Stop: false, HasReachedPathTarget: false };

    /// <summary>Discards the bot's path after a teleport, and makes the bot decide where to go next.</summary>
    public void AbandonPath()
    {
        trackController?.FollowNewPath([]);
        DecideSoon();
    }

    private void MoveTo(Vector3 place)
    {
        FinishActiveCommand<AICommand_Move>();
        FinishActiveCommand<AICommand_Follow>();
        DoCommand(new AICommand_Move(place));
    }

    /// <summary>Sets the bot's destination and requests a path to it.</summary>
    internal void DriveTo(Vector3 place)
    {
        pathTo = place;
        UpdatePath();
    }

    internal void UpdatePath()
    {
        if (_isAwaitingPath || AIManager.Instance is not { } manager) return; // the pending search will use the new destination
        _isAwaitingPath = true;
        manager.Pathfinder.QueueSearch(this);
    }

    /// <summary>Called when the pathfinder has finished its search. The path is empty if there is none.</summary>
    internal void OnPathComplete(IReadOnlyList<Vector3> way)
    {
        _isAwaitingPath = false;
        if (!isStarted || trackController is not { } driver) return;
        driver.FollowNewPath(way);
        _lastProgressAt = Clock.Now;
        _bestCourseCosine = -1; // the bot may have to turn around first
        if (way.Count < 2) DecideSoon();
    }

    /// <summary>Stops the bot where it is, unless it is in lava.</summary>
    private void StopToFight()
    {
        FinishActiveCommand<AICommand_Move>();
        if (!_isInLava) trackController?.Stop = true;
    }

    private void UpdateDriving(VehicleController tank, AITracksController driver)
    {
        LookAhead(tank, driver);
        var wasBurning = _isInLava;
        _isInLava = tank.MyVehiclesDataInDamagedCollider != null;
        if (wasBurning && !_isInLava) UpdatePath(); // the old path may lead back through the lava
        if (_isInLava && driver.Stop)
        {
            driver.Stop = false;
            MoveTo(pathTo);
        }
        if (GetActiveCommand<AICommand_Order>() != null) return;
        if (_isGettingUnstuck)
        {
            _isGettingUnstuck = false;
            _pathStartedAt = 0;
            _lastMove = AIAction.Stop;
            Move(AIAction.Search);
        }
        _isStuck = false;
        if (!IsUnderWay || Vector3.Distance(Node.Position, _swayCentre) > SwayMetres)
        {
            _swayCentre = Node.Position;
            _swayingSince = Clock.Now;
        }
        if (!IsUnderWay || _isAwaitingPath)
        {
            _lastProgressAt = Clock.Now;
            if (!driver.Stop && !_isAwaitingPath) DecideSoon();
        }
        else if (Clock.Now > _swayingSince + SwaySeconds) GetUnstuck(driver);
        else if (IsMakingProgress(driver)) _lastProgressAt = Clock.Now;
        else if (Clock.Now > _lastProgressAt + (_bestCourseCosine > OnCourseCosine ? OnCourseStuckSeconds : StuckSeconds))
            GetUnstuck(driver);
    }

    /// <summary>Whether the bot is moving, or still turning towards the desired direction.</summary>
    private bool IsMakingProgress(AITracksController driver)
    {
        if (Vector3.Distance(Node.Position, _lastPosition) > StuckMetres)
        {
            _lastPosition = Node.Position;
            _bestCourseCosine = -1;
            return true;
        }
        if (driver.Course is not { } course) return false;
        var aim = Vector2.Dot(Vector2.Normalize(course), Vector2.Normalize(ToHorizontal(Node.Forward)));
        if (aim <= _bestCourseCosine + MinTurn) return false;
        _bestCourseCosine = aim;
        return true;
    }

    private void LookAhead(VehicleController tank, AITracksController driver)
    {
        var place = ToHorizontal(Node.Position);
        Vector2 target;
        if (AIManager.Instance?.Pathfinder is { } ways && MustLeaveLava(tank, ways))
            target = ToHorizontal(ways.FindSafeGround(Node.Position));
        else if (!driver.GetPathTarget(place, out target, out _)) target = place;
        driver.Course = target == place ? null : _avoidance!.SteerAround(target - place);
        driver.IsBackingOut = Clock.Now > _noReverseUntil
            && driver.Course is { } course && _avoidance!.MustBackOut(course);
    }

    /// <summary>Whether the vehicle is in lava, or so close to it that it would soon slide in.</summary>
    private static bool MustLeaveLava(VehicleController tank, Pathfinder ways)
    {
        if (tank.MyVehiclesDataInDamagedCollider != null) return true;
        return tank.ParametersController is not FlightParameters && ways.IsLava(tank.Node.Position);
    }

    /// <summary>
    /// Frees a stuck bot, usually by reversing. If something behind the bot is in the way, the bot first turns on the spot, and reverses at
    /// the next attempt.
    /// </summary>
    private void GetUnstuck(AITracksController driver)
    {
        const float secondsAhead = 8;
        var isStuckBackwards = driver.IsBackingOut;
        if (isStuckBackwards) _noReverseUntil = Clock.Now + secondsAhead;
        var isWedged = !_hasTriedTurning && (isStuckBackwards || _stuckCount++ % 3 == 2 || IsBlockedBehind());
        if (driver.Course is { } course)
            _avoidance!.MarkBlocked(isStuckBackwards ? -ToHorizontal(Node.Forward) : course);
        _hasTriedTurning = isWedged;
        _isStuck = _isGettingUnstuck = true;
        _bestCourseCosine = -1;
        _swayingSince = Clock.Now;
        if (!isWedged) DoCommand(new AICommand_MoveBack(Dice.NextFloat(1.5f, 3)));
        else if (Vector2.Dot(driver.Course ?? default, ToHorizontal(Node.Right)) > 0)
            DoCommand(new AICommand_RotateLeft(Dice.NextFloat(0.6f, 2)));
        else DoCommand(new AICommand_RotateRight(Dice.NextFloat(0.6f, 2)));
    }

    private bool IsBlockedBehind()
    {
        const float metres = 7;
        return _avoidance!.GetFreeDistance(-Vector2.Normalize(ToHorizontal(Node.Forward)), metres) < metres;
    }

    private static Vector2 ToHorizontal(Vector3 point) => new(point.X, point.Z);
}
