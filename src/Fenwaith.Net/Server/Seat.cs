namespace Fenwaith.Net;

/// <summary>One on a starting list, as the server knows him.</summary>
/// <param name="Number">From 1; the keys of his vehicle begin with it.</param>
/// <param name="User">Who brings his vehicle: he himself, or whoever drives a bot.</param>
/// <param name="Actor">That one's number in the room when the battle began.</param>
/// <param name="Tier">Of his vehicle.</param>
internal sealed record Seat(int Number, string User, int Actor, bool IsBot, bool IsTeamA, int Tier)
{
    // Every hit writes these.
    public string HitPointsKey { get; } = RoomKeys.Of(Number, RoomKeys.HitPoints);
    public string DamageKey { get; } = RoomKeys.Of(Number, RoomKeys.Damage);

    /// <summary>None until his map is loaded.</summary>
    public RoomObject? Vehicle { get; set; }
    public int HitPoints { get; set; }
    public double DestroyedAt { get; set; } = double.PositiveInfinity;
    public bool IsAlive => HitPoints > 0;

    /// <summary>Who has hit it last, and when.</summary>
    public (Seat? By, double At) LastHit { get; set; }

    /// <summary>Up to when the best weapons would have had to fire for all that he has hit.</summary>
    public double HasFiredUntil { get; set; } = double.NegativeInfinity;

    /// <summary>What he has taken from others.</summary>
    public int Damage { get; set; }
}
