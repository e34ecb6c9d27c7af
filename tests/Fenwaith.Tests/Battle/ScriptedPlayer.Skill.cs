using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>How well a simulated player fights: with perfect aim, like a new player, with some practice, or like a veteran.</summary>
internal enum Skill { Exact, Newcomer, Learner, Veteran }

// Simulates human skill. Human aim is unsteady. A veteran aims more steadily, lets the enemies come, fires rockets and takes cover.
internal sealed partial class ScriptedPlayer
{
    /// <summary>The maximum aiming error of a new player in degrees.</summary>
    private const float NewcomerAimError = 6.5f;

    /// <summary>The maximum aiming error of a player with some practice in degrees.</summary>
    private const float LearnerAimError = 3;

    /// <summary>The maximum aiming error of a veteran in degrees.</summary>
    private const float VeteranAimError = 1.2f;

    /// <summary>Seconds after which the aiming error changes.</summary>
    private const float AimErrorSeconds = 0.4f;

    /// <summary>Distance in metres at which a veteran stops in front of a visible enemy.</summary>
    private const float VeteranStopDistance = 130;

    /// <summary>A veteran who has lost more than this fraction of the hit points since the last health check takes cover.</summary>
    private const float HeavyFireShare = 0.04f;

    /// <summary>Seconds that a veteran stays in cover.</summary>
    private const float SecondsInCover = 5;

    /// <summary>Seconds between a veteran's health checks.</summary>
    private const float HealthCheckSeconds = 1;

    /// <summary>Seconds between seeing an enemy and the first shot, for new players and learners.</summary>
    private const float ReactionSeconds = 1;

    /// <summary>Seconds between seeing an enemy and a veteran's first shot.</summary>
    private const float VeteranReactionSeconds = 0.4f;

    private VehicleController? _noticedEnemy;
    private double _canFireAt;
    private double _nextAimErrorAt, _inCoverUntil, _lastHealthCheck;
    private int _lastHitPoints;
    private Vector2 _aimError;
    private Vector3 _coverPosition;

    private Vector2 UpdateAimError()
    {
        if (skill == Skill.Exact || Clock.Now < _nextAimErrorAt) return _aimError;
        var most = skill switch { Skill.Newcomer => NewcomerAimError, Skill.Learner => LearnerAimError, _ => VeteranAimError };
        _nextAimErrorAt = Clock.Now + AimErrorSeconds;
        _aimError = new(Dice.NextFloat(-most, most), Dice.NextFloat(-most, most) / 2);
        return _aimError;
    }

    private bool HasNoticed(VehicleController enemy)
    {
        if (skill == Skill.Exact) return true;
        if (enemy != _noticedEnemy)
        {
            _noticedEnemy = enemy;
            _canFireAt = Clock.Now + (skill == Skill.Veteran ? VeteranReactionSeconds : ReactionSeconds);
        }
        return Clock.Now > _canFireAt;
    }

    /// <returns>False if there is no visible enemy to fight.</returns>
    private bool PlayAsVeteran()
    {
        if (GameManager.Instance is not { IsGameStarted: true, IsGameOver: false, playerCamera: { } view } battle) return false;
        if (battle.GetMyTankController() is not { IsDestroyed: false } own
            || FindVisibleEnemy(battle, own) is not { } enemy) return false;
        AimAt(enemy, view.Node);
        SetKey(Key.M, own.rocketLocking?.lockState == LockState.locked);
        if (Clock.Now > _lastHealthCheck + HealthCheckSeconds) CheckHealth(own, enemy);
        if (Clock.Now < _inCoverUntil) DriveTo(own, _coverPosition);
        else if (Vector3.Distance(own.Node.Position, enemy.Node.Position) > VeteranStopDistance)
            DriveTo(own, enemy.Node.Position);
        else Drive(ahead: false, aside: 0);
        return true;
    }

    private void CheckHealth(VehicleController own, VehicleController enemy)
    {
        var isHot = _lastHitPoints - own.CurrentHP > own.MaxHP * HeavyFireShare;
        _lastHitPoints = own.CurrentHP;
        _lastHealthCheck = Clock.Now;
        SetKey(Key.F, isHot);
        if (!isHot || Clock.Now <= _inCoverUntil) return;
        if (AIManager.Instance!.FindHiddenPlace(own.Node.Position, enemy) is not { } cover) return;
        _coverPosition = cover;
        _inCoverUntil = Clock.Now + SecondsInCover;
    }

    /// <summary>Returns the nearest enemy to which the player's vehicle has a line of sight.</summary>
    private static VehicleController? FindVisibleEnemy(GameManager battle, VehicleController own) => battle.GetEnemyLiveTank()
        .Where(enemy => IsInView(own.GetJointTurretPosition(), enemy))
        .MinBy(enemy => Vector3.DistanceSquared(enemy.Node.Position, own.Node.Position));
}
