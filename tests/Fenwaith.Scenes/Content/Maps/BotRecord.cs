using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>The statistics of one bot in a battle.</summary>
internal sealed class BotRecord(VehicleController vehicle) : Component
{
    /// <summary>Contacts at a lower speed, in km/h, don't count as collisions.</summary>
    private const float MinCollisionSpeed = 15;

    /// <summary>Contacts within this many seconds of a collision belong to the same collision.</summary>
    private const float SameCollisionSeconds = 2;

    /// <summary>Seconds after its last hit for which a bot still counts as fighting.</summary>
    private const float FightSecondsAfterHit = 5;

    /// <summary>Bots that are slower than this, in metres per second, count as standing still.</summary>
    private const float MaxStandingSpeed = 1;

    private Vector3 _lastPosition;
    private double _lastCollisionTime = double.NegativeInfinity, _lastFightTime = double.NegativeInfinity, _firstHitTime;

    public VehicleKind Kind { get; } = Tanks.Get(vehicle.TankId).Kind;
    public float DrivenMetres { get; private set; }
    public int AliveSeconds { get; private set; }

    /// <summary>Seconds for which the bot was stuck.</summary>
    public int StuckSeconds { get; private set; }

    /// <summary>
    /// Seconds spent fighting. A fight begins when the bot hits an enemy or is hit, and ends a few seconds after the last hit.
    /// </summary>
    public int FightSeconds { get; private set; }

    /// <summary>Distance covered while fighting, in metres.</summary>
    public float FightDistance { get; private set; }

    /// <summary>Seconds for which the bot stood still while fighting.</summary>
    public int StandingSeconds { get; private set; }

    /// <summary>What destroyed the bot, or null if it has survived so far.</summary>
    public DamageKind? DestroyedBy { get; private set; }

    /// <summary>Whether the bot was destroyed by another vehicle.</summary>
    public bool IsKill { get; private set; }

    /// <summary>The number of hits that the bot has taken.</summary>
    public int HitsTaken { get; private set; }

    /// <summary>Seconds from the first hit of the last fight to the bot's destruction.</summary>
    public double LastFightDuration { get; private set; }

    /// <summary>The number of collisions with objects, wrecks and other vehicles.</summary>
    public int CollisionCount { get; private set; }

    /// <summary>The bot's shots, hits and kills. Bots fire two shells per shot.</summary>
    public PlayerStats Stats { get; } = GameStats.Instance.GetPlayerStats(vehicle.PlayerId);

    /// <summary>Updates the statistics. Has to be called once per second while the bot is alive.</summary>
    public void UpdateEachSecond(bool isStuck)
    {
        var metres = AliveSeconds++ > 0 ? Vector3.Distance(Node.Position, _lastPosition) : 0;
        DrivenMetres += metres;
        _lastPosition = Node.Position;
        if (isStuck) StuckSeconds++;
        if (Clock.Now > _lastFightTime + FightSecondsAfterHit) return;
        FightSeconds++;
        FightDistance += metres;
        if (metres < MaxStandingSpeed) StandingSeconds++;
    }

    public void RecordHit() => _lastFightTime = Clock.Now;

    public void AddDamage(in DamageInfo damage)
    {
        if (damage.Kind == DamageKind.Shot)
        {
            if (Clock.Now > _lastFightTime + 2 * FightSecondsAfterHit) _firstHitTime = Clock.Now;
            HitsTaken++;
            RecordHit();
        }
        if (vehicle.CurrentHP > 0 || DestroyedBy != null) return;
        DestroyedBy = damage.Kind;
        IsKill = damage.Shooter != null;
        LastFightDuration = Clock.Now - _firstHitTime;
    }

    public override void OnTouched(in Contact contact)
    {
        var isGround = contact.OtherCollider is Terrain || MathF.Abs(contact.Normal.Y) > 0.7f;
        if (!contact.IsFirst || isGround || vehicle.CurrentSpeed < MinCollisionSpeed) return;
        if (Clock.Now < _lastCollisionTime + SameCollisionSeconds) return;
        _lastCollisionTime = Clock.Now;
        CollisionCount++;
    }
}
