namespace Fenwaith.Game;

/// <summary>
/// The brain of a bot: it goes where enemies are, aims at the nearest one that it sees and fires in bursts, and keeps in mind who
/// hit it. It thinks in one frame of six.
/// </summary>
public sealed class AIController : Component
{
    private const int FramesAThought = 6;
    private const float SightMetres = 280, AimedCosine = 0.998f, WideShot = 15, ExactShots = 0.35f, ShieldChance = 0.3f, RocketChance = 0.2f, LeastRocketMetres = 60;

    /// <summary>In km/h.</summary>
    private const float MetresPerSecond = 3.6f;

    /// <summary>Metres. A bot that comes no farther in a while hangs on something.</summary>
    private const float StuckMetres = 0.6f;

    private static readonly int _sightMask = GameLayerUtils.GetAITankRaycastLayerMask();

    private bool _isStarted, _isFiring, _hasSetOut;
    private int _frame, _timesStuck, _evasion;
    private double _pauseUntil, _fireUntil, _standUntil, _backUntil, _movedAt, _pastUntil;
    private Vector3 _lastPlace;
    private VehicleController? _target, _agresorTankController;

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
        else if (Vector3.Distance(Node.Position, _lastPlace) > StuckMetres) (_lastPlace, _movedAt) = (Node.Position, Clock.Now);
        else if (Clock.Now > _movedAt + 2.5) BreakLoose(driver);
    }

    /// <summary>
    /// Feels along both flanks for what it would drive against or into. It turns until the way is free, always to the same side, and
    /// drives on for a moment: turned back at once, it would have the same thing before it.
    /// </summary>
    private void LookAhead(VehicleController tank, AITracksController driver)
    {
        const float halfWidth = 1.7f, near = 4.5f, far = 9, secondsPast = 1;
        if (tank.MyVehiclesDataInDamagedCollider != null && AIManager.Instance?.Ways is { } ways)
        {
            driver.Detour = Towards(ways.Ashore(Node.Position));
            return;
        }
        var (left, right) = (Free(tank, -halfWidth, far), Free(tank, halfWidth, far));
        if (left < far || right < far)
        {
            if (_evasion == 0) _evasion = left > right ? -1 : 1;
            driver.Detour = (MathF.Min(left, right) < near ? 0 : 1, _evasion);
            _pastUntil = Clock.Now + secondsPast;
        }
        else if (Clock.Now < _pastUntil) driver.Detour = (1, 0);
        else (_evasion, driver.Detour) = (0, null);
    }

    /// <summary>Metres that are free before one flank. Lava counts as a wall from as far as it takes to stop.</summary>
    private float Free(VehicleController tank, float aside, float far)
    {
        const float high = 1, secondsToStop = 1.2f;
        var from = Node.Position + Node.Right * aside + Node.Up * high;
        var braking = far / 2 + tank.CurrentSpeed / MetresPerSecond * secondsToStop;
        if (tank.ParametersController is not FlightParameters && AIManager.Instance?.Ways is { } ways && (ways.IsLava(from + Node.Forward * (braking / 2)) || ways.IsLava(from + Node.Forward * braking))) return 0;
        foreach (var hit in Rays.All(from, Node.Forward, far, _sightMask))
            if (!hit.Collider.IsVolume && hit.Collider is not Terrain && !tank.IsItMyChild(hit.Collider.Node)) return hit.Distance;
        return far;
    }

    private (float Accel, float Steer) Towards(Vector3 place)
    {
        var (ahead, aside) = (Vector3.Dot(place - Node.Position, Node.Forward), Vector3.Dot(place - Node.Position, Node.Right));
        return (ahead > 0 ? 1 : 0, MathF.Abs(aside) < MathF.Abs(ahead) / 4 && ahead > 0 ? 0 : MathF.Sign(aside));
    }

    /// <summary>Backwards at first; what has it wedged from both ends lets go when it turns.</summary>
    private void BreakLoose(AITracksController driver)
    {
        const float behind = 9;
        var isWedged = _timesStuck++ % 2 == 1 || AIManager.Instance?.Ways.IsLava(Node.Position - Node.Forward * behind) == true;
        driver.MoveBack = !isWedged;
        driver.RotateLeft = isWedged && Dice.Real(0, 1) < 0.5f;
        driver.RotateRight = isWedged && !driver.RotateLeft;
        var seconds = Dice.Real(1, 3);
        (_backUntil, _movedAt) = (Clock.Now + seconds, Clock.Now + seconds);
    }

    private void ChooseWay(AITracksController driver)
    {
        if (AIManager.Instance is not { } manager) return;
        var goal = _hasSetOut && Dice.Real(0, 1) < 0.6f ? manager.FindNewTargetPos(this) : manager.ResolveRandomCheckPointPosition();
        _hasSetOut = true; // the first way leads anywhere, or all would take the shortest one
        var standing = driver.Stop;
        driver.FollowNewPath(manager.Ways.Find(Node.Position, goal));
        driver.Stop = standing;
    }
}
