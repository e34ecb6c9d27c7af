namespace Fenwaith.Game;

// Driving: requests paths for the bot, steers it around obstacles, and frees it when it gets stuck.
public sealed partial class AIController
{
    /// <summary>
    /// A bot is stuck if it moves less than this many metres within <see cref="StuckSeconds"/>, unless it is still turning.
    /// </summary>
    private const float StuckRadius = 2;

    /// <summary>Seconds without progress after which a bot counts as stuck.</summary>
    private const float StuckSeconds = 3;

    /// <summary>
    /// A turning bot makes progress if the cosine between its heading and the desired direction grows by at least this much.
    /// </summary>
    private const float MinAlignmentGain = 0.15f;

    /// <summary>
    /// If the cosine between a bot's heading and the desired direction exceeds this, the bot should be driving, and no longer turning on
    /// the spot.
    /// </summary>
    private const float AlignedCosine = 0.95f;

    /// <summary>Seconds without progress after which a bot counts as stuck if it already faces the desired direction.</summary>
    private const float AlignedStuckSeconds = 2;

    /// <summary>A bot that only drives back and forth within this radius (in metres) is stuck too.</summary>
    private const float SwayRadius = 5;

    /// <summary>Seconds after which a bot that only drives back and forth counts as stuck.</summary>
    private const float SwaySeconds = 6;

    private bool _isAwaitingPath, _isInLava, _hasTriedTurning, _isStuck, _isFreeingItself;
    private int _stuckCount;
    private double _noReverseEndTime, _lastProgressTime, _swayStartTime;
    private Vector3 _lastPosition, _swayCentre;
    private ObstacleAvoidance? _obstacleAvoidance;

    /// <summary>
    /// Highest cosine between the bot's heading and the desired direction since the bot last moved. 1 means exactly the same direction.
    /// </summary>
    private float _bestAlignment;

    /// <summary>The bot's destination.</summary>
    public Vector3 pathTo { get; private set; }

    /// <summary>Whether the bot is driving to a destination, or waiting for a path to it.</summary>
    public bool IsUnderWay => _isAwaitingPath || trackController is { Stop: false, HasReachedPathTarget: false };

    /// <summary>Discards the bot's path after a teleport, and makes the bot decide where to go next.</summary>
    public void AbandonPath()
    {
        trackController?.FollowNewPath([]);
        RequestDecision();
    }

    private void MoveTo(Vector3 destination)
    {
        FinishActiveCommand<AICommand_Move>();
        FinishActiveCommand<AICommand_Follow>();
        DoCommand(new AICommand_Move(destination));
    }

    /// <summary>Sets the bot's destination and requests a path to it.</summary>
    internal void DriveTo(Vector3 destination)
    {
        pathTo = destination;
        UpdatePath();
    }

    internal void UpdatePath()
    {
        if (_isAwaitingPath || AIManager.Instance is not { } manager) return; // the pending path search will use the new destination
        _isAwaitingPath = true;
        manager.Pathfinder.QueueSearch(this);
    }

    /// <summary>Called when the pathfinder has finished its search. The path is empty if there is none.</summary>
    internal void OnPathComplete(IReadOnlyList<Vector3> newPath)
    {
        _isAwaitingPath = false;
        if (!isStarted || trackController is not { } tracks) return;
        tracks.FollowNewPath(newPath);
        _lastProgressTime = Clock.Now;
        _bestAlignment = -1; // the bot may have to turn around first
        if (newPath.Count < 2) RequestDecision();
    }

    /// <summary>Stops the bot where it is, unless it is in lava.</summary>
    private void StopDriving()
    {
        FinishActiveCommand<AICommand_Move>();
        if (!_isInLava) trackController?.Stop = true;
    }

    private void UpdateDriving(VehicleController vehicle, AITracksController tracks)
    {
        LookAhead(vehicle, tracks);
        var wasInLava = _isInLava;
        _isInLava = vehicle.MyVehiclesDataInDamagedCollider != null;
        if (wasInLava && !_isInLava) UpdatePath(); // the old path may lead back through the lava
        if (_isInLava && tracks.Stop)
        {
            tracks.Stop = false;
            MoveTo(pathTo);
        }
        if (GetActiveCommand<AICommand_Order>() != null) return;
        if (_isFreeingItself)
        {
            _isFreeingItself = false;
            _pathStartTime = 0;
            _lastMoveAction = AIAction.Stop;
            Move(AIAction.Search);
        }
        _isStuck = false;
        if (!IsUnderWay || Vector3.Distance(Node.Position, _swayCentre) > SwayRadius)
        {
            _swayCentre = Node.Position;
            _swayStartTime = Clock.Now;
        }
        if (!IsUnderWay || _isAwaitingPath)
        {
            _lastProgressTime = Clock.Now;
            if (!tracks.Stop && !_isAwaitingPath) RequestDecision();
        }
        else if (Clock.Now > _swayStartTime + SwaySeconds) FreeStuckBot(tracks);
        else if (IsMakingProgress(tracks)) _lastProgressTime = Clock.Now;
        else if (Clock.Now > _lastProgressTime + (_bestAlignment > AlignedCosine ? AlignedStuckSeconds : StuckSeconds))
            FreeStuckBot(tracks);
    }

    /// <summary>Whether the bot is moving, or still turning towards the desired direction.</summary>
    private bool IsMakingProgress(AITracksController tracks)
    {
        if (Vector3.Distance(Node.Position, _lastPosition) > StuckRadius)
        {
            _lastPosition = Node.Position;
            _bestAlignment = -1;
            return true;
        }
        if (tracks.DesiredDirection is not { } direction) return false;
        var alignment = Vector2.Dot(Vector2.Normalize(direction), Vector2.Normalize(ToHorizontal(Node.Forward)));
        if (alignment <= _bestAlignment + MinAlignmentGain) return false;
        _bestAlignment = alignment;
        return true;
    }

    private void LookAhead(VehicleController vehicle, AITracksController tracks)
    {
        var position = ToHorizontal(Node.Position);
        Vector2 targetPoint;
        if (AIManager.Instance?.Pathfinder is { } pathfinder && MustLeaveLava(vehicle, pathfinder))
            targetPoint = ToHorizontal(pathfinder.FindSafeGround(Node.Position));
        else if (!tracks.GetPathTarget(position, out targetPoint, out _)) targetPoint = position;
        tracks.DesiredDirection = targetPoint == position ? null : _obstacleAvoidance!.FindFreeDirection(targetPoint - position);
        tracks.IsReversing = Clock.Now > _noReverseEndTime
            && tracks.DesiredDirection is { } direction && _obstacleAvoidance!.MustReverse(direction);
    }

    /// <summary>Whether the vehicle is in lava, or so close to it that it would soon slide in.</summary>
    private static bool MustLeaveLava(VehicleController vehicle, Pathfinder pathfinder)
    {
        if (vehicle.MyVehiclesDataInDamagedCollider != null) return true;
        return vehicle.ParametersController is not FlightParameters && pathfinder.IsLava(vehicle.Node.Position);
    }

    /// <summary>
    /// Frees a stuck bot, usually by reversing. If something behind the bot is in the way, the bot first turns on the spot, and reverses at
    /// the next attempt.
    /// </summary>
    private void FreeStuckBot(AITracksController tracks)
    {
        const float noReverseSeconds = 8;
        var isStuckReversing = tracks.IsReversing;
        if (isStuckReversing) _noReverseEndTime = Clock.Now + noReverseSeconds;
        var mustTurnFirst = !_hasTriedTurning && (isStuckReversing || _stuckCount++ % 3 == 2 || IsRearBlocked());
        if (tracks.DesiredDirection is { } direction)
            _obstacleAvoidance!.MarkDirectionBlocked(isStuckReversing ? -ToHorizontal(Node.Forward) : direction);
        _hasTriedTurning = mustTurnFirst;
        _isStuck = _isFreeingItself = true;
        _bestAlignment = -1;
        _swayStartTime = Clock.Now;
        if (!mustTurnFirst) DoCommand(new AICommand_MoveBack(Dice.NextFloat(1.5f, 3)));
        else if (Vector2.Dot(tracks.DesiredDirection ?? default, ToHorizontal(Node.Right)) > 0)
            DoCommand(new AICommand_RotateLeft(Dice.NextFloat(0.6f, 2)));
        else DoCommand(new AICommand_RotateRight(Dice.NextFloat(0.6f, 2)));
    }

    private bool IsRearBlocked()
    {
        const float minFreeDistance = 7;
        return _obstacleAvoidance!.GetFreeDistance(-Vector2.Normalize(ToHorizontal(Node.Forward)), minFreeDistance) < minFreeDistance;
    }

    private static Vector2 ToHorizontal(Vector3 point) => new(point.X, point.Z);
}
