namespace Fenwaith.Net;

/// <summary>The teams of a battle, with the numbers that identify them in room properties.</summary>
internal enum BattleTeam { None, A, B }

/// <summary>A player or bot on the starting list of a battle, with the state of their vehicle.</summary>
/// <param name="number">The participant's number from 1, with which the keys of their vehicle begin.</param>
internal sealed class Participant(int number)
{
    public int Number => number;

    /// <summary>The user whose client adds the vehicle: the participant, or the player who drives a bot.</summary>
    public required string User { get; init; }

    /// <summary>That user's id in the room when the battle began.</summary>
    public required int PlayerId { get; init; }
    public required bool IsBot { get; init; }
    public required BattleTeam Team { get; init; }
    public required int Tier { get; init; }

    // Cached, because every hit writes these properties.
    public string HitPointsKey { get; } = RoomKeys.GetVehicleKey(number, RoomKeys.HitPoints);
    public string DamageKey { get; } = RoomKeys.GetVehicleKey(number, RoomKeys.Damage);

    /// <summary>The participant's vehicle; null until they have loaded the map.</summary>
    public RoomObject? Vehicle { get; private set; }

    /// <summary>The vehicle's hit points; 0 until it exists, and again once it is destroyed.</summary>
    public int HitPoints { get; private set; }
    public bool IsAlive => HitPoints > 0;

    /// <summary>When the vehicle was destroyed; infinite until then.</summary>
    public double DestroyedAt { get; private set; } = double.PositiveInfinity;
    public (Participant? Shooter, double Time) LastHitTaken { get; set; }
    public int DamageDone { get; set; }
    public FiringTime FiringTime { get; } = new();

    public void AddVehicle(RoomObject vehicle, int hitPoints)
    {
        vehicle.AssignTo(this);
        Vehicle = vehicle;
        HitPoints = hitPoints;
    }

    public void TakeDamage(int damage, double now)
    {
        HitPoints -= Math.Min(damage, HitPoints);
        if (!IsAlive) DestroyedAt = now;
    }

    /// <summary>Whether the client drives the vehicle, or created it and may take it back at any time.</summary>
    public bool CanBeDrivenBy(ClientSession session) =>
        Vehicle is { } vehicle && (vehicle.OwnerId == session.PlayerId || vehicle.Creator == session.User);

    public Dictionary<string, Value> GetInitialProperties() => new()
    {
        [RoomKeys.GetVehicleKey(Number, RoomKeys.FullHitPoints)] = HitPoints,
        [HitPointsKey] = HitPoints,
        [RoomKeys.GetVehicleKey(Number, RoomKeys.IsDestroyedKey)] = 0,
        [RoomKeys.GetVehicleKey(Number, RoomKeys.Destroyer)] = 0,
        [DamageKey] = 0,
        [RoomKeys.GetVehicleKey(Number, RoomKeys.WreckPosition)] = "",
    };
}

/// <summary>Detects impossible damage. Each hit uses up the time that the best weapons need for its damage.</summary>
internal sealed class FiringTime
{
    /// <summary>The earliest time by which the best weapons could have done all of the damage so far.</summary>
    private double _usedUntil = double.NegativeInfinity;

    /// <summary>Uses up time for a hit. Returns false if there hasn't been that much since the earlier hits.</summary>
    /// <param name="earliestStart">When the weapons may have begun to fire. After a lag, hits arrive together.</param>
    public bool TryUse(double seconds, double earliestStart, double now)
    {
        var end = Math.Max(_usedUntil, earliestStart) + seconds;
        if (end > now) return false;
        _usedUntil = end;
        return true;
    }
}
