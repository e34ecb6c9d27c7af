using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>The skill of a simulated player: perfect aim, the first battle, some practice, or experienced.</summary>
internal enum Skill { Exact, Newcomer, Learner, Veteran }

// Human aim is unsteady. A veteran aims more steadily, lets the enemies come, fires rockets, and takes cover under heavy fire.
internal sealed partial class ScriptedPlayer
{
    /// <summary>The greatest aiming error in degrees, and the seconds after which the error changes.</summary>
    private const float Unsteady = 6.5f, UnsteadyLearner = 3, UnsteadyVeteran = 1.2f, SteadyFor = 0.4f;

    /// <summary>Distance in metres at which a veteran stops in front of a visible enemy.</summary>
    private const float Far = 130;

    /// <summary>
    /// The share of hit points lost per second that makes a veteran take cover, the seconds in cover, and the seconds between two checks.
    /// </summary>
    private const float Hot = 0.04f, SecondsHidden = 5, LooksAtHealthEvery = 1;

    /// <summary>Reaction time in seconds from seeing an enemy to the first shot.</summary>
    private const float SlowToFire = 1, QuickToFire = 0.4f;

    private VehicleController? _noticed;
    private double _firesAt;
    private double _movesHandAt, _hidesUntil, _looksAtHealthAt;
    private int _health;
    private Vector2 _offBy;
    private Vector3 _cover;

    private Vector2 Unsteadiness()
    {
        if (skill == Skill.Exact || Clock.Now < _movesHandAt) return _offBy;
        var most = skill switch { Skill.Newcomer => Unsteady, Skill.Learner => UnsteadyLearner, _ => UnsteadyVeteran };
        _movesHandAt = Clock.Now + SteadyFor;
        _offBy = new(Dice.Real(-most, most), Dice.Real(-most, most) / 2);
        return _offBy;
    }

    private bool HasNoticed(VehicleController enemy)
    {
        if (skill == Skill.Exact) return true;
        if (enemy != _noticed)
        {
            _noticed = enemy;
            _firesAt = Clock.Now + (skill == Skill.Veteran ? QuickToFire : SlowToFire);
        }
        return Clock.Now > _firesAt;
    }

    /// <returns>False if no enemy is visible.</returns>
    private bool PlayWell()
    {
        if (GameManager.Instance is not { IsGameStarted: true, IsGameOver: false, playerCamera: { } view } battle) return false;
        if (battle.GetMyTankController() is not { IsDestroyed: false } own || InView(battle, own) is not { } enemy) return false;
        AimAt(enemy, view.Node);
        Hold(Key.M, own.rocketLocking?.lockState == LockState.locked);
        if (Clock.Now > _looksAtHealthAt + LooksAtHealthEvery) LookAtHealth(own, enemy);
        if (Clock.Now < _hidesUntil) DriveTo(own, _cover);
        else if (Vector3.Distance(own.Node.Position, enemy.Node.Position) > Far) DriveTo(own, enemy.Node.Position);
        else Drive(ahead: false, aside: 0);
        return true;
    }

    private void LookAtHealth(VehicleController own, VehicleController enemy)
    {
        var isHot = _health - own.CurrentHP > own.MaxHP * Hot;
        _health = own.CurrentHP;
        _looksAtHealthAt = Clock.Now;
        Hold(Key.F, isHot);
        if (!isHot || Clock.Now <= _hidesUntil) return;
        if (AIManager.Instance!.FindHidden(own.Node.Position, enemy) is not { } cover) return;
        _cover = cover;
        _hidesUntil = Clock.Now + SecondsHidden;
    }

    /// <summary>The nearest enemy in the line of sight.</summary>
    private static VehicleController? InView(GameManager battle, VehicleController own) => battle.GetEnemyLiveTank()
        .Where(enemy => IsInView(own.GetJointTurretPosition(), enemy))
        .MinBy(enemy => Vector3.DistanceSquared(enemy.Node.Position, own.Node.Position));
}
