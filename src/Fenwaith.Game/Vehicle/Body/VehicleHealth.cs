namespace Fenwaith.Game;

/// <summary>
/// The health of a vehicle: its hit points, and what shows that they decrease. That is smoke, a flash of the force field and, for the
/// player's own vehicle, the announcer.
/// </summary>
public sealed class VehicleHealth
{
    private readonly VehicleController _vehicle;
    private readonly HitPoints _hitPoints = new();

    public VehicleHealth(VehicleController vehicle)
    {
        _vehicle = vehicle;
        Announcer = new(vehicle, _hitPoints);
        ForceField = new(vehicle, _hitPoints);
    }

    public DamageAnnouncer Announcer { get; }
    public ForceFieldFlash ForceField { get; }

    /// <summary>Smoke of a badly damaged vehicle.</summary>
    public Node? Smoke { get; set; }

    public bool IsDestroyed => _hitPoints.AreUsedUp;
    public int Current => _hitPoints.Current;
    public int Maximum => _hitPoints.Maximum;
    public float Fraction => _hitPoints.Fraction;

    /// <summary>Sets the maximum hit points, and refills the current ones.</summary>
    public void Refill(int maximum)
    {
        _hitPoints.Maximum = maximum;
        SetAfterHit(maximum);
    }

    /// <summary>Sets the hit points that a hit has left, and shows the player how serious it was.</summary>
    public void SetAfterHit(int hitPoints)
    {
        _hitPoints.Set(hitPoints);
        if (_vehicle.isMine) Announcer.AnnounceHit(isSilent: !_vehicle.IsReady);
        Smoke?.IsOn = _hitPoints.AreCritical;
    }

    /// <summary>Subtracts the damage of fire, magma or a mine. After it, a vehicle smokes earlier than after a hit.</summary>
    public void TakeHazardDamage(int damage)
    {
        _hitPoints.Set(_hitPoints.Current - damage);
        if (_vehicle.isMine) Announcer.AnnounceHealth(isSilent: !_vehicle.IsReady);
        Smoke?.IsOn = _hitPoints.AreLow;
    }
}
