namespace Fenwaith.Game;

/// <summary>
/// The brain of a bot: it goes where enemies are, aims at the nearest one that it sees and fires in bursts, and keeps in mind who
/// hit it. It thinks in one frame of six.
/// </summary>
public sealed class AIController : Component
{
    private const int FramesAThought = 6;
    private const float SightMetres = 280, AimedCosine = 0.998f, WideShot = 15, ExactShots = 0.35f, ShieldChance = 0.3f, RocketChance = 0.2f, LeastRocketMetres = 60;

    /// <summary>A bot that comes no farther than these metres in these seconds hangs on something, unless it still turns to its course.</summary>
    private const float StuckMetres = 2, StuckSeconds = 3, LeastTurn = 0.15f;

    private static readonly int _sightMask = GameLayerUtils.GetAITankRaycastLayerMask();

    private bool _isStarted, _isFiring, _hasSetOut, _isBurning;
    private int _frame, _timesStuck;
    private bool _hasTurned;
    private double _pauseUntil, _fireUntil, _standUntil, _backUntil, _aheadUntil, _movedAt;
    private Vector3 _lastPlace;
    private VehicleController? _target, _agresorTankController;
    private Feelers? _feelers;

    /// <summary>Cosine: how well it has looked along its course since it last moved.</summary>
    private float _bestAim;

    public VehicleController? tankController { get; private set; }
    public AITracksController? trackController { get; private set; }

    /// <summary>Where the turret turns to.</summary>
    public Vector3 lookAtPosition { get; set; }

    /// <summary>Of the next shot: most go wide.</summary>
    public float ScatteringOfShotting => Dice.Real(0, 1) < ExactShots ? 0 : WideShot;

    public void SetAITrackController() => trackController = Node.Get<AITracksController>();

    public void StartPlayer()
    {
        tankController = Node.Get<VehicleController>();
        SetAITrackController();
        if (tankController == null) return;
        _feelers = new(tankController);
        (tankController.ExternalTurretControl, tankController.EnableExternalTurretRotation) = (true, false);
        (_isStarted, _frame, _movedAt) = (true, Dice.Whole(0, FramesAThought), Clock.Now);
    }

    public void StopPlayer() => _isStarted = false;

    /// <summary>A shot took hit points.</summary>
    public void HitMe(VehicleController shooter)
    {
        if (_agresorTankController is not { IsDestroyed: false } && IsEnemy(shooter)) _agresorTankController = shooter;
    }

    /// <summary>A rocket is on its way here.</summary>
    public void RocketFireToMe()
    {
        if (tankController?.IsShieldReload() == true && Dice.Real(0, 1) < ShieldChance) tankController.ActivateMyShield();
    }

    /// <summary>It stands somewhere else than a moment ago, and chooses anew where to go.</summary>
    public void ForgetWay() => trackController?.FollowNewPath([]);

    public void DoCommand(AICommand command)
    {
        if (command is AICommand_Hit hit && hit.Target == tankController) HitMe(hit.Instigator);
    }

    public bool IsEnemy(VehicleController other) => tankController != null && other.isTeamA != tankController.isTeamA;

    public override void Frame()
    {
        if (!_isStarted || tankController is not { } tank) return;
        if (tank.IsDestroyed || GameManager.Instance is not { IsGameOver: false })
        {
            HoldFire(tank);
            _isStarted = false;
            if (trackController != null) trackController.Stop = true;
            return;
        }
        tank.ExternalTargetPoint = lookAtPosition;
        if (_frame++ % FramesAThought != 0) return;
        _target = ChooseTarget();
        Fight(tank);
        if (trackController != null) GoOn(tank, trackController);
    }

    /// <summary>Who hit it last comes first, when it is in sight.</summary>
    private VehicleController? ChooseTarget()
    {
        if (_agresorTankController is { IsDestroyed: false } shooter && Sees(shooter)) return shooter;
        if (_target is { IsDestroyed: false } && Sees(_target)) return _target;
        VehicleController? nearest = null;
        var distance = SightMetres * SightMetres;
        if (AIManager.Instance is not { } manager) return null;
        foreach (var other in manager.Vehicles)
        {
            if (other.IsDestroyed || !IsEnemy(other)) continue;
            var away = Vector3.DistanceSquared(other.Node.Position, Node.Position);
            if (away < distance && Sees(other)) (nearest, distance) = (other, away);
        }
        return nearest;
    }

    private bool Sees(VehicleController other)
    {
        var (from, to) = (tankController!.GetJointTurretPosition(), other.GetJointTurretPosition());
        var distance = Vector3.Distance(from, to);
        if (distance > SightMetres) return false;
        foreach (var hit in Rays.All(from, (to - from) / distance, distance, _sightMask))
            if (GameLayerUtils.IsInTheWay(hit.Collider) && !tankController.IsItMyChild(hit.Collider.Node)) return other.IsItMyChild(hit.Collider.Node);
        return true;
    }

    private void Fight(VehicleController tank)
    {
        tank.EnableExternalTurretRotation = true;
        if (_target == null)
        {
            HoldFire(tank);
            lookAtPosition = Node.Position + Node.Forward * 1000;
            return;
        }
        lookAtPosition = _target.GetJointTurretPosition();
        if (_isFiring)
        {
            if (Clock.Now > _fireUntil) HoldFire(tank);
            return;
        }
        if (Clock.Now < _pauseUntil || tank.GetJointGunBarrel() is not { } barrel) return;
        if (Vector3.Dot(barrel.Forward, Vector3.Normalize(lookAtPosition - barrel.Position)) < AimedCosine) return;
        (_isFiring, tank.IsAIAutoAim, _fireUntil) = (true, true, Clock.Now + Dice.Real(1, 4));
        tank.Fire();
        if (Dice.Real(0, 1) < RocketChance && Vector3.Distance(lookAtPosition, Node.Position) > LeastRocketMetres) tank.Fire(WeaponType.rocket);
    }

    private void HoldFire(VehicleController tank)
    {
        if (!_isFiring) return;
        (_isFiring, tank.IsAIAutoAim, _pauseUntil) = (false, false, Clock.Now + Dice.Real(1, 4));
        tank.StopFire();
    }

    private void GoOn(VehicleController tank, AITracksController driver)
    {
        LookAhead(tank, driver);
        var wasBurning = _isBurning;
        _isBurning = tank.MyVehiclesDataInDamagedCollider != null;
        if (wasBurning && !_isBurning) ChooseWay(driver); // the old one may lead back through the lava
        if (Clock.Now < _backUntil) return;
        if (driver.MoveBack || driver.RotateLeft || driver.RotateRight)
        {
            driver.MoveBack = driver.RotateLeft = driver.RotateRight = false;
            ChooseWay(driver);
        }
        driver.Stop = Clock.Now < _standUntil && tank.MyVehiclesDataInDamagedCollider == null;
        if (driver.Stop) _movedAt = Clock.Now;
        else if (driver.HasReachedPathTarget)
        {
            if (_target != null) _standUntil = Clock.Now + Dice.Real(2, 6); // it fights from where it came to
            ChooseWay(driver);
        }
        else if (GetsOn(driver)) _movedAt = Clock.Now;
        else if (Clock.Now > _movedAt + StuckSeconds) BreakLoose(driver);
    }

    /// <summary>It comes forward, or at least still turns to its course.</summary>
    private bool GetsOn(AITracksController driver)
    {
        if (Vector3.Distance(Node.Position, _lastPlace) > StuckMetres)
        {
            (_lastPlace, _bestAim) = (Node.Position, -1);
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
        var (place, target) = (Flat(Node.Position), default(Vector2));
        if (tank.MyVehiclesDataInDamagedCollider != null && AIManager.Instance?.Ways is { } ways) target = Flat(ways.Ashore(Node.Position));
        else if (!driver.GetPathTarget(place, out target, out _)) target = place;
        driver.Course = target == place ? null : _feelers!.Past(target - place);
        driver.IsBackingOut = Clock.Now > _aheadUntil && driver.Course is { } course && _feelers!.MustBackOut(course);
    }

    /// <summary>Backwards at first; what has it wedged from both ends lets go when it turns away from its course. Then it backs out in any case.</summary>
    private void BreakLoose(AITracksController driver)
    {
        const float behind = 7, secondsAhead = 8;
        var isStuckBackwards = driver.IsBackingOut;
        if (isStuckBackwards) _aheadUntil = Clock.Now + secondsAhead;
        var isWedged = !_hasTurned && (isStuckBackwards || _timesStuck++ % 3 == 2 || _feelers!.Free(-Vector2.Normalize(Flat(Node.Forward)), behind) < behind);
        _hasTurned = isWedged;
        driver.MoveBack = !isWedged;
        driver.RotateLeft = isWedged && Vector2.Dot(driver.Course ?? default, Flat(Node.Right)) > 0;
        driver.RotateRight = isWedged && !driver.RotateLeft;
        var seconds = isWedged ? Dice.Real(0.6f, 2) : Dice.Real(1.5f, 3);
        (_backUntil, _movedAt, _bestAim) = (Clock.Now + seconds, Clock.Now + seconds, -1);
    }

    private void ChooseWay(AITracksController driver)
    {
        if (AIManager.Instance is not { } manager) return;
        var goal = CtfManager.Instance?.WayHome(tankController!) ?? (_hasSetOut && Dice.Real(0, 1) < 0.6f ? manager.FindNewTargetPos(this) : manager.ResolveRandomCheckPointPosition());
        _hasSetOut = true; // the first way leads anywhere, or all would take the shortest one
        var standing = driver.Stop;
        driver.FollowNewPath(manager.Ways.Find(Node.Position, goal));
        driver.Stop = standing;
    }

    private static Vector2 Flat(Vector3 point) => new(point.X, point.Z);
}
