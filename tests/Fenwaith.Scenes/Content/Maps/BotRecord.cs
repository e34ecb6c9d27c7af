using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>What a bot has done in a battle.</summary>
internal sealed class BotRecord(VehicleController vehicle) : Component
{
    /// <summary>Km/h at which a bump counts, and seconds for which two are one.</summary>
    private const float Fast = 15, SameBump = 2;

    /// <summary>Seconds after a hit for which two fight, and metres a second below which a vehicle stands.</summary>
    private const float FightLasts = 5, Standing = 1;

    private Vector3 _place;
    private double _bumpedAt = double.NegativeInfinity, _foughtAt = double.NegativeInfinity, _firstHitAt;

    public VehicleKind Kind { get; } = TankManager.Instance.GetTank(vehicle.TankId).Kind;
    public float Metres { get; private set; }
    public int Seconds { get; private set; }

    /// <summary>Seconds in which it wanted to get on and had not for a while.</summary>
    public int Stuck { get; private set; }

    /// <summary>In which it was hit or hit somebody, how far it came meanwhile, and how many of them it stood.</summary>
    public int FightSeconds { get; private set; }
    public float FightMetres { get; private set; }
    public int StoodSeconds { get; private set; }

    /// <summary>What took its last hit points, after how many hits, and seconds after the first of them without a long break.</summary>
    public HarmKind? EndedBy { get; private set; }
    public bool IsSomebodysKill { get; private set; }
    public int HitsTaken { get; private set; }
    public double LastFight { get; private set; }

    /// <summary>Into things, wrecks and other vehicles.</summary>
    public int Bumps { get; private set; }

    /// <summary>Its shots, hits and kills. Bots fire two shells with each shot.</summary>
    public PlayerStats Stats { get; } = GameStats.Instance.GetPlayerStats(vehicle.PlayerId);

    /// <summary>Called every second while it lives.</summary>
    public void Note(bool isStuck)
    {
        var metres = Seconds++ > 0 ? Vector3.Distance(Node.Position, _place) : 0;
        Metres += metres;
        _place = Node.Position;
        if (isStuck) Stuck++;
        if (Clock.Now > _foughtAt + FightLasts) return;
        FightSeconds++;
        FightMetres += metres;
        if (metres < Standing) StoodSeconds++;
    }

    public void NoteHit() => _foughtAt = Clock.Now;

    public void NoteHarm(in Harm harm)
    {
        if (harm.Kind == HarmKind.Shot)
        {
            if (Clock.Now > _foughtAt + 2 * FightLasts) _firstHitAt = Clock.Now;
            HitsTaken++;
            NoteHit();
        }
        if (vehicle.CurrentHP > 0 || EndedBy != null) return;
        EndedBy = harm.Kind;
        IsSomebodysKill = harm.Shooter != null;
        LastFight = Clock.Now - _firstHitAt;
    }

    public override void Touched(in Contact contact)
    {
        var isGround = contact.Other is Terrain || MathF.Abs(contact.Normal.Y) > 0.7f;
        if (!contact.IsFirst || isGround || vehicle.CurrentSpeed < Fast) return;
        if (Clock.Now < _bumpedAt + SameBump) return;
        _bumpedAt = Clock.Now;
        Bumps++;
    }
}
