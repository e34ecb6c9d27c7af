using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>What a bot has done in a battle.</summary>
internal sealed class BotRecord(VehicleController vehicle) : Component
{
    /// <summary>Km/h at which a bump counts, and seconds for which two are one.</summary>
    private const float Fast = 15, SameBump = 2;

    private Vector3 _place;
    private double _bumpedAt = double.NegativeInfinity;

    public VehicleKind Kind { get; } = TankManager.Instance.GetTank(vehicle.TankId).Kind;
    public float Metres { get; private set; }
    public int Seconds { get; private set; }

    /// <summary>Seconds in which it wanted to get on and had not for a while.</summary>
    public int Stuck { get; private set; }

    /// <summary>Into things, wrecks and other vehicles.</summary>
    public int Bumps { get; private set; }

    /// <summary>Its shots, hits and kills. Bots fire two shells with each shot.</summary>
    public PlayerStats Stats { get; } = GameStats.Instance.GetPlayerStats(vehicle.PlayerId);

    /// <summary>Called every second while it lives.</summary>
    public void Note(bool isStuck)
    {
        if (Seconds++ > 0) Metres += Vector3.Distance(Node.Position, _place);
        _place = Node.Position;
        if (isStuck) Stuck++;
    }

    public override void Touched(in Contact contact)
    {
        if (!contact.IsFirst || contact.Other is Terrain || MathF.Abs(contact.Normal.Y) > 0.7f || vehicle.CurrentSpeed < Fast || Clock.Now < _bumpedAt + SameBump) return;
        _bumpedAt = Clock.Now;
        Bumps++;
    }
}
