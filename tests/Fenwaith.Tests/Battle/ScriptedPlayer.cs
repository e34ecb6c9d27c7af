using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>A simulated player who uses only keyboard and mouse to drive up to the nearest enemy, aim and fire.</summary>
internal sealed partial class ScriptedPlayer(GameHost game, Skill skill = Skill.PerfectAim)
{
    /// <summary>Distance in metres at which the player stops in front of a visible enemy.</summary>
    private const float StopDistance = 60;

    /// <summary>Seconds between two path searches.</summary>
    private const float PathSearchSeconds = 2;

    /// <summary>Seconds without a hit after which the player drives closer. Something may block the gun but not the camera.</summary>
    private const double MaxSecondsWithoutHit = 6;

    /// <summary>Distance in metres at which a destination counts as reached.</summary>
    private const float ArrivalDistance = 4;

    /// <summary>The deceleration in metres per second squared that every vehicle reaches when braking.</summary>
    private const float Deceleration = 3.5f;

    /// <summary>Below this speed in metres per second, the vehicle stops without braking.</summary>
    private const float MaxRollingSpeed = 1.7f;

    /// <summary>Camera rotation per pixel of mouse movement, at the default sensitivity.</summary>
    private const float DegreesPerPixel = 0.15f;

    private readonly Pathfinder _pathfinder = new();
    private Vector3 _nextCorner, _lastPosition;
    private bool _isReversing;
    private double _lastPathSearchTime = double.MinValue, _lastHitTime;
    private (VehicleController? Vehicle, int HP) _target;

    /// <summary>Drives, aims and fires. Has to be called several times per second.</summary>
    public void Play()
    {
        if (skill == Skill.Veteran && PlayAsVeteran()) return;
        if (GameManager.Instance is not { IsGameStarted: true, IsGameOver: false, playerCamera: { } playerCamera } battle
            || battle.Vehicles.Own is not { IsDestroyed: false } ownVehicle
            || FindNearestEnemy(battle, ownVehicle) is not { } enemy)
        {
            Drive(isForward: false, steeringAngle: 0);
            SetKey(Key.Space, isDown: false);
            return;
        }
        var isInView = AimAt(enemy, playerCamera.Node);
        if (!isInView || _target != (enemy, enemy.CurrentHP))
        {
            _target = (enemy, enemy.CurrentHP);
            _lastHitTime = Clock.Now;
        }
        var isNear = Vector3.Distance(ownVehicle.Node.Position, enemy.Node.Position) < StopDistance;
        if (isInView && isNear && Clock.Now < _lastHitTime + MaxSecondsWithoutHit) Drive(isForward: false, steeringAngle: 0);
        else DriveTo(ownVehicle, enemy.Node.Position);
    }

    /// <summary>Drives to the destination, and fires at visible enemies on the way.</summary>
    public void FightWhileDrivingTo(Vector3 destination)
    {
        if (GameManager.Instance is not { playerCamera: { } playerCamera } battle
            || battle.Vehicles.Own is not { } ownVehicle) return;
        if (FindNearestEnemy(battle, ownVehicle) is { } enemy) AimAt(enemy, playerCamera.Node);
        if (Vector3.Distance(ownVehicle.Node.Position, destination) < ArrivalDistance) Drive(isForward: false, steeringAngle: 0);
        else DriveTo(ownVehicle, destination);
    }

    /// <summary>Drives into a circle on the ground and stays there without firing.</summary>
    public void DriveIntoCircle(Vector3 centre, float radius)
    {
        if (GameManager.Instance?.Vehicles.Own is not { IsDestroyed: false } ownVehicle) return;
        var distance = Vector3.Distance(ownVehicle.Node.Position, centre) - radius / 2;
        var speed = ownVehicle.CurrentSpeed / 3.6f;
        if (distance < speed * speed / (2 * Deceleration)) Drive(isForward: false, steeringAngle: 0, isBackward: speed > MaxRollingSpeed);
        else DriveTo(ownVehicle, centre);
    }

    /// <summary>Follows the current instruction of the tutorial.</summary>
    public void FollowTutorial(TutorialMission lesson)
    {
        if (GameManager.Instance is not { playerCamera: { } playerCamera } battle
            || battle.Vehicles.Own is not { } ownVehicle) return;
        SetKey(Key.F, lesson.Text == UiText.ShieldLesson);
        if (lesson is TutorialMissionMoveTo)
        {
            FightWhileDrivingTo(lesson.Node.Position);
            return;
        }
        Drive(isForward: false, steeringAngle: 0);
        if (FindNearestEnemy(battle, ownVehicle) is not { } enemy) return;
        var wantsRockets = lesson.Text == UiText.RocketLesson;
        var wantsScope = lesson.Text == UiText.ScopeLesson && !battle.View.IsSniperActive;
        SetKey(Key.LeftShift, wantsScope && !Controls.IsDown(Key.LeftShift)); // the scope opens when the key is released
        AimAt(enemy, playerCamera.Node, holdsFire: wantsRockets);
        SetKey(Key.M, wantsRockets && ownVehicle.rocketLocking?.lockState == LockState.locked);
    }

    /// <param name="holdsFire">True to aim without firing.</param>
    private bool AimAt(VehicleController enemy, Node playerCamera, bool holdsFire = false)
    {
        var aimPoint = enemy.TargetLockPoint?.Position ?? enemy.Node.Position;
        var cameraPosition = playerCamera.Position;
        var (rightAngle, upAngle) = GetAngles(playerCamera, aimPoint - cameraPosition);
        game.MoveCapturedPointer((new Vector2(rightAngle, upAngle) + UpdateAimError()) / DegreesPerPixel);
        var isInView = IsInView(cameraPosition, enemy);
        SetKey(Key.Space, !holdsFire && isInView && MathF.Abs(rightAngle) < 3 && HasReactedTo(enemy));
        return isInView;
    }

    private static bool IsInView(Vector3 cameraPosition, VehicleController enemy)
    {
        var aimPoint = enemy.TargetLockPoint?.Position ?? enemy.Node.Position;
        var distance = Vector3.Distance(cameraPosition, aimPoint) - 5;
        return !Rays.Raycast(
            cameraPosition, Vector3.Normalize(aimPoint - cameraPosition), distance, 1 << GameLayers.Default, out _);
    }

    private static VehicleController? FindNearestEnemy(GameManager battle, VehicleController ownVehicle) =>
        battle.Vehicles.FindLivingEnemies().MinBy(enemy => Vector3.DistanceSquared(enemy.Node.Position, ownVehicle.Node.Position));

    private void DriveTo(VehicleController ownVehicle, Vector3 destination)
    {
        if (Clock.Now > _lastPathSearchTime + PathSearchSeconds)
        {
            _lastPathSearchTime = Clock.Now;
            // The vehicle has hardly moved, so something blocks its way.
            _isReversing = !_isReversing && Vector3.Distance(ownVehicle.Node.Position, _lastPosition) < 1;
            _lastPosition = ownVehicle.Node.Position;
            _nextCorner = _pathfinder.FindPath(ownVehicle.Node.Position, destination) is [_, var corner, ..] ? corner : destination;
        }
        var rightAngle = GetAngles(ownVehicle.Node, _nextCorner - ownVehicle.Node.Position).RightAngle;
        if (_isReversing) Drive(isForward: false, steeringAngle: -90, isBackward: true);
        else Drive(MathF.Abs(rightAngle) < 40, rightAngle);
    }

    private void Drive(bool isForward, float steeringAngle, bool isBackward = false)
    {
        SetKey(Key.W, isForward);
        SetKey(Key.S, isBackward);
        SetKey(Key.D, steeringAngle > 8);
        SetKey(Key.A, steeringAngle < -8);
    }

    private void SetKey(Key key, bool isDown)
    {
        if (isDown) game.Press(key);
        else game.Release(key);
    }

    /// <summary>Returns the angles in degrees from the node's forward axis to a direction: to the right, and upwards.</summary>
    private static (float RightAngle, float UpAngle) GetAngles(Node node, Vector3 direction)
    {
        var (x, y, z) = (Vector3.Dot(direction, node.Right), direction.Y, Vector3.Dot(direction, node.Forward));
        var nodePitch = MathF.Asin(Math.Clamp(node.Forward.Y, -1, 1));
        var upAngle = MathF.Atan2(y, new Vector2(direction.X, direction.Z).Length()) - nodePitch;
        return (float.RadiansToDegrees(MathF.Atan2(x, z)), float.RadiansToDegrees(upAngle));
    }
}
