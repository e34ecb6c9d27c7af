using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>How well a simulated player fights: with perfect aim, like a new player, with some practice, or like a veteran.</summary>
internal enum Skill { PerfectAim, NewPlayer, Learner, Veteran }

// Simulates human skill. Human aim is unsteady. A veteran aims more steadily, lets the enemies come, fires rockets and takes cover.
internal sealed partial class ScriptedPlayer
{
    /// <summary>The maximum aiming error of a new player in degrees.</summary>
    private const float NewPlayerAimError = 6.5f;

    /// <summary>The maximum aiming error of a player with some practice in degrees.</summary>
    private const float LearnerAimError = 3;

    /// <summary>The maximum aiming error of a veteran in degrees.</summary>
    private const float VeteranAimError = 1.2f;

    /// <summary>Seconds after which the aiming error changes.</summary>
    private const float AimErrorIntervalSeconds = 0.4f;

    /// <summary>Distance in metres at which a veteran stops in front of a visible enemy.</summary>
    private const float VeteranStopDistance = 130;

    /// <summary>A veteran who has lost more than this fraction of the hit points since the last health check takes cover.</summary>
    private const float HeavyFireFraction = 0.04f;

    /// <summary>Seconds that a veteran stays in cover.</summary>
    private const float CoverSeconds = 5;

    /// <summary>Seconds between a veteran's health checks.</summary>
    private const float HealthCheckSeconds = 1;

    /// <summary>Seconds between seeing an enemy and the first shot, for new players and learners.</summary>
    private const float ReactionSeconds = 1;

    /// <summary>Seconds between seeing an enemy and a veteran's first shot.</summary>
    private const float VeteranReactionSeconds = 0.4f;

    private VehicleController? _noticedEnemy;
    private double _reactionEndTime;
    private double _nextAimErrorTime, _coverEndTime, _lastHealthCheckTime;
    private int _lastHitPoints;
    private Vector2 _aimError;
    private Vector3 _coverPosition;

    private Vector2 UpdateAimError()
    {
        if (skill == Skill.PerfectAim || Clock.Now < _nextAimErrorTime) return _aimError;
        var maxError = skill switch { Skill.NewPlayer => NewPlayerAimError, Skill.Learner => LearnerAimError, _ => VeteranAimError };
        _nextAimErrorTime = Clock.Now + AimErrorIntervalSeconds;
        _aimError = new(Dice.NextFloat(-maxError, maxError), Dice.NextFloat(-maxError, maxError) / 2);
        return _aimError;
    }

    private bool HasReactedTo(VehicleController enemy)
    {
        if (skill == Skill.PerfectAim) return true;
        if (enemy != _noticedEnemy)
        {
            _noticedEnemy = enemy;
            _reactionEndTime = Clock.Now + (skill == Skill.Veteran ? VeteranReactionSeconds : ReactionSeconds);
        }
        return Clock.Now > _reactionEndTime;
    }

    /// <returns>False if there is no visible enemy to fight.</returns>
    private bool PlayAsVeteran()
    {
        if (GameManager.Instance is not { IsGameStarted: true, IsGameOver: false, playerCamera: { } playerCamera } battle) return false;
        if (battle.Vehicles.Own is not { IsDestroyed: false } ownVehicle
            || FindVisibleEnemy(battle, ownVehicle) is not { } enemy) return false;
        AimAt(enemy, playerCamera.Node);
        SetKey(Key.M, ownVehicle.rocketLocking?.lockState == LockState.locked);
        if (Clock.Now > _lastHealthCheckTime + HealthCheckSeconds) CheckHealth(ownVehicle, enemy);
        if (Clock.Now < _coverEndTime) DriveTo(ownVehicle, _coverPosition);
        else if (Vector3.Distance(ownVehicle.Node.Position, enemy.Node.Position) > VeteranStopDistance)
            DriveTo(ownVehicle, enemy.Node.Position);
        else Drive(isForward: false, steeringAngle: 0);
        return true;
    }

    private void CheckHealth(VehicleController ownVehicle, VehicleController enemy)
    {
        var isUnderHeavyFire = _lastHitPoints - ownVehicle.CurrentHP > ownVehicle.MaxHP * HeavyFireFraction;
        _lastHitPoints = ownVehicle.CurrentHP;
        _lastHealthCheckTime = Clock.Now;
        SetKey(Key.F, isUnderHeavyFire);
        if (!isUnderHeavyFire || Clock.Now <= _coverEndTime) return;
        if (AIManager.Instance!.HidingPlaces.Find(ownVehicle.Node.Position, enemy) is not { } coverPosition) return;
        _coverPosition = coverPosition;
        _coverEndTime = Clock.Now + CoverSeconds;
    }

    /// <summary>Returns the nearest enemy to which the player's vehicle has a line of sight.</summary>
    private static VehicleController? FindVisibleEnemy(GameManager battle, VehicleController ownVehicle) => battle.Vehicles
        .FindLivingEnemies()
        .Where(enemy => IsInView(ownVehicle.Joints.TurretPosition, enemy))
        .MinBy(enemy => Vector3.DistanceSquared(enemy.Node.Position, ownVehicle.Node.Position));
}
