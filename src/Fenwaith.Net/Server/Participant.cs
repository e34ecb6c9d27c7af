namespace Fenwaith.Net;

/// <summary>A participant on a starting list.</summary>
/// <param name="Number">The participant's number, starting at 1. The keys of their vehicle's properties begin with it.</param>
/// <param name="User">The user whose client adds the vehicle: the participant, or the player who drives a bot.</param>
/// <param name="Actor">That user's number in the room when the battle began.</param>
internal sealed record Participant(int Number, string User, int Actor, bool IsBot, bool IsTeamA, int Tier)
{
    // Cached, because every hit writes these properties.
    public string HitPointsKey { get; } = RoomKeys.ForVehicle(Number, RoomKeys.HitPoints);
    public string DamageKey { get; } = RoomKeys.ForVehicle(Number, RoomKeys.Damage);

    /// <summary>The participant's vehicle; null until they have loaded the map.</summary>
    public RoomObject? Vehicle { get; set; }
    public int HitPoints { get; set; }
    public double DestroyedAt { get; set; } = double.PositiveInfinity;
    public bool IsAlive => HitPoints > 0;

    /// <summary>Who hit the vehicle last, and when.</summary>
    public (Participant? By, double At) LastHit { get; set; }

    /// <summary>
    /// The time until which the best weapons would have to fire for all hits of this participant so far. Used to reject impossible hits.
    /// </summary>
    public double FiringUntil { get; set; } = double.NegativeInfinity;

    /// <summary>The total damage that this participant has dealt, in hit points.</summary>
    public int Damage { get; set; }
}
