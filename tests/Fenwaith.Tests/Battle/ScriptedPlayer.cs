using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>A simulated player who uses only keyboard and mouse to drive up to the nearest enemy, aim and fire.</summary>
internal sealed partial class ScriptedPlayer(GameHost game, Skill skill = Skill.Exact)
{
    /// <summary>Distance in metres at which the player stops in front of a visible enemy.</summary>
    private const float StopDistance = 60;

    /// <summary>Seconds between two path searches.</summary>
    private const float PathSearchSeconds = 2;

    /// <summary>Seconds without a hit after which the player drives closer. Something may block the gun but not the camera.</summary>
    private const double MaxSecondsWithoutHit = 6;

    /// <summary>Distance in metres at which a destination counts as reached.</summary>
    private const float There = 4;

    /// <summary>The deceleration in metres per second squared that every vehicle reaches when braking.</summary>
    private const float Deceleration = 3.5f;

    /// <summary>Below this speed in metres per second, the vehicle stops without braking.</summary>
    private const float Rolling = 1.7f;

    /// <summary>Camera rotation per pixel of mouse movement, at the default sensitivity.</summary>
    private const float DegreesPerPixel = 0.15f;

    private readonly Pathfinder _pathfinder = new();
    private Vector3 _nextCorner, _lastPosition;
    private bool _isReversing;
    private double _lastPathSearch = double.MinValue, _lastHitAt;
    private (VehicleController? Vehicle, int HP) _target;

    /// <summary>Drives, aims and fires. Has to be called several times per second.</summary>
    public void Play()
    {
        if (skill == Skill.Veteran && PlayAsVeteran()) return;
        if (GameManager.Instance is not { IsGameStarted: true, IsGameOver: false, playerCamera: { } view } battle
            || battle.GetMyTankController() is not { IsDestroyed: false } own
            || Nearest(battle, own) is not { } enemy)
        {
            Drive(ahead: false, aside: 0);
            SetKey(Key.Space, isDown: false);
            return;
        }
        var isInView = AimAt(enemy, view.Node);
        if (!isInView || _target != (enemy, enemy.CurrentHP))
        {
            _target = (enemy, enemy.CurrentHP);
            _lastHitAt = Clock.Now;
        }
        var isNear = Vector3.Distance(own.Node.Position, enemy.Node.Position) < StopDistance;
        if (isInView && isNear && Clock.Now < _lastHitAt + MaxSecondsWithoutHit) Drive(ahead: false, aside: 0);
        else DriveTo(own, enemy.Node.Position);
    }

    /// <summary>Drives to the destination, and fires at visible enemies on the way.</summary>
    public void PlayTowards(Vector3 place)
    {
        if (GameManager.Instance is not { playerCamera: { } view } battle
            || battle.GetMyTankController() is not { } own) return;
        if (Nearest(battle, own) is { } enemy) AimAt(enemy, view.Node);
        if (Vector3.Distance(own.Node.Position, place) < There) Drive(ahead: false, aside: 0);
        else DriveTo(own, place);
    }

    /// <summary>Drives into a circle on the ground and stays there without firing.</summary>
    public void RunTo(Vector3 place, float radius)
    {
        if (GameManager.Instance?.GetMyTankController() is not { IsDestroyed: false } own) return;
        var metres = Vector3.Distance(own.Node.Position, place) - radius / 2;
        var speed = own.CurrentSpeed / 3.6f;
        if (metres < speed * speed / (2 * Deceleration)) Drive(ahead: false, aside: 0, back: speed > Rolling);
        else DriveTo(own, place);
    }

    /// <summary>Follows the current instruction of the tutorial.</summary>
    public void FollowTutorial(TutorialMission lesson)
    {
        if (GameManager.Instance is not { playerCamera: { } view } battle
            || battle.GetMyTankController() is not { } own) return;
        SetKey(Key.F, lesson.missionText == Words.TeachShield);
        if (lesson is TutorialMissionMoveTo)
        {
            PlayTowards(lesson.Node.Position);
            return;
        }
        Drive(ahead: false, aside: 0);
        if (Nearest(battle, own) is not { } drone) return;
        var wantsRockets = lesson.missionText == Words.TeachRockets;
        var wantsScope = lesson.missionText == Words.TeachScope && !battle.IsActiveSniper;
        SetKey(Key.LeftShift, wantsScope && !Controls.IsDown(Key.LeftShift)); // the scope opens when the key is released
        AimAt(drone, view.Node, isPatient: wantsRockets);
        SetKey(Key.M, wantsRockets && own.rocketLocking?.lockState == LockState.locked);
    }

    /// <param name="isPatient">True to aim without firing.</param>
    private bool AimAt(VehicleController enemy, Node view, bool isPatient = false)
    {
        var aim = enemy.TargetLockPoint?.Position ?? enemy.Node.Position;
        var eye = view.Position;
        var (aside, up) = Turn(view, aim - eye);
        game.MoveCapturedPointer((new Vector2(aside, up) + UpdateAimError()) / DegreesPerPixel);
        var isInView = IsInView(eye, enemy);
        SetKey(Key.Space, !isPatient && isInView && MathF.Abs(aside) < 3 && HasNoticed(enemy));
        return isInView;
    }

    private static bool IsInView(Vector3 eye, VehicleController enemy)
    {
        var aim = enemy.TargetLockPoint?.Position ?? enemy.Node.Position;
        var metres = Vector3.Distance(eye, aim) - 5;
        return !Rays.Raycast(
            eye, Vector3.Normalize(aim - eye), metres, 1 << GameLayerUtils.GetDefaultLayer(), out _);
    }

    private static VehicleController? Nearest(GameManager battle, VehicleController own) =>
        battle.GetEnemyLiveTank().MinBy(enemy => Vector3.DistanceSquared(enemy.Node.Position, own.Node.Position));

    private void DriveTo(VehicleController own, Vector3 place)
    {
        if (Clock.Now > _lastPathSearch + PathSearchSeconds)
        {
            _lastPathSearch = Clock.Now;
            _isReversing = !_isReversing && Vector3.Distance(own.Node.Position, _lastPosition) < 1; // something blocks the way
            _lastPosition = own.Node.Position;
            _nextCorner = _pathfinder.FindPath(own.Node.Position, place) is [_, var corner, ..] ? corner : place;
        }
        var aside = Turn(own.Node, _nextCorner - own.Node.Position).Aside;
        if (_isReversing) Drive(ahead: false, aside: -90, back: true);
        else Drive(MathF.Abs(aside) < 40, aside);
    }

    private void Drive(bool ahead, float aside, bool back = false)
    {
        SetKey(Key.W, ahead);
        SetKey(Key.S, back);
        SetKey(Key.D, aside > 8);
        SetKey(Key.A, aside < -8);
    }

    private void SetKey(Key key, bool isDown)
    {
        if (isDown) game.Press(key);
        else game.Release(key);
    }

    /// <summary>Returns the angles in degrees from the node's forward axis to a direction: to the right, and upwards.</summary>
    private static (float Aside, float Up) Turn(Node from, Vector3 way)
    {
        var (x, y, z) = (Vector3.Dot(way, from.Right), way.Y, Vector3.Dot(way, from.Forward));
        var pitch = MathF.Asin(Math.Clamp(from.Forward.Y, -1, 1));
        var up = MathF.Atan2(y, new Vector2(way.X, way.Z).Length()) - pitch;
        return (float.RadiansToDegrees(MathF.Atan2(x, z)), float.RadiansToDegrees(up));
    }
}
