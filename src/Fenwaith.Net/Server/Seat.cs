namespace Fenwaith.Net;

/// <summary>A participant on a starting list, as the server knows them.</summary>
/// <param name="Number">Counts from 1. The keys of the participant's vehicle begin with it.</param>
/// <param name="User">The user who brings the vehicle: the participant, or the player who drives a bot.</param>
/// <param name="Actor">That user's number in the room when the battle began.</param>
/// <param name="Tier">The vehicle's tier.</param>
internal sealed record Seat(int Number, string User, int Actor, bool IsBot, bool IsTeamA, int Tier)
{
    // Kept here, because every hit writes them.
    public string HitPointsKey { get; } = RoomKeys.Of(Number, RoomKeys.HitPoints);
    public string DamageKey { get; } = RoomKeys.Of(Number, RoomKeys.Damage);

    /// <summary>Null until the participant has loaded the map.</summary>
    public RoomObject? Vehicle { get; set; }
    public int HitPoints { get; set; }
    public double DestroyedAt { get; set; } = double.PositiveInfinity;
    public bool IsAlive => HitPoints > 0;

    /// <summary>Who hit the vehicle last, and when.</summary>
    public (Seat? By, double At) LastHit { get; set; }

    /// <summary>The time until which the best weapons would have had to fire for all of this vehicle's hits.</summary>
    public double FiringUntil { get; set; } = double.NegativeInfinity;

    /// <summary>The hit points that this participant has taken from others.</summary>
    public int Damage { get; set; }
}
