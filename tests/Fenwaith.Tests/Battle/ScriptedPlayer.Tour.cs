using Fenwaith.Game;

namespace Fenwaith.Tests;

// Explores the map: the player drives around at full speed and looks around.
internal sealed partial class ScriptedPlayer
{
    /// <summary>
    /// Distance in metres at which a destination counts as reached. It is large enough that the player never takes a flag, which could
    /// end the battle.
    /// </summary>
    private const float DestinationRadius = 18;

    /// <summary>Seconds after which the player gives up a destination and chooses another one.</summary>
    private const float SecondsPerDestination = 45;

    /// <summary>Distance in metres at which the player turns towards the next corner of the path.</summary>
    private const float CornerDistance = 7;

    /// <summary>The maximum speed of horizontal camera movements in degrees per second.</summary>
    private const float NormalYawSpeed = 140;

    /// <summary>The maximum speed in degrees per second when the player looks quickly to the side.</summary>
    private const float FastYawSpeed = 420;

    /// <summary>The maximum speed of vertical camera movements in degrees per second.</summary>
    private const float PitchSpeed = 60;

    private readonly Random _random = new(1);
    private VehicleController? _targetVehicle;
    private Vector3 _destination;
    private double _nextDestinationTime, _nextLookTime;
    private float _lookYaw, _lookPitch;
    private bool _isLookingAtEnemy, _isTurningQuickly;

    /// <summary>The direction of the camera's ray through the crosshair, which isn't always in the centre of the screen.</summary>
    public static Vector3 AimDirection
    {
        get
        {
            var pixel = GameManager.Instance!.View.CrosshairPoint;
            return Scenes.MainCamera!.GetRayThrough(new(pixel.X, pixel.Y)).Direction;
        }
    }

    /// <summary>
    /// Drives to one destination after the other and looks around. Has to be called in every frame, so that the camera turns smoothly.
    /// </summary>
    public void ExploreMap()
    {
        if (GameManager.Instance is not { IsGameStarted: true } battle
            || battle.Vehicles.Own is not { IsDestroyed: false } ownVehicle) return;
        var ownPosition = ownVehicle.Node.Position;
        if (_targetVehicle is { IsDestroyed: false, IsGone: false }) _destination = _targetVehicle.Node.Position;
        if (Clock.Now > _nextDestinationTime || Vector3.Distance(ownPosition, _destination) < DestinationRadius) ChooseDestination(battle);
        DriveTo(ownVehicle, _destination);
        // The player cuts corners, and so passes close to obstacles.
        if (Vector3.Distance(ownPosition, _nextCorner) < CornerDistance)
            _nextCorner = _pathfinder.FindPath(ownPosition, _destination)
                .FirstOrDefault(corner => Vector3.Distance(ownPosition, corner) > CornerDistance, _destination);
        TurnCamera(ownVehicle, FindNearestEnemy(battle, ownVehicle));
    }

    /// <summary>Chooses an enemy or a flag as the next destination.</summary>
    private void ChooseDestination(GameManager battle)
    {
        _nextDestinationTime = Clock.Now + SecondsPerDestination;
        _lastPathSearchTime = double.MinValue;
        var enemies = battle.Vehicles.FindLivingEnemies();
        var portals = CtfManager.Instance?.Portals ?? [];
        var randomChoice = _random.Next(4);
        _targetVehicle = enemies.Count > 0 && (randomChoice > 1 || portals.IsEmpty) ? enemies[_random.Next(enemies.Count)] : null;
        if (_targetVehicle == null && !portals.IsEmpty) _destination = portals[randomChoice % portals.Length].Node.Position;
    }

    private void TurnCamera(VehicleController ownVehicle, VehicleController? enemy)
    {
        if (Clock.Now > _nextLookTime) ChooseLookDirection();
        var lookDirection = _isLookingAtEnemy && enemy != null ? enemy.Node.Position - ownVehicle.Node.Position : ownVehicle.Node.Forward;
        var aimDirection = AimDirection;
        var yawError = GetHeading(lookDirection) + _lookYaw - GetHeading(aimDirection);
        var pitchError = _lookPitch - float.RadiansToDegrees(MathF.Asin(Math.Clamp(aimDirection.Y, -1, 1)));
        var maxYaw = (_isTurningQuickly ? FastYawSpeed : NormalYawSpeed) * Clock.Delta;
        var fractionPerFrame = 5 * Clock.Delta;
        var rotation = new Vector2(
            Math.Clamp(Angles.ToSigned(yawError) * fractionPerFrame, -maxYaw, maxYaw),
            Math.Clamp(pitchError * fractionPerFrame, -PitchSpeed * Clock.Delta, PitchSpeed * Clock.Delta));
        game.MoveCapturedPointer(rotation / DegreesPerPixel);
    }

    /// <summary>Chooses where to look: mostly ahead or at an enemy, and sometimes quickly to the side, up or down.</summary>
    private void ChooseLookDirection()
    {
        _nextLookTime = Clock.Now + 1.5 + 3 * _random.NextDouble();
        var randomChoice = _random.Next(20);
        _isLookingAtEnemy = randomChoice is >= 10 and < 16;
        _isTurningQuickly = randomChoice >= 18;
        _lookYaw = _isTurningQuickly ? _random.Next(90, 270) : _random.Next(-12, 13);
        _lookPitch = randomChoice switch { 16 => 25, 17 => -35, _ => _random.Next(-8, 3) };
    }

    private static float GetHeading(Vector3 direction) => float.RadiansToDegrees(MathF.Atan2(direction.X, direction.Z));
}
