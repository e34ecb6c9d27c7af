namespace Fenwaith.Game;

// How it gets on: it asks for a way, looks for what stands in it, and breaks loose when it hangs on something.
public sealed partial class AIController
{
    /// <summary>
    /// A bot that comes no farther than these metres in these seconds hangs on something, unless it still turns to its course.
    /// </summary>
    private const float StuckMetres = 2, StuckSeconds = 3, LeastTurn = 0.15f;

    /// <summary>Cosine: one that looks along its course so well should be off, and hangs after these seconds.</summary>
    private const float WellAimed = 0.95f, AimedSeconds = 2;

    /// <summary>So does one that goes to and fro, and leaves a place of these metres not in these seconds.</summary>
    private const float SwayMetres = 5, SwaySeconds = 6;

    private bool _isAsking, _isBurning, _hasTurned, _isStuck, _isBreakingLoose;
    private int _timesStuck;
    private double _aheadUntil, _movedAt, _swaysSince;
    private Vector3 _lastPlace, _swaysAt;
    private Feelers? _feelers;

    /// <summary>Cosine: how well it has looked along its course since it last moved.</summary>
    private float _bestAim;

    /// <summary>Where it wants to go.</summary>
    public Vector3 pathTo { get; private set; }

    /// <summary>It drives, or will as soon as it knows the way.</summary>
    public bool IsOnItsWay => _isAsking || trackController is { Stop: false, HasReachedPathTarget: false };

    /// <summary>It stands somewhere else than a moment ago, and chooses anew where to go.</summary>
    public void ForgetWay()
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

    /// <summary>For a command that leads there.</summary>
    internal void Head(Vector3 place)
    {
        pathTo = place;
        UpdatePath();
    }

    internal void UpdatePath()
    {
        if (_isAsking || AIManager.Instance is not { } manager) return; // the answer to come counts for the new place
        _isAsking = true;
        manager.Ways.Ask(this);
    }

    /// <summary>The answer, in a later frame.</summary>
    internal void OnPathComplete(IReadOnlyList<Vector3> way)
    {
        _isAsking = false;
        if (!isStarted || trackController is not { } driver) return;
        driver.FollowNewPath(way);
        _movedAt = Clock.Now;
        _bestAim = -1; // it may have to turn round first
        if (way.Count < 2) DecideSoon();
    }

    /// <summary>It fights from where it stands, but not in the fire.</summary>
    private void Stand()
    {
        FinishActiveCommand<AICommand_Move>();
        if (!_isBurning) trackController?.Stop = true;
    }

    private void GoOn(VehicleController tank, AITracksController driver)
    {
        LookAhead(tank, driver);
        var wasBurning = _isBurning;
        _isBurning = tank.MyVehiclesDataInDamagedCollider != null;
        if (wasBurning && !_isBurning) UpdatePath(); // the old way may lead back through the lava
        if (_isBurning && driver.Stop)
        {
            driver.Stop = false;
            MoveTo(pathTo);
        }
        if (GetActiveCommand<AICommand_Order>() != null) return;
        if (_isBreakingLoose)
        {
            _isBreakingLoose = false;
            _setOutAt = 0;
            _lastMove = AIAction.Stop;
            Move(AIAction.Search);
        }
        _isStuck = false;
        if (!IsOnItsWay || Vector3.Distance(Node.Position, _swaysAt) > SwayMetres)
        {
            _swaysAt = Node.Position;
            _swaysSince = Clock.Now;
        }
        if (!IsOnItsWay || _isAsking)
        {
            _movedAt = Clock.Now;
            if (!driver.Stop && !_isAsking) DecideSoon();
        }
        else if (Clock.Now > _swaysSince + SwaySeconds) BreakLoose(driver);
        else if (GetsOn(driver)) _movedAt = Clock.Now;
        else if (Clock.Now > _movedAt + (_bestAim > WellAimed ? AimedSeconds : StuckSeconds)) BreakLoose(driver);
    }

    /// <summary>It comes forward, or at least still turns to its course.</summary>
    private bool GetsOn(AITracksController driver)
    {
        if (Vector3.Distance(Node.Position, _lastPlace) > StuckMetres)
        {
            _lastPlace = Node.Position;
            _bestAim = -1;
            return true;
        }
        if (driver.Course is not { } course) return false;
        var aim = Vector2.Dot(Vector2.Normalize(course), Vector2.Normalize(Flat(Node.Forward)));
        if (aim <= _bestAim + LeastTurn) return false;
        _bestAim = aim;
        return true;
    }

    private void LookAhead(VehicleController tank, AITracksController driver)
    {
        var place = Flat(Node.Position);
        Vector2 target;
        if (AIManager.Instance?.Ways is { } ways && HasToGetAshore(tank, ways)) target = Flat(ways.Ashore(Node.Position));
        else if (!driver.GetPathTarget(place, out target, out _)) target = place;
        driver.Course = target == place ? null : _feelers!.Past(target - place);
        driver.IsBackingOut = Clock.Now > _aheadUntil && driver.Course is { } course && _feelers!.MustBackOut(course);
    }

    /// <summary>It stands in the fire, or so near lava that it would soon slide in.</summary>
    private static bool HasToGetAshore(VehicleController tank, WayFinder ways)
    {
        if (tank.MyVehiclesDataInDamagedCollider != null) return true;
        return tank.ParametersController is not FlightParameters && ways.IsLava(tank.Node.Position);
    }

    /// <summary>
    /// Backwards at first; what has it wedged from both ends lets go when it turns away from its course.
    /// Then it backs out in any case.
    /// </summary>
    private void BreakLoose(AITracksController driver)
    {
        const float secondsAhead = 8;
        var isStuckBackwards = driver.IsBackingOut;
        if (isStuckBackwards) _aheadUntil = Clock.Now + secondsAhead;
        var isWedged = !_hasTurned && (isStuckBackwards || _timesStuck++ % 3 == 2 || IsBarredBehind());
        if (driver.Course is { } course) _feelers!.Avoid(isStuckBackwards ? -Flat(Node.Forward) : course);
        _hasTurned = isWedged;
        _isStuck = _isBreakingLoose = true;
        _bestAim = -1;
        _swaysSince = Clock.Now;
        if (!isWedged) DoCommand(new AICommand_MoveBack(Dice.Real(1.5f, 3)));
        else if (Vector2.Dot(driver.Course ?? default, Flat(Node.Right)) > 0) DoCommand(new AICommand_RotateLeft(Dice.Real(0.6f, 2)));
        else DoCommand(new AICommand_RotateRight(Dice.Real(0.6f, 2)));
    }

    private bool IsBarredBehind()
    {
        const float metres = 7;
        return _feelers!.Free(-Vector2.Normalize(Flat(Node.Forward)), metres) < metres;
    }

    private static Vector2 Flat(Vector3 point) => new(point.X, point.Z);
}
